import { GuideInfo } from '~/common/datamodel/hall/GuideInfo';
import { GuideManager } from '~/common/guide/GuideManager';
import { ask } from '~/common/ui/ask';
import { openPrefab } from '~/common/ui/screens';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';

/** The tutorial's steps in the hall: the launch gift, and the way to the rooms for vouchers. */
export class HallGuide extends Component {
  constructor(private readonly gate: Node) {
    super();
  }

  override start() {
    this.showNext();
  }

  private showNext() {
    const { next } = GuideManager;
    if (next?.guideName === 'newPlayerReward') this.offerGift();
    else if (next?.guideName === 'clickHongbaoRoom') GuideManager.showGuideLayer(next.guideName, this.node, this.gate);
  }

  private offerGift() {
    const layer = GuideManager.showGuideLayer('newPlayerReward', this.node, null, {
      callback: (step) => {
        const goOn = () => this.showNext();
        // Who has had it before gets nothing now.
        if (!step.goodsList) goOn();
        else openPrefab('guideRewardLayer', this.node, { before: (reward) => reward.setData(step, goOn) });
      },
    });
    if (!layer) return;
    layer.onTouch = () =>
      ask(layer, GuideInfo, 'firstGift', () => GuideInfo.sendRecvFirstGift(), { onAnswer: () => layer.onClickGuide() });
  }
}
