import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GuideInfo } from '~/common/datamodel/hall/GuideInfo';
import { goodsList } from '~/common/define/goods';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { GuideManager } from '~/common/guide/GuideManager';
import { openPrefab } from '~/common/ui/screens';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { storage } from '~/engine/storage';

/** The step with the launch gift. */
const GIFT = 'newPlayerReward';

/** The tutorial's steps in the hall: the launch gift, and the way to the rooms for vouchers. */
export class HallGuide extends Component {
  /** Leads to the rooms for vouchers. */
  gate!: Node;

  override start() {
    this.showNext();
    // If the hall doesn't know that the step was done either, the tutorial offers the gift again.
    if (GuideManager.checkIsShowGuide(GIFT)) storage.remove(this.owedKey);
    else if (storage.get(this.owedKey)) this.claimOwedGift();
  }

  /** Stored while the launch gift has no answer, although the tutorial went on. */
  private get owedKey() {
    return `firstGift${AccountInfo.userId}`;
  }
  private claimOwedGift() {
    this.bind(GuideInfo, 'firstGift', ({ value: { code, items } }) => {
      storage.remove(this.owedKey);
      if (code === 0) RewardDesk.report(goodsList(items));
    });
    GuideInfo.sendRecvFirstGift();
  }

  private showNext() {
    const { next } = GuideManager;
    if (next?.guideName === GIFT) this.offerGift();
    else if (next?.guideName === 'clickHongbaoRoom') GuideManager.showGuideLayer(next.guideName, this.node, this.gate);
  }

  private offerGift() {
    let isSilent = false;
    const layer = GuideManager.showGuideLayer(GIFT, this.node, null, {
      callback: (step) => {
        const goOn = () => this.showNext();
        // If the gift was already claimed, nothing is shown. If no answer lists it, it is shown when the goods arrive.
        if (isSilent || !step.goodsList?.length) goOn();
        else openPrefab('guideRewardLayer', this.node, { before: (reward) => reward.setData(step, goOn) });
      },
    });
    if (!layer) return;
    layer.onTouch = () =>
      RewardDesk.claim(layer, GuideInfo, 'firstGift', () => GuideInfo.sendRecvFirstGift(), {
        gives: ({ code, items }) => (code === 0 ? goodsList(items) : []),
        isShown: true,
        onAnswer: () => layer.onClickGuide(),
        onNoAnswer: () => {
          isSilent = true;
          storage.set(this.owedKey, '1');
          layer.onClickGuide();
        },
      });
  }
}
