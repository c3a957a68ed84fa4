import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { HongBaoFanBeiInfo } from '~/common/datamodel/game/HongBaoFanBeiInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { ask, isAsking, PATIENCE } from '~/common/ui/ask';
import { showTips } from '~/common/ui/screens';
import { popIn } from '~/common/widget/kit';
import { sequence, to } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Fields } from '~/engine/observable';
import { storage } from '~/engine/storage';
import type { Label } from '~/engine/widgets/label';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { FishManager } from '../../world/FishManager';
import { FEW_VOUCHERS, showFastReward } from '../speedUp/reminder';
import type { HongBaoFanBeiPotLayer } from './HongBaoFanBeiPotLayer';
import type { HongBaoFanBeiRewardLayer } from './HongBaoFanBeiRewardLayer';

type Opening = NonNullable<Fields<typeof HongBaoFanBeiInfo>['hongBaoDoubleInit']>;
type Result = NonNullable<Fields<typeof HongBaoFanBeiInfo>['hongBaoDoubleSelect']>;

const MOST_TIMES = 8;
/** Storage key that is set once the rules have opened by themselves on this device. */
const ENTERED = 'HongBaoFanBei_Enter';

/** A chest and the names of its clips. `opening` is followed by 1 for a diamond, or by 2 for an empty chest. */
export interface Chest {
  skeleton: Skeleton;
  idle: string;
  opening: string;
}

/**
 * Which of two chests holds the diamond? A right guess doubles what was in the red envelope, a wrong one loses it. The
 * server decides the result, whichever chest the player picks. It pays each win at once, so stopping needs no message.
 */
export class HongBaoFanBeiLayer extends Component {
  potLabel!: Label;
  /** What the player has now, and what he has after another right guess. */
  curGoldLabel!: Label;
  futureGoldLabel!: Label;
  curLeftFlash!: Skeleton;
  curRightFlash!: Skeleton;
  leftBoxBtn!: Chest;
  rightBoxBtn!: Chest;
  /** One for each diamond. */
  starIconArray: Skeleton[] = [];
  rewardLayer!: HongBaoFanBeiRewardLayer;
  potLayer!: HongBaoFanBeiPotLayer;
  helpNode!: Node;
  vipTipNode!: Node;

  private readonly room = FishManager.gameLayer;
  private info: Opening | null = null;
  private bWin = true;
  private curTimes = 0;
  private curRewardValue = 0;
  /** Vouchers won or lost that the seat does not show yet. */
  private addNum = 0;
  /** The chests of guesses whose results the server has not told yet. They may also come after the timeout. */
  private picked: Chest[] = [];
  /** A guess has no answer, so the amounts may have changed. */
  private isUnsure = false;
  /** Stops waiting for the result, or for the amounts. */
  private endRequest = () => {};
  /** A result is being shown. */
  private animing = false;
  private isFinishing = false;

  override onLoad() {
    this.room?.skills.pauseAllSkillUse(this);
    popIn(this.node.getChild('panel')!);
    for (const star of this.starIconArray) star.part('star')!.active = false;
    this.bind(HongBaoFanBeiInfo, 'hongBaoDoubleInit', ({ value }) => {
      // A server may repeat the amounts. They must not reveal a result before its chest opens.
      const isExpected = !this.info || this.isUnsure || !isAsking(this);
      if (value && !this.animing && isExpected) this.begin(value);
    });
    this.bind(HongBaoFanBeiInfo, 'hongBaoDoubleSelect', ({ value }) => {
      const chest = value && this.picked.pop();
      if (!chest) return;
      // Two guesses were made, because the first had no answer for so long.
      if (this.animing) this.isUnsure = true;
      else this.openChest(chest, value);
    });
    // The player is back at the table. An answer on its way was lost with the connection. If none is missing, nothing is
    // requested: some servers begin a new game then.
    this.bind(FishInfo, 'gameConfig', () => {
      if (this.isUnsure || isAsking(this)) this.findOut();
      else if (!this.info) HongBaoFanBeiInfo.sendHongBaoDoubleInitRequest();
    });
    // The list of goods already includes these vouchers.
    this.bind(GameGoodsInfo, 'goodsListInfo', () => {
      this.addNum = 0;
    });
    HongBaoFanBeiInfo.sendHongBaoDoubleInitRequest();
    if (storage.get(ENTERED)) return;
    storage.set(ENTERED, 'true');
    this.scheduleOnce(() => this.open(this.helpNode), 0.5);
  }

  override onDestroy() {
    this.updateSeat();
  }

  // Taps

  onClickBoxBtn(chest: Chest) {
    if (AccountInfo.menberOrder < 1) this.open(this.vipTipNode);
    else if (!this.bWin) showTips('很遗憾翻倍失败，宝箱无法继续开启', 2);
    else if (this.curTimes >= MOST_TIMES) showTips('恭喜您全部翻倍成功，快点击结算瓜分大奖吧', 2);
    else if (!this.animing && !this.isFinishing && !isAsking(this)) {
      if (this.isUnsure) this.findOut();
      else this.pick(chest);
    }
  }

  private pick(chest: Chest) {
    this.highlight(chest);
    this.picked.push(chest);
    const send = () => HongBaoFanBeiInfo.sendHongBaoDoubleSelectRequest();
    this.endRequest = ask(this, HongBaoFanBeiInfo, 'hongBaoDoubleSelect', send, {
      seconds: PATIENCE,
      onNoAnswer: () => this.findOut(),
    });
  }

