/*
 * Builds the popup that announces a newly opened room: the level that was reached, a picture of
 * the entrance and a row of sample rewards. Its two buttons call different handlers of the layer,
 * so closing does not lead to the room. The root takes the size of the view, and the dimming and
 * the rays come before the panel.
 */
import { GOODS_TYPE_COIN, GOODS_TYPE_GIFT, GOODS_TYPE_STRONG } from '~/common/define/goods';
import { prefab } from '~/common/ui/prefab';
import { button, dim, inside, label, node, panel, row, sprite, wellOf } from '~/common/widget/kit';
import { money, TEXT } from '~/common/widget/look';
import { rays } from '~/common/widget/rays';
import { view } from '~/engine/view';
import { guideToZhongjichangLayer } from './guideToZhongjichangLayer';

const WIDTH = 860;

/** Goods that are won there more often. */
const SPECIAL = [GOODS_TYPE_GIFT, GOODS_TYPE_COIN, GOODS_TYPE_STRONG];

export default prefab(guideToZhongjichangLayer, (self) => {
  // Every cell puts the goods' own picture on a common background. The picture is found by the id,
  // so an id added to SPECIAL needs an image under hall/goods.
  const goods = SPECIAL.map((id) =>
    node({ width: 200, height: 200 }, sprite('hall/goods/Itembg'), sprite(`hall/goods/${id}`)),
  );
  const gate = sprite('hall/room/envelope2').node;
  gate.addChild(
    label('进阶战区', { ...TEXT.icon, size: 48, outline: { width: 8, color: 0x1a1250 } }, { y: -152 }).node,
  );
  const body = panel(
    { title: '新地图开启', width: WIDTH, close: () => self.onClickClose() },
    label('火力等级达到1000', money(48)),
    gate,
    wellOf(
      { width: inside(WIDTH), gap: 20, align: 'center' },
      label('拥有以下特色奖励', TEXT.body),
      row({ gap: 36 }, ...goods),
    ),
    button('立即前往', 'gold', () => self.onClickGo(), { size: 'large', width: 360 }),
  );
  return node({ width: view.width, height: view.height }, dim(), rays(), body);
});
