/*
 * Describes the entry of the daily packs, which is there from the start and follows no later
 * state.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { opens } from '~/common/ui/opens';
import { type Activity, PACKS } from '../activity';

export default {
  id: 6,
  type: PACKS,
  sort: 50,
  picture: 'day-discount',
  caption: '每日特惠',
  dot: 'none',
  open: opens('dayDiscount'),
  isThereFromStart: true,
  requests: [PayInfo.sendQueryPayOrderItemRequset],
} satisfies Activity;
