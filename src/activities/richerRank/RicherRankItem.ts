/*
 * Writes one ranked player into the four labels of a list row; they must be assigned before
 * `setData` is called.
 */
import { FormatNumToString } from '~/common/tool/format';
import type { ListRow } from '~/common/widget/ListView';
import { Component } from '~/engine/component';
import type { Label } from '~/engine/widgets/label';
import type { Ranked } from './ranked';

/** A row of the ranking, from the fourth place on. */
export class RicherRankItem extends Component implements ListRow<Ranked> {
  rankLabel!: Label;
  nameLabel!: Label;
  scoreLabel!: Label;
  rewardLabel!: Label;

  /**
   * Shows the coins only. `present` is left out here, unlike on the cards.
   */
  setData({ rank, nickName, mammon, gold }: Ranked) {
    this.rankLabel.text = rank;
    this.nameLabel.text = nickName;
    this.scoreLabel.text = FormatNumToString(mammon);
    this.rewardLabel.text = FormatNumToString(gold);
  }
}
