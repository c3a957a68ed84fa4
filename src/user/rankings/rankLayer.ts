import { RankingInfo } from '~/common/datamodel/hall/RankingInfo';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { refill, type Tab } from '~/common/widget/kit';
import type { Node } from '~/engine/node';

type Rankings = typeof RankingInfo.wealthRankList;
export type Ranked = Rankings['list1'][number];

/** The richest players, those who won most, and those with the most red envelopes. */
const LISTS = ['list1', 'list2', 'list3'] as const;
const RICH = 1;
export const ENVELOPES = 3;
/** How many rows are visible at first. */
const VISIBLE = 9;

/** The rankings. Only the tab of the richest players is shown. */
export class rankLayer extends PopupBaseLayer {
  m_layoutNode!: Node;
  /** Rich, profit, red envelopes. */
  tabs: Tab[] = [];
  makeRow!: (player: Ranked, rank: number, type: number) => Node;
  private rankdata?: Rankings;
  private type = RICH;
  private players: Ranked[] = [];
  private rows = 0;

  override onLoad() {
    for (const [index, tab] of this.tabs.entries()) {
      tab.isCurrent = index + 1 === RICH;
      tab.node.active = tab.isCurrent;
    }
    this.bind(RankingInfo, 'wealthRankList', ({ value }) => {
      this.rankdata = value;
      this.showRows();
    });
    RankingInfo.sendScoreActivityRequest();
  }

  onClickRank(type: number) {
    this.type = type;
    for (const [index, tab] of this.tabs.entries()) tab.isCurrent = index + 1 === type;
    this.rows = 0;
    this.showRows();
  }

  /** Adds the other rows one by one, so that the popup opens without a pause. */
  override update() {
    if (this.rows < this.players.length) this.m_layoutNode.addChild(this.nextRow());
  }

  /** A newer ranking replaces all rows at once: with fewer rows the list would jump. */
  private showRows() {
    this.players = this.rankdata?.[LISTS[this.type - 1]!] ?? [];
    const count = Math.max(VISIBLE, this.rows);
    this.rows = 0;
    refill(this.m_layoutNode, ...this.players.slice(0, count).map(() => this.nextRow()));
  }

  private nextRow() {
    return this.makeRow(this.players[this.rows]!, ++this.rows, this.type);
  }
}
