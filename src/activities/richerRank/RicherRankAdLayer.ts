import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { addRecordDayTimes } from '~/common/tool/dayTimes';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab } from '~/common/ui/screens';
import { refill } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import { CARDS, type Ranked, rankedOf } from './ranked';

/** Greets the player with the first three of yesterday's ranking, and leads to it. */
export class RicherRankAdLayer extends PopupBaseLayer {
  override openingSound = '';
  rankNode!: Node;
  makeCards!: (winners: Ranked[]) => Node;

  override onLoad() {
    // Opened only after the hall has received an answer.
    this.watch(TaskSystemInfo, 'MammonInfo', ({ yesterDaylist, rewardList }) =>
      refill(this.rankNode, this.makeCards(rankedOf(yesterDaylist.slice(0, CARDS), rewardList))),
    );
  }

  override start() {
    TaskSystemInfo.sendQueryMammonInfo();
    addRecordDayTimes(AccountInfo.userId, 'richerrank_tiptimes');
  }

  onClickConfirm() {
    openPrefab('RicherRank');
    this.p_finish(false);
  }
}
