import { prefab } from '~/common/ui/prefab';
import { skinPackPopup } from '../skinPack/layout';
import { MidautumnSkinLayer } from './MidautumnSkinLayer';

export default prefab(
  MidautumnSkinLayer,
  (self) => skinPackPopup(self, { title: '中秋战机', hero: 'midautumn', skin: 5, plane: '玉兔传说' }),
  (popup) => {
    // Otherwise the server's answer would close it for players who have the skin.
    popup.enabled = false;
    popup.showPack({
      getSkinForever: false,
      startTime: 1_789_920_000,
      endTime: 1_790_524_800,
      payID: 402,
      payPrice: 388,
      payGold: 38_800_000,
      payGift: 3880,
      payRewardStr: '',
      payName: '',
    });
  },
);
