import { expoIn, to } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { AudioManager } from '../audio/AudioManager';
import type { RewardGoodsEntry } from '../ui/screens';
import { countDownAwake } from '../widget/countDown';
import { grid, scroll } from '../widget/kit';
import { goodsItem, jumpIn } from './goodsCells';

/** Cells in a row, and the height from which on the list scrolls. The visible half row shows that more follow. */
const COLUMNS = 4;
const MOST_HEIGHT = 1060;
/** Seconds until the popup closes by itself. */
const STAY_SECONDS = 5;

/** Seconds until the panel has opened. */
const OPENING = 0.35;
/** The scale of cells in full rows, and of a single one. */
const FULL_SCALE = 0.88;
const LONE_SCALE = 1.4;

/** The most cells, since each takes time to paint. */
const MAX_CELLS = 60;

/** Shows the goods that the player got. */
export class getRewardLayer extends Component {
  /** The rays, the panel and the parts below it. */
  m_bgNode!: Node;
  m_well!: Node;
  /** The countdown until it closes by itself. */
  m_timeLabel!: Label;
  /** Called when the popup has closed. */
  callback: () => void = () => {};

  setData(goodsList: RewardGoodsEntry[]) {
    this.showGoods(goodsList);
    const showTime = (left: number) => {
      this.m_timeLabel.text = `${left}秒后自动关闭`;
    };
    countDownAwake(this.node, STAY_SECONDS, showTime, () => this.node.destroy());
  }

  protected showGoods(goodsList: RewardGoodsEntry[]) {
    const width = this.m_well.width - 24;
    const isFull = goodsList.length >= COLUMNS;
    const scale = isFull ? FULL_SCALE : goodsList.length === 1 ? LONE_SCALE : 1;
    const cells = goodsList.slice(0, MAX_CELLS).map((entry) => Object.assign(goodsItem(entry), { scale }));
    jumpIn(cells, OPENING);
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