  /** Requests the amounts after a guess without an answer. They show how it ended. */
  private findOut() {
    this.isUnsure = true;
    this.endRequest();
    const send = () => HongBaoFanBeiInfo.sendHongBaoDoubleInitRequest();
    this.endRequest = ask(this, HongBaoFanBeiInfo, 'hongBaoDoubleInit', send);
  }

  onClickPot() {
    if (!this.info) return;
    this.potLayer.updatePotInfo(this.info);
    this.open(this.potLayer.node);
  }

  /**
   * Ends the game with what the player has now. That is unknown while a guess has no answer. If the server never tells
   * it, the page closes, and only the seat shows the vouchers.
   */
  doneHongBao() {
    if (this.isFinishing || isAsking(this)) return;
    this.isFinishing = true;
    const { room, info, bWin, curRewardValue } = this;
    if (!info || this.isUnsure) {
      GameGoodsInfo.sendGoodslistInfoRequest();
      this.node.destroy();
      return;
    }
    const leave = () => {
      if (room) showFastReward(room);
      this.node.destroy();
    };
    room?.voucherHint.setFewHongBaoNumTip(!bWin || curRewardValue < FEW_VOUCHERS);
    if (bWin) this.rewardLayer.showRewardPopup(curRewardValue, leave);
    else leave();
  }

  private open(page: Node) {
    page.active = true;
    popIn(page.getChild('panel')!);
  }

  // What the server says

  /** Also runs after an answer was lost. Then the new amount shows how that guess ended. */
  private begin(info: Opening) {
    const { curRewardValue: before, info: known } = this;
    const { curNum, curPot } = info;
    this.info = info;
    this.curRewardValue = curNum;
    this.bWin = !known || curNum > 0;
    if (known && curNum > before) this.curTimes++;
    this.potLabel.text = curPot;
    this.showAmounts();
    for (const [index, star] of this.starIconArray.entries())
      star.part('star')!.active = this.bWin && index < this.curTimes;
    if (!this.isUnsure) return;
    this.isUnsure = false;
    if (curNum !== before) this.picked = [];
    this.highlight();
    // The seat has not counted what that guess won or lost.
    GameGoodsInfo.sendGoodslistInfoRequest();
  }

  private openChest(chest: Chest, result: Result) {
    const { skeleton, opening } = chest;
    this.endRequest();
    this.isUnsure = false;
    this.animing = true;
    this.bWin = result.win;
    // The answer may only say that the player has won.
    if (result.win) {
      result.curNum ||= 2 * this.curRewardValue;
      result.diamond ||= this.curTimes + 1;
    }
    this.curRewardValue = result.curNum;
    this.curTimes = result.diamond;
    this.addNum = result.addNum;
    const clip = `${opening}${result.win ? 1 : 2}`;
    skeleton.onComplete = () => {
      skeleton.onComplete = undefined;
      if (!this.isFinishing) this.rewardLayer.showReward(result, () => this.selectCallback(chest));
    };
    skeleton.setAnimation(0, `${clip}_a`);
    skeleton.addAnimation(0, `${clip}_b`, true);
    AudioManager.playEffect('audio/openBox');
  }

  /** Runs when the result has been shown. */
  private selectCallback(chest: Chest) {
    // The answer may not say how the vouchers have changed.
    if (!this.addNum) GameGoodsInfo.sendGoodslistInfoRequest();
    this.updateSeat();
    this.showAmounts();
    if (!this.bWin) {
      this.animing = false;
      this.dropStars();
      return;
    }
    for (const flash of [this.curLeftFlash, this.curRightFlash]) {
      flash.node.active = true;
      flash.onComplete = () => Object.assign(flash.node, { active: false });
      flash.setAnimation(0, 'eff_hongbao_double_num');
    }
    const goOn = () => {
      this.animing = false;
      chest.skeleton.setAnimation(0, chest.idle, true);
      this.highlight();
    };
    const star = this.starIconArray[this.curTimes - 1];
    if (!star) {
      goOn();
      return;
    }
    star.onComplete = goOn;
    star.setAnimation(0, 'diamond_in');
  }

  private showAmounts() {
    for (const [label, amount] of [
      [this.curGoldLabel, this.curRewardValue],
      [this.futureGoldLabel, 2 * this.curRewardValue],
    ] as const) {
      label.text = amount;
      label.node.runAction(sequence(to(0.1, { scale: 1.15 }), to(0.2, { scale: 1 })));
    }
  }

  /** Removes the stars, the last one first. */
  private dropStars() {
    const lit = this.starIconArray.filter((star) => star.part('star')!.active).reverse();
    for (const [turn, star] of lit.entries()) {
      star.onComplete = undefined;
      this.scheduleOnce(() => star.setAnimation(0, 'diamond_out'), 0.1 * (turn + 1));
    }
  }

  private updateSeat() {
    this.room?.my?.changeGift(this.addNum);
    this.addNum = 0;
  }

  /** Dims the chest that the player didn't pick. Without an argument both are bright. */
  private highlight(picked?: Chest) {
    for (const chest of [this.leftBoxBtn, this.rightBoxBtn])
      chest.skeleton.node.runAction(to(0.2, { opacity: picked && chest !== picked ? 110 : 255 }));
  }
}
