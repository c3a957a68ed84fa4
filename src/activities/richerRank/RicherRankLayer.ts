import { AudioManager } from '~/common/audio/AudioManager';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { addRecordDayTimes } from '~/common/tool/dayTimes';
import { FormatNumToString } from '~/common/tool/format';
import { timeFtt } from '~/common/tool/time';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { refill, selectTab, type Tab } from '~/common/widget/kit';
import type { ListView } from '~/common/widget/ListView';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { CARDS, type Ranked, type RicherRanking, rankedOf } from './ranked';

const TODAY = 0;

/** Who has won most from the God of Wealth, today and yesterday. */
export class RicherRankLayer extends PopupBaseLayer {
  override openingSound = '';
  /** Today and yesterday. */
  tabs: Tab[] = [];
  /** Shows the first three, built by `makeCards`. */
  rankNode!: Node;
  makeCards!: (winners: Ranked[]) => Node;
  /** The other places. */
  listView!: ListView<Ranked>;
  /** The player's own row, with his place if he has one. */
  selfNode!: Node;
  makeSelf!: (name: string, score: string, own?: Ranked) => Node;
  timeTipLabel!: Label;
  private ranking?: RicherRanking;
  /** The chosen day. */
  private day = TODAY;
  private isAnswered = false;

  override onLoad() {
    this.bind(TaskSystemInfo, 'MammonInfo', ({ value }) => {
      if (!value) return;
      this.setRanking(value);
      this.show(this.day);
      // Later rankings come without a request of the player.
      if (!this.isAnswered) AudioManager.playEffect('audio/click');
      this.isAnswered = true;
    });
    // Shows the ranking that the hall has already requested. `start` requests a newer one.
    if (!TaskSystemInfo.MammonInfo) return;
    this.setRanking(TaskSystemInfo.MammonInfo);
    this.show(this.day);
  }

  override start() {
    addRecordDayTimes(AccountInfo.userId, 'richerrank_showtimes');
    TaskSystemInfo.sendQueryMammonInfo();
  }

  onClickTap(index: number) {
    AudioManager.playEffect('audio/click');
    this.show(index);
  }

  override onClickClose() {
    this.p_finish(false);
  }

  private setRanking(ranking: RicherRanking) {
    this.ranking = ranking;
    this.timeTipLabel.text = `结束时间：${timeFtt('yyyy年MM月dd日hh:mm', new Date(ranking.endTime * 1000))}`;
  }

  private show(index: number) {
    if (!this.ranking) return;
    const isSameDay = index === this.day;
    this.day = index;
    const { todayDaylist, yesterDaylist, todayMammon, yesterdayMammon, rewardList } = this.ranking;
    const [players, score] = index === TODAY ? [todayDaylist, todayMammon] : [yesterDaylist, yesterdayMammon];
    const ranked = rankedOf(players, rewardList);
    const own = ranked.find(({ userID }) => userID === AccountInfo.userId);
    selectTab(this.tabs, index);
    refill(this.rankNode, this.makeCards(ranked.slice(0, CARDS)));
    refill(this.selfNode, this.makeSelf(AccountInfo.nickName, FormatNumToString(score), own));
    if (isSameDay) this.listView.refresh(ranked.slice(CARDS));
    else this.listView.setDataSet(ranked.slice(CARDS));
  }
}
