import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { addRecordDayTimes } from '~/common/tool/dayTimes';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab } from '~/common/ui/screens';
import { refill } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import { CARDS, type Ranked, type RicherRanking, rankedOf } from './ranked';

/** Greets with yesterday's first three of the richer ranking, and leads there. */
export class RicherRankAdLayer extends PopupBaseLayer {
  override openingSound = '';
  rankNode!: Node;
  makeCards!: (winners: Ranked[]) => Node;

  override onLoad() {
    this.bind(TaskSystemInfo, 'MammonInfo', ({ value }) => value && this.show(value));
    // It comes only when the hall has an answer already.
    if (TaskSystemInfo.MammonInfo) this.show(TaskSystemInfo.MammonInfo);
  }

  override start() {
    TaskSystemInfo.sendQueryMammonInfo();
    addRecordDayTimes(AccountInfo.userId, 'richerrank_tiptimes');
  }

  onClickConfirm() {
    openPrefab('RicherRank');
    this.p_finish(false);
  }

  private show({ yesterDaylist, rewardList }: RicherRanking) {
    refill(this.rankNode, this.makeCards(rankedOf(yesterDaylist.slice(0, CARDS), rewardList)));
  }
}
