/*
 * Runs the lottery popup: it loads the wheels, sends draws and leads each answer through the ring,
 * the box and the reward window. A click or the automatic helper ends in sendWorkTimes, which
 * locks the buttons and claims the result. The answer updates the balance at once, but the luck
 * only after the rewards have been shown. Then either the next automatic batch follows after a
 * pause, or endDraw unlocks everything. Every path out of a draw, refusals and missing answers
 * included, must reach endDraw, or the buttons stay locked.
 */
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import type { CMD_HALL } from '~/common/define/CMD_HALL';
import { GOODS_TYPE_COIN, GOODS_TYPE_GIFT, GOODS_TYPE_SKIN, goodsList } from '~/common/define/goods';
import { RewardDesk } from '~/common/goods/rewardDesk';
import type { Received } from '~/common/net/commands';
import { FormatNumToString } from '~/common/tool/format';
import { PATIENCE } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { type RewardGoodsEntry, showPopNormalWindow, showTips } from '~/common/ui/screens';
import { updateImage } from '~/common/widget/assets';
import type { Bar, Tab } from '~/common/widget/kit';
import { showFor } from '~/common/widget/nodeTimers';
import { call, sequence, wait } from '~/engine/actions';
import { clamp } from '~/engine/clamp';
import { bus } from '~/engine/events';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { RichText } from '~/engine/widgets/richText';
import type { Sprite } from '~/engine/widgets/sprite';
import { lentFor } from '../sevenNights/ActivityManager';
import { type AutoDraw, BATCH, mayDraw } from './AutoDraw';
import type { BoxReveal } from './BoxReveal';
import type { LotteryRing } from './LotteryRing';
import { BOX, getIconPath, LOTTERY_TYPE, type LotteryType, pictureOf, type Reward, type Wheel } from './wheels';

/**
 * Adds the event to the engine's typed list, which lets showGetRedbag fire it on the bus.
 */
declare module '~/engine/events' {
  interface Events {
    /** The player wants to go where red envelopes can be won. */
    PLAYING_GAME: true;
  }
}

type Draw = Received<typeof CMD_HALL.LUCKY_LOTTERY_DONE>;

const LOTTERY_STATUS = { IDLE: 0, WORKING: 1 } as const;
/** From this VIP level on the supreme wheel is shown first. */
const GLORY_VIP = 5;
/** Seconds between two automatic batches, and after one with a box. */
const REST = 2;
const REST_AFTER_BOX = 7;
/** The most steps in which the luck counts up, and the seconds between them. */
const STEPS = 10;
const STEP = 0.05;

/** Draws rewards for vouchers, from one of two wheels. The server decides the result. */
export class LuckyLotteryLayer extends PopupBaseLayer {
  override openingSound = '';
  superBtn!: Tab;
  gloryBtn!: Tab;
  drawOnceBtn!: Button;
  drawTenBtn!: Button;
  drawOnceLabel!: Label;
  drawTenLabel!: Label;
  curRedBagLabel!: Label;
  luckyLabel!: Label;
  luckyProgressBar!: Bar;
  boxIcon!: Sprite;
  boxTipNode!: Node;
  boxTipLabel!: RichText;
  ring!: LotteryRing;
  reveal!: BoxReveal;
  auto!: AutoDraw;

  private selectedType: LotteryType = LOTTERY_TYPE.SUPER;
  /**
   * WORKING lasts from sending a draw until endDraw, so it also covers the animations and the rest
   * between automatic batches.
   */
  private iStatus: (typeof LOTTERY_STATUS)[keyof typeof LOTTERY_STATUS] = LOTTERY_STATUS.IDLE;
  /**
   * Empty until the first answer; until then getCurData finds nothing and no draw is sent.
   */
  private wheels: Wheel[] = [];
  /** The number of rewards in the answer that is being shown. */
  private shownTimes = 0;

