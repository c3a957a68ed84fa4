/*
 * Offers the pack only while its data exists and purchases remain.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';

export const isLimitGiftOffered = () => (PayInfo.limitGift?.availableTimes ?? 0) > 0;
