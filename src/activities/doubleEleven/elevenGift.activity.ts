/*
 * Registers the limited packs popup among the packs; the isOpen flag of RecvElevenGift decides
 * whether its icon is there, and no dot is used.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { opens } from '~/common/ui/opens';
import { type Activity, PACKS } from '../activity';

export default {
  id: 11,
  type: PACKS,
  sort: 20,
  picture: 'eleven-gift',
  caption: '限购礼包',
  dot: 'none',
  open: opens('elevenGift'),
  requests: [PayInfo.sendQueryElevenGiftInfo],
  follow: (icon) => icon.updateFrom(PayInfo, 'RecvElevenGift', ({ isOpen }) => ({ isThere: isOpen })),
} satisfies Activity;
