import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_COIN } from '~/common/define/goods';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { FormatNumToString } from '~/common/tool/format';
import { openPrefab, showTips } from '~/common/ui/screens';
import { type Labelled, lightOf, paint } from '~/common/widget/kit';
import type { Enamel } from '~/common/widget/look';
import { Component } from '~/engine/component';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';

type FreeCoins = NonNullable<typeof PayInfo.vipFreeScore>['vipFreeScore'][number];

/** The paid memberships. Their ids begin with 1. */
export const TIERS = ['绿钻VIP', '蓝钻VIP', '紫钻VIP', '黄钻VIP', '皇冠VIP'];

const CLAIMABLE = 1;
const CLAIMED = 2;
/** The button for each state of a tier: get it in the shop, claim it, claimed. */
const FACES: [text: string, set: Enamel][] = [
  ['获取', 'blue'],
  ['领取', 'gold'],
  ['已领取', 'grey'],
];

/** Free coins for each paid membership, as a tab of the welfare popup. */
export class vipRewardLayer extends Component {
  cells: { jinbi: Label; button: Labelled<Button> }[] = [];
  /** The tier that is being claimed. */
  private pending?: FreeCoins;

  override start() {
    this.watch(PayInfo, 'vipFreeScore', () => this.show());
    this.bind(PayInfo, 'backGetGiftScore', ({ value }) => this.showClaim(value > 0));
    PayInfo.sendQueryVipFreeScoreRequest();
  }

  onClickVipBtn(index: number) {
    const tier = this.tiers[index];
    if (tier?.recvState !== CLAIMABLE) {
      openPrefab('shopLayer');
      return;
    }
    this.pending = tier;
    PayInfo.sendGetVipFreeScoreRequest(tier.id);
  }

  private get tiers(): FreeCoins[] {
    return PayInfo.vipFreeScore?.vipFreeScore ?? [];
  }

  private show() {
    for (const [index, { freeScore, recvState }] of this.tiers.entries()) {
      const cell = this.cells[index];
      const face = FACES[recvState];
      if (!cell || !face) continue;
      const { jinbi, button } = cell;
      jinbi.text = FormatNumToString(freeScore);
      button.label.text = face[0];
      paint(button, face[1]);
      button.interactable = recvState !== CLAIMED;
      lightOf(button).active = recvState === CLAIMABLE;
    }
  }

  /** The answer contains all coins of the player, so the reward comes from the tier. */
  private showClaim(isGranted: boolean) {
    const tier = this.pending;
    this.pending = undefined;
    if (!tier) return;
    if (isGranted) RewardDesk.report([{ goodsID: GOODS_TYPE_COIN, goodsCount: tier.freeScore }]);
    else showTips(`不好意思领取${TIERS[tier.id - 1]}奖励失败`, 2);
  }
}