  override onLoad() {
    // If automatic mode is confirmed while a manual draw is still being shown, no second draw is
    // sent: the running one counts as part of the order. With 20 ordered during a draw of ten, 10
    // remain and drawAgain continues. Before the answer has arrived shownTimes is 0, and the
    // answer is counted on arrival instead.
    this.auto.onRun = () => {
      if (this.iStatus === LOTTERY_STATUS.IDLE) this.sendWorkTimes(BATCH);
      else this.auto.count(this.shownTimes);
    };
    this.auto.onPoor = showGetRedbag;
    this.bind(TaskSystemInfo, 'LuckyLotteryInfo', ({ value }) => value && this.onLuckLotteryInit(value));
  }

  override start() {
    TaskSystemInfo.sendLuckyLotteryQuery();
    // The light already strolls while the wheels are being loaded.
    this.ring.runIdleAnim();
  }

  /** Shows a wheel. */
  onClickTapBtn(type: LotteryType) {
    this.selectedType = type;
    const isSuper = type === LOTTERY_TYPE.SUPER;
    this.superBtn.isCurrent = isSuper;
    this.gloryBtn.isCurrent = !isSuper;
    this.superBtn.interactable = !isSuper;
    this.gloryBtn.interactable = isSuper;
    updateImage(this.boxIcon, pictureOf(type, 'box'));
    this.boxTipNode.active = false;
    this.auto.showIdle();
    const wheel = this.getCurData();
    if (!wheel) return;
    // The helper's panel multiplies and divides by this price, and does not open while it is 0.
    this.auto.costTenValue = wheel.needPresent10;
    this.drawOnceLabel.text = wheel.needPresent;
    this.drawTenLabel.text = wheel.needPresent10;
    // Stops a count-up that is still running; its next step would overwrite this wheel's luck with
    // the other one's.
    this.luckyLabel.node.stopAllActions();
    this.luckyLabel.text = wheel.lucky;
    this.fillBar(wheel, 0);
    this.ring.showWheel(type, wheel);
  }

  onClickOnce() {
    this.draw(1);
  }
  onClickTen() {
    this.draw(BATCH);
  }

  onClickBoxTip() {
    const box = this.getCurData()?.rewardList.find(({ id }) => id === BOX);
    // A second click closes the tip, and before the data has arrived nothing opens.
    if (this.boxTipNode.active || !box) this.boxTipNode.active = false;
    else {
      this.boxTipLabel.text = `${inWords(box.rewardStr)}<br/>或者<br/>${inWords(box.rewardStr2)}`;
      showFor(this.boxTipNode, 3);
    }
  }

  override onClickClose() {
    if (!this.auto.bAutoMode) this.p_finish();
    else
      showPopNormalWindow({
        contentText: '退出将无法进行挂机抽奖，是否退出',
        rightBtnText: '确定',
        // The popup may be gone by the time the player answers the question.
        rightBtnCallBack: () => this.isValid && this.p_finish(),
        leftBtnText: '取消',
      });
  }

  private getCurData() {
    return this.wheels.find(({ id }) => id === this.selectedType);
  }

  /** The first answer selects the wheel, later ones only update the data. */
  private onLuckLotteryInit({ present, list }: NonNullable<typeof TaskSystemInfo.LuckyLotteryInfo>) {
    const isFirst = !this.wheels.length;
    this.wheels = list;
    this.showBalance(present);
    // Later answers keep the wheel that the player has chosen.
    if (isFirst) this.onClickTapBtn(AccountInfo.menberOrder >= GLORY_VIP ? LOTTERY_TYPE.GLORY : LOTTERY_TYPE.SUPER);
    else this.updateLuck();
  }

  private showBalance(present: number) {
    // The helper keeps the one balance that both manual and automatic draws are checked against.
    this.auto.setBalance(present);
    this.curRedBagLabel.text = FormatNumToString(present);
  }

