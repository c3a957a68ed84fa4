import { AudioManager } from '~/common/audio/AudioManager';
import { isReelWaiting, TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import type { CMD_HALL } from '~/common/define/CMD_HALL';
import { GOODS_TYPE_COIN } from '~/common/define/goods';
import { RewardDesk } from '~/common/goods/rewardDesk';
import type { Received } from '~/common/net/commands';
import { FormatNumberToString } from '~/common/tool/format';
import { ask, PATIENCE } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showTips } from '~/common/ui/screens';
import { showOnce } from '~/common/widget/assets';
import { call, sequence, wait } from '~/engine/actions';
import { bus } from '~/engine/events';
import type { Label } from '~/engine/widgets/label';
import type { Skeleton } from '~/engine/widgets/skeleton';
import type { Reel } from './Reel';
import { BOX_STATE, type RewardBox } from './RewardBox';

type Result = Received<typeof CMD_HALL.TURN_ZHUANZHUANLE_INDEX>;

/** The reels that unlock the silver and the gold box. */
const BOX_REELS = [2, 4];
/** The steps in which the last reel shows its multiple, and the seconds between them. */
const ROLL = 20;
const ROLL_STEP = 0.05;

/** Five reels, unlocked one by one by the day's payments, and two boxes with what the reels have won. */
export class ZhuanzhuanleLayer extends PopupBaseLayer {
  override isAni = true;
  todayChargeLabel!: Label;
  baseRewardLabel!: Label;
  diceMultiLabel!: Label;
  diceTotalMultiLabel!: Label;
  /** The large label, and the one in the formula. */
  finalMultiLabel!: Label;
  finalMultiLabel2!: Label;
  rewardLabel!: Label;
  slotList: Reel[] = [];
  /** Silver and gold. */
  boxes: RewardBox[] = [];
  flashNode!: Skeleton;

  private get data() {
    return TaskSystemInfo.ZhuanzhuanLeInfo;
  }

  override start() {
    this.watch(TaskSystemInfo, 'ZhuanzhuanLeInfo', () => this.updateUI());
    TaskSystemInfo.sendQueryZhuanzhuanleInfo();
  }

  /** The hall's red dot needs the state after the last turn or box, whose answer may not have come yet. */
  override onDestroy() {
    TaskSystemInfo.sendQueryZhuanzhuanleInfo();
  }

  onClickSlot(index: number) {
    const entry = this.data?.list[index];
    if (!entry) return;
    if (index > BOX_REELS[0]! && this.data?.boxListState[0] !== BOX_STATE.OPENED) {
      showTips('需先开启白银宝箱哦');
      return;
    }
    ask(this, TaskSystemInfo, 'ZhuanzhuanLeMulti', () => TaskSystemInfo.sendFireZhuanzhuanleMulti(entry.id), {
      button: this.slotList[index]!.button,
      seconds: PATIENCE,
      onAnswer: (result) => this.onMulti(index, result),
      query: () => {
        // Without an answer, the hall may have turned the reel.
        if (!this.data?.list[index]?.reciveMul) TaskSystemInfo.sendQueryZhuanzhuanleInfo();
      },
    });
  }

  onClickBox(index: number) {
    const box = this.boxes[index]!;
    if (box.state === BOX_STATE.CLOSED) showTips(`开启该宝箱需转动${BOX_REELS[index]! + 1}次图案`);
    if (box.state === BOX_STATE.ACTIVE) box.open(() => this.take(index));
  }

  onClickCharge() {
    openPrefab('shopLayer');
  }

