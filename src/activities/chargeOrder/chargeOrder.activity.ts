/*
 * Describes the entry for the pack series, whose icon is there only while the state from the
 * server says that the event is open.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { opens } from '~/common/ui/opens';
import { type Activity, PACKS } from '../activity';

export default {
  id: 8,
  type: PACKS,
  sort: 30,
  picture: 'charge-order',
  caption: '连充礼包',
  dot: 'none',
  open: opens('ChargeOrderLayer'),
  requests: [PayInfo.sendQueryChargeOrderState, PayInfo.sendQueryChargeOrderInfo],
  follow: (icon) => icon.updateFrom(PayInfo, 'ChargeOrderState', ({ isOpen }) => ({ isThere: isOpen })),
} satisfies Activity;