  private draw(times: 1 | typeof BATCH) {
    // mayDraw shows its own tip on refusal. During automatic mode manual clicks are ignored, so
    // the two cannot overlap.
    if (!mayDraw() || this.auto.bAutoMode) return;
    const wheel = this.getCurData();
    // Without a wheel there is no price to check, so the click asks for the data again instead of
    // drawing.
    if (!wheel) TaskSystemInfo.sendLuckyLotteryQuery();
    else if (this.auto.redbagCount < priceOf(wheel, times)) showGetRedbag();
    else this.sendWorkTimes(times);
  }

  private sendWorkTimes(times: number) {
    // Set before the request goes out, so that onRun cannot send a second one meanwhile.
    this.iStatus = LOTTERY_STATUS.WORKING;
    this.updateValidWidget(false);
    const wheel = this.getCurData();
    RewardDesk.claim(
      this,
      TaskSystemInfo,
      'LuckyLotteryResult',
      () => TaskSystemInfo.sendLuckyLotteryDone(this.selectedType, times),
      {
        gives: ({ rewardList }) => rewardList.map((reward) => this.entryOf(reward)),
        price: wheel && { goodsID: GOODS_TYPE_GIFT, goodsCount: priceOf(wheel, times) },
        seconds: PATIENCE,
        // Shown here, after the ring has stopped.
        isShown: true,
        onAnswer: (draw) => this.onLuckLotteryResult(draw),
        onNoAnswer: () => {
          // The hall may have drawn and taken the vouchers.
          showTips('未收到抽奖结果，如已扣券，奖品会自动到账！');
          this.giveUp();
        },
      },
    );
  }

  private updateValidWidget(isValid: boolean) {
    // The tabs are locked too, because the pictures of the rewards and the box depend on
    // selectedType, which must not change during a draw.
    for (const button of [this.drawOnceBtn, this.drawTenBtn, this.superBtn, this.gloryBtn])
      button.interactable = isValid;
  }

  private onLuckLotteryResult(draw: Draw) {
    const { code, msg, present, lucky, rewardList } = draw;
    if (code !== 0) showTips(msg || '抽奖奖励');
    // An answer without rewards is treated like a refusal, as the ring would have nothing to run
    // to.
    if (code !== 0 || !rewardList.length) {
      this.giveUp();
      return;
    }
    this.showBalance(present);
    const wheel = this.getCurData();
    // Only stored here. The label and the bar follow in updateLuck, so the luck does not move
    // before the rewards are shown.
    if (wheel) wheel.lucky = lucky;
    // Kept for manual draws as well, in case automatic mode is confirmed while the ring is
    // running.
    this.shownTimes = rewardList.length;
    this.auto.count(rewardList.length);
    this.ring.runRewardRound(rewardList, () => this.showReward(rewardList));
  }

  /** Ends a draw that was refused or not answered, and requests the current state. */
  private giveUp() {
    // Luck and balance on screen may be out of date after a failure. In automatic mode endDraw
    // also finishes the run, so a failed batch is not repeated.
    TaskSystemInfo.sendLuckyLotteryQuery();
    this.endDraw();
  }

  private showReward(rewards: Reward[]) {
    const box = rewards.find(({ id }) => id === BOX);
    const end = () => {
      // The popup may have been closed while the reward window was open.
      if (!this.isValid) return;
      this.shownTimes = 0;
      this.ring.clear(false);
      this.updateLuck();
      this.drawAgain(box ? REST_AFTER_BOX : REST);
    };
    const show = () =>
      RewardDesk.show(
        rewards.map((reward) => this.entryOf(reward)),
        end,
      );
    // The box opens first and its callback leads to the reward window; without a box that window
    // follows directly.
    if (box) this.reveal.showBoxReward(this.selectedType, box.rewardStr, show);
    else show();
  }

