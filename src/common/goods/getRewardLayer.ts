import { expoIn, to } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { AudioManager } from '../audio/AudioManager';
import type { RewardGoodsEntry } from '../ui/screens';
import { grid, scroll } from '../widget/kit';
import { performWithDelay } from '../widget/nodeTimers';
import { goodsItem } from './goodsCells';

/** Cells in a row, and the height at which the list scrolls: the half row shows that more follow. */
const COLUMNS = 4;
const MOST_HEIGHT = 1060;
/** Seconds until the popup closes by itself. */
const STAYS = 5;

/** Shows what the player got. */
export class getRewardLayer extends Component {
  /** The panel and what stands below it. */
  m_bgNode!: Node;
  m_well!: Node;
  /** Called when the popup is gone. */
  callback: () => void = () => {};

  setData(goodsList: RewardGoodsEntry[]) {
    this.showGoods(goodsList);
    performWithDelay(this.node, () => this.node.destroy(), STAYS);
  }

  protected showGoods(goodsList: RewardGoodsEntry[]) {
    const width = this.m_well.width - 24;
    const isFull = goodsList.length >= COLUMNS;
    const cells = goodsList.map((entry) => Object.assign(goodsItem(entry), { scale: isFull ? 0.88 : 1 }));
    const rows = grid({ width, columns: COLUMNS, gap: isFull ? 14 : 44, rowGap: 16, align: 'center' }, ...cells);
    this.m_well.addChild(scroll(width, Math.min(rows.height, MOST_HEIGHT), rows).node);

    this.m_bgNode.scale = 0;
    this.m_bgNode.runAction(to(0.5, { scale: 1 }, expoIn));
    AudioManager.playEffect('audio/reward');
  }

  btnCloseClick() {
    this.node.destroy();
  }

  override onDestroy() {
    this.callback();
  }
}
