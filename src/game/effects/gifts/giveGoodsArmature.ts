import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { expoIn, type Point, remove, sequence, to } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Sprite } from '~/engine/widgets/sprite';

/** A gift that flies from one player's plane to another's. */
export class giveGoodsArmature extends Component {
  icon!: Sprite;
  private endPos: Point = { x: 0, y: 0 };

  setData({ goodsID }: { goodsID: number }) {
    const { goodsIcon } = GoodsInfoDataCache.getGoodsInfoByID(goodsID);
    if (goodsIcon) this.icon.path = `hall/goods/${goodsIcon}`;
  }

  /** In the parent's space, like its own position. */
  addLinePathTo(endPos: Point) {
    this.endPos = endPos;
  }

  playAction() {
    this.node.runAction(sequence(to(1, this.endPos, expoIn), to(0.5, { scale: 0 }, expoIn), remove()));
  }
}