  /** Coins use the same picture as on the ring, and a skin shows for how many days it is lent. */
  private entryOf({ rewardStr }: Reward): RewardGoodsEntry {
    // A reward string without goods falls back to id 0 and count 0, so the entry still has both
    // fields.
    const goods = goodsList(rewardStr)[0] ?? { goodsID: 0, goodsCount: 0 };
    const spIcon = getIconPath(this.selectedType, goods);
    if (goods.goodsID === GOODS_TYPE_COIN) return { ...goods, goodsName: ' ', spIcon };
    if (goods.goodsID === GOODS_TYPE_SKIN) return { ...goods, desp: lentFor(goods.goodsCount), spIcon };
    return goods;
  }

  /** Draws again after a pause, unless the automatic draws were stopped. */
  private drawAgain(rest: number) {
    // With 20 draws ordered, 10 are left after the first batch and the next one is scheduled;
    // after the second 0 are left and the run ends.
    if (!this.auto.bAutoMode || !this.auto.hasNext) {
      this.endDraw();
      return;
    }
    this.scheduleOnce(() => {
      // Checked again, because the player can stop the helper during the pause. The buttons are
      // still locked then, and endDraw has to release them.
      if (this.auto.bAutoMode) this.sendWorkTimes(BATCH);
      else this.endDraw();
    }, rest);
  }

  private endDraw() {
    // Shows the total of the run. After a stop the mode is already off, and the idle face remains.
    if (this.auto.bAutoMode) this.auto.finish();
    this.iStatus = LOTTERY_STATUS.IDLE;
    this.updateValidWidget(true);
    this.ring.runIdleAnim();
  }

  /** Counts up to the new luck; from 0 if a box has used up the old. */
  private updateLuck() {
    const wheel = this.getCurData();
    if (!wheel) return;
    const { lucky } = wheel;
    // Starts from the number on screen, even if an earlier count-up was cut short. A blank label
    // counts as 0.
    const shown = Number(this.luckyLabel.text);
    const from = lucky > shown ? shown : 0;
    // At least one step, so that a reset to 0 neither divides by zero nor skips the update.
    const steps = clamp(lucky - from, 1, STEPS);
    // From 100 to 125 there are 10 steps of 2: the label shows 102 to 118, and the last step
    // writes 125 itself, making up for the rounding. From 290 down to 20 the count starts at 0.
    const increment = Math.floor((lucky - from) / steps);
    const show = (step: number) =>
      call(() => {
        this.luckyLabel.text = step === steps ? lucky : from + step * increment;
      });
    const { node } = this.luckyLabel;
    node.stopAllActions();
    if (lucky !== shown)
      node.runAction(sequence(...Array.from({ length: steps }, (_, step) => sequence(show(step + 1), wait(STEP)))));
    this.fillBar(wheel, 0.5);
  }

  private fillBar({ lucky, luckyCapacity }: Wheel, seconds: number) {
    this.luckyProgressBar.fill(lucky / luckyCapacity, seconds);
    this.luckyProgressBar.label.text = `${lucky}/${luckyCapacity}`;
  }
}

/** The vouchers for one draw or for ten. */
const priceOf = ({ needPresent, needPresent10 }: Wheel, times: number) => (times === 1 ? needPresent : needPresent10);

/**
 * Goods without a name here appear as a bare number.
 */
const NAMES: Record<number, string> = { [GOODS_TYPE_COIN]: '金币x', [GOODS_TYPE_GIFT]: '红包券x' };
const inWords = (rewardStr: string) =>
  goodsList(rewardStr)
    .map(({ goodsID, goodsCount }) => (NAMES[goodsID] ?? '') + FormatNumToString(goodsCount))
    .join('');

function showGetRedbag() {
  showPopNormalWindow({
    contentText: '红包券不足，快去游戏里获得吧！',
    rightBtnText: '确定',
    // Only announces the wish; closing this popup or changing the screen is left to the listeners.
    rightBtnCallBack: () => bus.fire('PLAYING_GAME', true),
    leftBtnText: '取消',
  });
}
