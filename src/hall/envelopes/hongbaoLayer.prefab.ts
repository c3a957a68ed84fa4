/*
 * Builds the scene of the red-envelope hall and hands its gates to hongbaoLayer, which later
 * slides them, darkens them and shows their locks. The two are tied by the order of ROOMS and by
 * the names of child nodes, so a change to either must be made on both sides.
 */
import { broadcastLine } from '~/common/broadcast/broadcastLine';
import { fortLv } from '~/common/define/fortLv';
import { GOODS_TYPE_COIN, GOODS_TYPE_GEM, GOODS_TYPE_GIFT } from '~/common/define/goods';
import { FormatNumToString } from '~/common/tool/format';
import { prefab } from '~/common/ui/prefab';
import { button, grid, iconButton, label, node, pill, scroll, sprite, well } from '~/common/widget/kit';
import { life } from '~/common/widget/life';
import { money, TEXT } from '~/common/widget/look';
import { isReviewed } from '~/config/settings';
import { fromBottom, fromTop, spread, view } from '~/engine/view';
import { openExchange } from '../openers';
import { playerHeader } from '../playerHeader';
import { roomGate, termsBelow } from '../roomGate';
import { hongbaoLayer, ROOMS } from './hongbaoLayer';

export default prefab(hongbaoLayer, (self) => {
  const header = playerHeader({
    nameWidths: [6, 8],
    badge: { path: 'hall/vip/vip_small_', scale: 1 },
    counters: [GOODS_TYPE_COIN, GOODS_TYPE_GEM, GOODS_TYPE_GIFT].map((goodsID) => ({
      goodsID,
      format: FormatNumToString,
    })),
  });

  self.gates = ROOMS.map(({ name, lowest }, index) => {
    const picture = `hall/room/envelope${index + 1}`;
    // A dark gate passes its click on too; hongbaoLayer compares the cannon level and shows a tip
    // if it is too low.
    const gate = roomGate(picture, name, '', () => self.btnClickRoom(index));
    // This room has the largest envelopes.
    if (index === 2) gate.addChild(sprite('hall/room/more', { x: 236, y: 130, name: 'gaohongbao' }).node);
    // setRoomStateByFortLv and pointAtGate look the gate up by this name.
    gate.name = 'gate';
    // Next to the gate, not inside, since a locked gate is dark.
    const terms = termsBelow(gate, `火力等级达到Lv.${lowest}时解锁`);
    // The lock starts hidden, until setRoomStateByFortLv compares the level with the room's lowest
    // one.
    return node({ scale: 0.8 }, gate, terms, sprite('hall/room/lock', { y: 10, active: false, name: 'lockIcon' }));
  });

  const multiples = fortLv.map((multiple) => node({ width: 168, height: 56 }, label(multiple, money(40))));
  // Five cells of 168 and four gaps of 24 make 936, which just fits into 940.
  const m_layout = grid({ columns: 5, gap: 24, rowGap: 8, width: 940, align: 'center' }, ...multiples);

  // Each gate sits in an outer node that holds its height, so the class can animate x alone. The
  // first is highest, the second at 30, the third lowest.
  return node(
    { width: view.width, height: view.height },
    sprite('hall/bg/envelope'),
    life('envelope'),
    header.node,
    button('返回', 'blue', () => self.onClickClose(), { name: 'back', size: 'small', x: 428, y: fromTop(80) }),
    broadcastLine(1000, { y: fromTop(296) }),
    ...self.gates.map((gate, index) => node({ y: 30 + spread(400) * (1 - index) }, gate)),
    iconButton('hall/icon/exchange', '兑换', openExchange, { x: 450, y: fromTop(400), active: !isReviewed() }),
    well(
      1000,
      230,
      { y: fromBottom(142) },
      pill(300, 52, { y: 115 }, label('全部炮台倍数', TEXT.icon)),
      scroll(960, 184, m_layout, { y: -14 }),
    ),
  );
});
