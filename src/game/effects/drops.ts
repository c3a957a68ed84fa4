import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { GOODS_TYPE_GEM, GOODS_TYPE_STRONG } from '~/common/define/goods';
import { sprite } from '~/common/widget/kit';
import { jumpBy, type Point, remove, sequence, sineIn, to, wait } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { createParticle } from './particles';

/** In the first room particles fly to the red-envelope bar, in others a picture that grows with the multiple. */
const SPARKLING_ROOM = 1;
const sizeOf = (multiple: number) => (multiple <= 5000 ? 0.5 : multiple <= 100000 ? 0.65 : 0.8);

/** What flies to the red-envelope bar for a hit of the own seat. Both positions are in the parent's space. */
export function dropRedpacket(roomIndex: number, multiple: number, from: Point, end: Point): Node {
  const spark =
    roomIndex === SPARKLING_ROOM
      ? createParticle('effs/hongbao_lizi/hb_lizi_s')
      : sprite('fishing/game/hb_lizi_m', { scale: sizeOf(multiple) }).node;
  spark.setPosition(from.x, from.y).runAction(sequence(to(0.8, { ...end, scale: 0.2 }, sineIn), remove()));
  return spark;
}

/** Goods that fall out of a target and fly to a seat; `undefined` for unknown goods. */
export function getDropGoods(goodsID: number, from: Point, end: Point): Node | undefined {
  const { goodsIcon } = GoodsInfoDataCache.getGoodsInfoByID(goodsID);
  if (!goodsIcon) return undefined;
  const icon = sprite(`hall/goods/${goodsIcon}`, { ...from, scale: 0.75 }).node;
  const rests =
    goodsID === GOODS_TYPE_GEM || goodsID === GOODS_TYPE_STRONG ? [jumpBy(0.6, 0, 0, 80, 2), wait(0.3)] : [wait(1)];
  icon.runAction(sequence(...rests, to(0.8, { ...end }, sineIn), remove()));
  return icon;
}
