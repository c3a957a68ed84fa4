import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { FormatNumToString } from '~/common/tool/format';
import { showTips } from '~/common/ui/screens';
import { popIn } from '~/common/widget/kit';
import { golden } from '~/common/widget/look';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { RichText } from '~/engine/widgets/richText';

const AUTO_STATUS = { IDLE: 0, RUNNING: 1, FINISHED: 2 } as const;

/** Only players from this VIP level on can draw. */
const MIN_VIP = 2;
export function mayDraw(): boolean {
  const may = AccountInfo.menberOrder >= MIN_VIP;
  if (!may) showTips('VIP2以上才能参与哦');
  return may;
}

/** Draws in a batch. */
export const BATCH = 10;

/** Repeats batches of ten draws: the button, the panel to choose how many, and the counter. */
export class AutoDraw extends Component {
  helperIdleNode!: Node;
  helperWorkNode!: Node;
  helperLabel!: RichText;
  /** What a press does while it runs. */
  word!: Label;
  /** The panel. */
  helperNode!: Node;
  helperTimesLabel!: Label;
  costRedbagLabel!: Label;
  curRedBagLabel2!: Label;
  /** The price of a batch on the current wheel, and the player's vouchers. */
  costTenValue = 0;
  redbagCount = 0;
  /** Starts the draws, unless one is on its way already. */
  onRun!: () => void;
  onPoor!: () => void;

  autoStatus: (typeof AUTO_STATUS)[keyof typeof AUTO_STATUS] = AUTO_STATUS.IDLE;
  private autoCount = 1;
  /** Draws left, and draws made. */
  private workTimes = 0;
  private finishedTimes = 0;

  get bAutoMode() {
    return this.autoStatus === AUTO_STATUS.RUNNING;
  }
  get hasNext() {
    return this.workTimes >= BATCH;
  }

  setBalance(redbagCount: number) {
    this.redbagCount = redbagCount;
    this.curRedBagLabel2.text = FormatNumToString(redbagCount);
  }

  onClickHelper() {
    if (!mayDraw()) return;
    const isIdle = this.autoStatus === AUTO_STATUS.IDLE;
    this.stop();
    if (!isIdle || !this.costTenValue) return;
    this.choose(1);
    this.helperNode.active = true;
    popIn(this.helperNode.getChild('panel')!);
  }

  onClickMin() {
    this.choose(1);
  }
  onClickHelperReduce() {
    this.choose(this.autoCount - 1);
  }
  onClickHelperAdd() {
    this.choose(Math.min(this.autoCount + 1, Math.max(this.autoCount, this.most)));
  }
  onClickMax() {
    this.choose(this.most);
  }
  onClickCloseHelper() {
    this.helperNode.active = false;
  }

  onClickConfirmHelper() {
    if (this.autoCount * this.costTenValue > this.redbagCount) {
      this.onPoor();
      return;
    }
    this.helperNode.active = false;
    this.workTimes = BATCH * this.autoCount;
    this.autoStatus = AUTO_STATUS.RUNNING;
    this.showCount();
    this.onRun();
  }

  /** Counts the draws of an answer. */
  count(draws: number) {
    this.workTimes = Math.max(0, this.workTimes - draws);
    if (!this.bAutoMode) return;
    this.finishedTimes += draws;
    this.showCount();
  }

  /** Shows the total until the player presses the button. */
  finish() {
    this.autoStatus = AUTO_STATUS.FINISHED;
    this.helperLabel.text = `抽奖已完成共抽${golden(this.finishedTimes)}次`;
    this.word.text = '知道了';
  }

  showIdle() {
    this.showFace(false);
  }

  private stop() {
    this.autoStatus = AUTO_STATUS.IDLE;
    this.workTimes = this.finishedTimes = 0;
    this.showFace(false);
  }

  private get most() {
    return Math.floor(this.redbagCount / this.costTenValue);
  }

  private choose(count: number) {
    this.autoCount = Math.max(1, count);
    this.helperTimesLabel.text = BATCH * this.autoCount;
    this.costRedbagLabel.text = this.costTenValue * this.autoCount;
  }

  private showCount() {
    this.showFace(true);
    this.helperLabel.text = `已抽${golden(this.finishedTimes)}次`;
    this.word.text = '点击停止';
  }

  private showFace(isWorking: boolean) {
    this.helperIdleNode.active = !isWorking;
    this.helperWorkNode.active = isWorking;
  }
}
