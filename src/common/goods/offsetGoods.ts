import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { BindTool } from '~/engine/observable';
import { HallGoodsInfo } from '../datamodel/hall/HallGoodsInfo';
import { isAsking } from '../ui/ask';
import { PopupBaseLayer } from '../ui/PopupBaseLayer';
import { showRewardOnce } from '../ui/rewardOnce';
import { grantedGoods, type Shown } from './goodsText';

/** On a popup that sells or gives: shows what the hall grants while it is open, or what was claimed just before it closed. */
export class offsetGoods extends Component {
  constructor(private readonly shown: Shown = 'all') {
    super();
  }

  override start() {
    const popup = this.getComponent(PopupBaseLayer);
    const granted = BindTool.bind(HallGoodsInfo, 'offsetGoodsInfo', ({ value }) => {
      // Behind the popup's end only what it was still waiting for.
      if (!this.isValid) BindTool.unbind(granted);
      if (!this.isValid || !isUnderPopup(this.node)) showRewardOnce(grantedGoods(value, this.shown), 'goods');
    });
    this.atEnd(() => {
      if (!popup || !isAsking(popup)) BindTool.unbind(granted);
    });
  }
}

/** Another popup stands over this one, such as the shop: what comes then was bought there, and is shown already. */
function isUnderPopup(node: Node): boolean {
  const { parent } = node;
  if (!parent) return false;
  const above = parent.children.slice(parent.children.indexOf(node) + 1);
  return above.some((other) => other.isValid && other.getComponent(PopupBaseLayer)) || isUnderPopup(parent);
}
