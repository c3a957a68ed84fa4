/*
 * Builds one row for each name in `TIERS` and pushes its coin label and button into `self.cells`.
 * The layer's `show` later looks them up by tier index, so both lists must keep the same order.
 * The sample cycles through the states 0, 1 and 2, so each button face appears.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { prefab } from '~/common/ui/prefab';
import { amount, button, inside, label, listRow, lit, picture, WIDE, wellOf } from '~/common/widget/kit';
import { onEnamel } from '~/common/widget/look';
import { TIERS, vipRewardLayer } from './vipRewardLayer';

const PADDING = 24;
const WIDTH = inside(WIDE);

export default prefab(
  vipRewardLayer,
  (self) => {
    const rows = TIERS.map((name, index) => {
      const coins = amount('hall/goods/1001', 0, 40);
      const get = lit(button('获取', 'blue', () => self.onClickVipBtn(index), { width: 216 }));
      self.cells.push({ jinbi: coins.label, button: get });
      // Takes the odd numbers only: the five tiers show v1, v3, v5, v7 and v9.
      const badge = picture(`hall/vipNew/v${2 * index + 1}`, 130);
      return listRow(WIDTH - 2 * PADDING, 'violet', badge, label(name, onEnamel(38, 'violet')), coins, get, 168);
    });
    return wellOf({ width: WIDTH, padding: PADDING, gap: 20 }, ...rows);
  },
  () =>
    PayInfo.setVipFreeScore({
      vipFreeScore: TIERS.map((_, index) => ({
        id: index + 1,
        freeScore: 50_000 * (index + 1),
        recvState: index % 3,
        num: 1,
      })),
    }),
);