  private updateUI() {
    const { data } = this;
    if (!data) return;
    this.todayChargeLabel.text = `${data.totalPay}元`;
    this.baseRewardLabel.text = data.baseGold;
    this.diceMultiLabel.text = data.diceMul;
    this.diceTotalMultiLabel.text = data.diceTotalMul;
    this.finalMultiLabel.text = `${data.finalMul}倍`;
    this.finalMultiLabel2.text = data.finalMul;
    this.rewardLabel.text = FormatNumberToString(data.totalGold);
    for (const [index, box] of this.boxes.entries()) box.show(data.boxListState[index] ?? BOX_STATE.CLOSED);

    const isSilverOpen = data.boxListState[0] === BOX_STATE.OPENED;
    const next = data.list.findIndex(({ isActive, reciveMul }) => isActive && reciveMul <= 0);
    const maxPrice = data.list.at(-1)?.price ?? 0;
    for (const [index, reel] of this.slotList.entries()) {
      const entry = data.list[index];
      if (!entry) continue;
      if (!entry.isActive)
        reel.lock(entry.price - (data.totalPay >= maxPrice ? data.totalPay % maxPrice : data.totalPay));
      else if (entry.reciveMul > 0) reel.showStopped(entry.reciveMul);
      else reel.wait(index === next, index <= BOX_REELS[0]! || isSilverOpen);
    }
    bus.fire('ZHUANZHUANLE_REDPOINT', isReelWaiting(data));
  }

  /** Turns the reel. The result is shown when it has stopped. */
  private onMulti(index: number, { multi, finalMul, totalGold, diceMul }: Result) {
    const { data } = this;
    if (!data) return;
    const isTurning = this.slotList[index]!.turn(multi, () => this.scrollCallback(index));
    if (!isTurning) {
      showTips(`倍数错误:${multi}`);
      TaskSystemInfo.sendQueryZhuanzhuanleInfo();
      return;
    }
    Object.assign(data.list[index]!, { reciveMul: multi, isActive: true });
    const diceTotalMul = data.list.reduce((sum, { reciveMul }) => sum + reciveMul, 0);
    Object.assign(data, { finalMul, totalGold, diceMul, diceTotalMul });
    const box = BOX_REELS.indexOf(index);
    if (box >= 0) data.boxListState[box] = BOX_STATE.ACTIVE;
  }

  private scrollCallback(index: number) {
    showOnce(this.flashNode, 'saoguang');
    if (index === this.slotList.length - 1 && this.data?.finalMul) this.rollFinal(this.data.finalMul);
    else this.updateUI();
  }

  /** Counts through all multiples before it shows the final one. */
  private rollFinal(finalMulti: number) {
    const step = (at: number) => () => {
      this.finalMultiLabel.text = `${(at % 10) + 1}倍`;
      if (at < ROLL - 1) {
        if (at % 2) AudioManager.playEffect('audio/finalDouble');
        return;
      }
      this.finalMultiLabel.text = `${finalMulti}倍`;
      this.updateUI();
      AudioManager.playEffect('audio/finalDouble2');
    };
    const steps = Array.from({ length: ROLL }, (_, at) => sequence(call(step(at)), wait(ROLL_STEP)));
    this.finalMultiLabel.node.runAction(sequence(...steps));
  }

  private take(index: number) {
    RewardDesk.claim(
      this,
      TaskSystemInfo,
      'ZhuanzhuanLeReward',
      () => TaskSystemInfo.sendTakeZhuanzhuanleReward(index + 1),
      {
        gives: ({ gold }) => (gold ? [{ goodsID: GOODS_TYPE_COIN, goodsCount: gold }] : []),
        onAnswer: ({ gold }) => {
          // A refusal contains no message.
          if (!gold) showTips('宝箱暂时无法开启，请稍后再试');
          else if (this.data) this.data.boxListState[index] = BOX_STATE.OPENED;
          this.updateUI();
        },
        query: () => {
          // After the gold box the reels start again. After the silver one they may already turn.
          if (index === this.boxes.length - 1 || this.data?.boxListState[index] !== BOX_STATE.OPENED)
            TaskSystemInfo.sendQueryZhuanzhuanleInfo();
        },
      },
    );
  }
}
