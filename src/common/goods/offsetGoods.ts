import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { HallGoodsInfo } from '../datamodel/hall/HallGoodsInfo';
import { PopupBaseLayer } from '../ui/PopupBaseLayer';
import { showRewardOnce } from '../ui/rewardOnce';
import { grantedGoods, type Shown } from './goodsText';

/** On a popup that sells or gives: shows what the hall grants while it is open. Off, it leaves that to the popup. */
export class offsetGoods extends Component {
  constructor(private readonly shown: Shown = 'all') {
    super();
  }

  override start() {
    this.bind(HallGoodsInfo, 'offsetGoodsInfo', ({ value }) => {
      const goods = grantedGoods(value, this.shown);
      if (goods.length && this.enabled && !isCovered(this.node)) showRewardOnce(goods);
    });
  }
}

/** Another popup stands over this one, such as the shop: what comes then was bought there, and is shown already. */
function isCovered(node: Node): boolean {
  const { parent } = node;
  if (!parent) return false;
  const above = parent.children.slice(parent.children.indexOf(node) + 1);
  return above.some((other) => other.isValid && other.getComponent(PopupBaseLayer)) || isCovered(parent);
}
