/*
 * Describes the icon for the first payment's packs, which opens their panel over the canvas.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { canvas } from '~/common/ui/screens';
import { giftDataManager } from '~/shop/firstCharge/GiftDataManager';
import { type Activity, PACKS } from './activity';

/** The shop's packs for a first payment. */
export default {
  id: 1,
  type: PACKS,
  sort: 70,
  picture: 'first-charge',
  caption: '首充',
  dot: 'none',
  open: () => giftDataManager.tryOpenFirstChargePanel(canvas()!),
  isSilent: true,
  requests: [PayInfo.sendFirstChargeRequest],
  // The callback takes no value from the data; it asks giftDataManager again whether the icon
  // should be there.
  follow: (icon) =>
    icon.updateFrom(PayInfo, 'firstChargeData', () => ({ isThere: giftDataManager.getFirstChargeState() })),
} satisfies Activity;
