/*
 * Describes the entry of the weekly packs.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { opens } from '~/common/ui/opens';
import { type Activity, PACKS } from '../activity';

export default {
  id: 13,
  type: PACKS,
  sort: 40,
  picture: 'week-discount',
  caption: '每周特惠',
  dot: 'none',
  open: opens('weekDiscountGiftLayer'),
  requests: [PayInfo.sendQueryWeekDiscountRequset],
  // The mark is turned into the icon's presence here, not into a dot: without it, the entry is not
  // there.
  follow: (icon) => icon.updateFromMark(UIManager.WEEK_DISCOUNT, (isThere) => ({ isThere })),
} satisfies Activity;
