import { AudioManager } from '~/common/tool/AudioManager';
import { performWithDelay } from '~/common/tool/nodeTimers';
import type { RewardGoodsEntry } from '~/common/tool/ui';
import { grid, scroll } from '~/common/widget/kit';
import { panelSteps, wellSteps } from '~/common/widget/look';
import { expoIn, to } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { view } from '~/engine/view';
import { Drawing } from '~/engine/widgets/drawing';
import { goodsItem } from './goodsCells';

/** Cells in a row, and rows before the list scrolls: the half one shows that more follow. */
const COLUMNS = 4;
const ROWS = 4.4;
const ROW_GAP = 16;
const PADDING = 40;
/** Seconds until the popup closes by itself. */
const STAYS = 5;

/** Shows what the player got. */
export class getRewardLayer extends Component {
  /** The panel with all that stands on it. */
  m_bgNode!: Node;
  m_well!: Node;
  /** The buttons below the panel. */
  m_below!: Node;
  /** Called when the popup is gone. */
  callback: () => void = () => {};

  override attached() {
    this.node.setPosition(view.width / 2, view.height / 2);
  }

  setData(goodsList: RewardGoodsEntry[]) {
    this.showCells(goodsList.map((entry) => goodsItem(entry)));
    performWithDelay(this.node, () => this.node.destroy(), STAYS);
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

  /** The panel grows with its rows; what is more than that scrolls. */
  private showCells(cells: Node[]) {
    const { m_bgNode: panel, m_well: well } = this;
    const isFull = cells.length >= COLUMNS;
    if (isFull) for (const cell of cells) cell.scale = 0.88;
    const width = well.width - 24;
    const content = grid(
      { width, columns: COLUMNS, gap: isFull ? 14 : 44, rowGap: ROW_GAP, align: 'center' },
      ...cells,
    );
    const rowHeight = (cells[0]?.height ?? 0) * (cells[0]?.scale ?? 1);
    const room = Math.min(content.height, ROWS * (rowHeight + ROW_GAP));
    well.height = room + 2 * PADDING;
    well.getComponent(Drawing)!.steps = wellSteps(well.width, well.height);
    well.addChild(scroll(width, room, content).node);
    panel.height = well.height + 120;
    panel.getComponent(Drawing)!.steps = panelSteps(panel.width, panel.height);
    well.y = -32;
    for (const name of ['ribbon', 'close']) {
      const part = panel.getChild(name)!;
      part.y = panel.height / 2 - (name === 'close' ? 26 : 0);
    }
    this.m_below.y = -(panel.height + this.m_below.height) / 2 - 56;
    panel.y = 76;
  }
}
