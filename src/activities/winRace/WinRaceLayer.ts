import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { formatTimeString } from '~/common/tool/time';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { countDown } from '~/common/widget/countDown';
import { refill, selectTab, type Tab } from '~/common/widget/kit';
import type { ListView } from '~/common/widget/ListView';
import type { Timer } from '~/engine/clock';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { race } from './seen';
import { type Winner, winnerRows } from './winners';

type WinRace = NonNullable<typeof TaskSystemInfo.WinRaceInfo>;
export type Tier = WinRace['list'][number];

/** The popup has room for this many tiers. */
export const TIERS = 8;

/** The daily race. Players who win enough coins in a day get a place in a tier, as long as places are left. */
export class WinRaceLayer extends PopupBaseLayer {
  override openingSound = '';
  myWinScoreLabel!: Label;
  leftTimeLabel!: Label;
  indexNode!: Node;
  btnNode!: Node;
  countLabel!: Label;
  selfRankLabel!: Label;
  listView!: ListView<Winner[]>;
  /** Shown while there are no winners. */
  emptyNode!: Node;
  helpRewardNode!: Node;
  /** Build a tier's panel at the top, its tab, and the table of all tiers in the rules. */
  indexPrefab!: (tier: Tier) => Node;
  btnPrefab!: (tier: Tier, index: number) => Tab;
  helpPrefab!: (tiers: Tier[]) => Node;

  private tiers: Tier[] = [];
  private tabs: Tab[] = [];
  /** The tab that was chosen. */
  private index = 0;
  private countdown?: Timer;
  private isAnswered = false;

  override onLoad() {
    race.isSeen = true;
    this.bind(TaskSystemInfo, 'WinRaceInfo', ({ value }) => {
      if (!value) return;
      this.show(value);
      const index = this.tabs[this.index] ? this.index : 0;
      // Later answers come without a request of the player: no tab clicks for them.
      if (!this.isAnswered) this.tabs[index]?.click();
      else if (this.tabs.length) this.onClickTap(index);
      this.isAnswered = true;
      this.countDown(value.leftTime);
    });
    // Shows the race that the hall has already requested. `start` requests newer data.
    if (!TaskSystemInfo.WinRaceInfo) return;
    this.show(TaskSystemInfo.WinRaceInfo);
    if (this.tabs.length) this.onClickTap(this.index);
  }

  override start() {
    TaskSystemInfo.sendQueryWinRaceInfo();
  }

  onClickTap(index: number) {
    const { curNum, totalNum, selfIndex, userList } = this.tiers[index]!;
    const isSameTier = index === this.index;
    this.index = index;
    selectTab(this.tabs, index);
    this.countLabel.text = `${curNum}/${totalNum}`;
    this.selfRankLabel.text = selfIndex || '未上榜';
    if (isSameTier) this.listView.refresh(winnerRows(userList));
    else this.listView.setDataSet(winnerRows(userList));
    this.emptyNode.active = !userList.length;
  }

  override onClickClose() {
    this.p_finish(false);
  }

  private show({ gold, list }: WinRace) {
    this.myWinScoreLabel.text = gold;
    if (!list.length) return;
    this.tiers = list.slice(0, TIERS);
    this.tabs = this.tiers.map(this.btnPrefab);
    refill(this.indexNode, ...this.tiers.map(this.indexPrefab));
    refill(this.btnNode, ...this.tabs);
    refill(this.helpRewardNode, this.helpPrefab(this.tiers));
  }

  /** Counts down to the end of the race, and then requests the next one. */
  private countDown(seconds: number) {
    this.countdown?.cancel();
    this.countdown = countDown(this, seconds, (left) => {
      this.leftTimeLabel.text = `剩余时间： ${formatTimeString(left)}`;
      if (left < 0 && seconds > 0) TaskSystemInfo.sendQueryWinRaceInfo();
    });
  }
}
