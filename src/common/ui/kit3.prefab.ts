/*
 * Fills the pack popup with one sample offer: the main goods with a corner mark, three extras and
 * a pay button. Closing and paying both lead to `nothing`.
 */
import { Component } from '~/engine/component';
import { cornerMark, extras, headline, label, packPopup, payButton, sprite, worth } from '../widget/kit';
import { TEXT } from '../widget/look';
import { prefab } from './prefab';

/** The popup of a pack for sale. */
export class Kit3 extends Component {}

const nothing = () => {};

export default prefab(Kit3, () => {
  const coins = worth('violet', sprite('hall/shop/gold5'), label('金币', TEXT.line), headline('1200000', 92));
  // Added as a child of `coins`, so the offset of -300, 140 counts from that panel and the mark
  // moves along with it.
  coins.addChild(cornerMark('终身限购一次', { x: -300, y: 140, scale: 1.3 }));
  return packPopup(
    { title: '新手礼包', hero: 'new-player', close: nothing },
    coins,
    extras(['hall/shop/zuanshi2', '钻石x20'], ['hall/goods/1201', '狂暴卡x5'], ['hall/goods/1202', '瞄准卡x5']),
    payButton('6元抢购', nothing),
  );
});
