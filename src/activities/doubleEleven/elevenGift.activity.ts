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
  asks: [PayInfo.sendQueryElevenGiftInfo],
  follow: (icon) => icon.hear(PayInfo, 'RecvElevenGift', ({ isOpen }) => ({ isThere: isOpen })),
} satisfies Activity;
