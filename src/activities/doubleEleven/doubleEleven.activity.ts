/*
 * Registers the double eleven presale as a panel that opens double11Layer, and drives its icon
 * from PayInfo.double11Gift.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { opens } from '~/common/ui/opens';
import { type Activity, PANEL } from '../activity';
import { isDoubleElevenShown, isDoubleElevenWaiting } from './presale';

export default {
  id: 15,
  type: PANEL,
  sort: 60,
  picture: 'double-eleven',
  caption: '双十一',
  dot: 'waiting',
  open: opens('double11Layer'),
  requests: [PayInfo.sendQueryDouble11GiftRequset],
  // At 172,800 seconds left or fewer, the icon stays only if one of the first three packs has
  // isShow.
  follow: (icon) =>
    icon.updateFrom(PayInfo, 'double11Gift', (sale) => ({
      isThere: isDoubleElevenShown(sale),
      isWaiting: isDoubleElevenWaiting(sale),
    })),
} satisfies Activity;
