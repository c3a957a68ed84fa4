/*
 * Shows the current online gift and lets the player start or claim it. A change of
 * RoomInfo.FreeGift and a timer of one second both lead to refreshUI, which derives the button and
 * the goods from onlineGift. A tap reads the state afresh instead of relying on the button's
 * words.
 */
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { giftItem } from '~/common/goods/goodsCells';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { ask } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import type { Labelled } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import { minutesAndSeconds, onlineGift, startGift } from '../room/OnlineGift';

/** The gifts for time at the table. The player starts each one, waits, and claims it. */
export class freeGift extends PopupBaseLayer {
  override isAni = true;
  giftContent!: Node;
  button!: Labelled<Button>;
  private shownReward = '';

  override onLoad() {
    this.watch(RoomInfo, 'FreeGift', () => this.refreshUI());
    this.schedule(() => this.refreshUI(), 1);
  }

  onClickButton() {
    const gift = onlineGift();
    if (gift?.state === 'ready')
      ask(this, FishInfo, 'receiveGift', () => FishInfo.sendFinishOnline(), { button: this.button });
    if (gift?.state !== 'new') return;
    FishInfo.sendActiveOnline();
    // A recvStep of 0 counts as the first step.
    startGift(RoomInfo.FreeGift!.recvStep || 1);
  }

  private refreshUI() {
    const gift = onlineGift();
    // Without a gift the popup keeps what it last displayed.
    if (!gift) return;
    const { state, left, rewardStr } = gift;
    this.button.interactable = state === 'new' || state === 'ready';
    const texts = { new: '开始', waiting: minutesAndSeconds(left).join(':'), ready: '领取', over: '明日再来' };
    this.button.label.text = texts[state];
    // The refresh comes every second, but the cells are rebuilt only when the reward string
    // differs from the one on display.
    if (rewardStr === this.shownReward) return;
    this.shownReward = rewardStr;
    this.giftContent.removeAllChildren();
    for (const goods of OnceGoldSplit(rewardStr)) this.giftContent.addChild(giftItem(goods));
  }
}
