import type { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { GOODS_TYPE_COIN, GOODS_TYPE_GEM, goodsList } from '~/common/define/goods';
import { FormatNumToString } from '~/common/tool/format';
import { type ClaimRow, cell, refill } from '~/common/widget/kit';
import type { ListRow } from '~/common/widget/ListView';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { isReached } from '../claimable';

export type FundTask = NonNullable<typeof TaskSystemInfo.GrowthFundInfo>['list'][number];

/** A task in the list. Before the fund is bought, no reward can be claimed. */
export interface FundRow {
  task: FundTask;
  isBuy: boolean;
}

/** The number of tiles for rewards, and their size with the gap. More rewards are not shown. */
export const TILES = 3;
export const TILE = 132;

/** Coins and diamonds have larger pictures here. */
const LARGE_PICTURES: Record<number, string> = {
  [GOODS_TYPE_COIN]: 'hall/shop/gold6',
  [GOODS_TYPE_GEM]: 'hall/shop/libao',
};

/** One task of the growth fund. */
export class growthFundItem extends Component implements ListRow<FundRow> {
  nameLabel!: Label;
  /** The title's width next to the button, used while no rewards are shown. */
  room = 0;
  rewardList!: Node;
  /** Shown in place of the button until the task is done. */
  progressNode!: Node;
  progressLabel!: Label;
  claim!: ClaimRow;
  task!: FundTask;

  setData({ task, isBuy }: FundRow) {
    this.task = task;
    const rewards = goodsList(task.itemList).slice(0, TILES);
    refill(
      this.rewardList,
      ...rewards.map(({ goodsID, goodsCount }) =>
        cell(LARGE_PICTURES[goodsID] ?? `hall/goods/${goodsID}`, `x${FormatNumToString(goodsCount)}`, TILE - 12),
      ),
    );
    this.nameLabel.text = task.title;
    this.nameLabel.style = { fit: this.room - rewards.length * TILE };

    if (!isBuy) this.claim.show('locked', '未激活');
    else if (task.isGet) this.claim.show('taken');
    else this.claim.show('ready');
    const isRunning = isBuy && !task.isGet && !isReached(task);
    this.claim.button.node.active = !isRunning;
    this.progressNode.active = isRunning;
    this.progressLabel.text = `${Math.floor((100 * task.currentNum) / task.totalNum)}%`;
  }
}
