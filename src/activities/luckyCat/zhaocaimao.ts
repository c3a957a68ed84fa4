import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { ZhaoCaiInfo } from '~/common/datamodel/hall/ZhaoCaiInfo';
import { formatTimeString } from '~/common/tool/time';
import { ask } from '~/common/ui/ask';
import { onNewDay } from '~/common/ui/newDay';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showTips } from '~/common/ui/screens';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import { loadPlayTime, PLAYED_ENOUGH } from './playTime';

type CatState = NonNullable<typeof ZhaoCaiInfo.backQueryCallMoney>;

/** Calls a day. */
const MOST_CALLS = 7;

const dateOf = (seconds: number) => new Date(seconds * 1000);
const monthOf = (seconds: number) => dateOf(seconds).getFullYear() * 12 + dateOf(seconds).getMonth();

/**
 * The lucky cat. A VIP who has played long enough can call it for coins, and once a month he gets its savings. The hall
 * decides the amounts.
 */
export class zhaocaimao extends PopupBaseLayer {
  override isAni = true;
  zhaoNum_label!: Label;
  lijin_label!: Label;
  time_label!: Label;
  /** Calls the cat. */
  button!: Button;
  /** Replaces it while last month's savings can be claimed. */
  mouthBtn!: Button;
  /** Replaces it for players without VIP, and leads to the VIP page. */
  jihuoBtn!: Button;
  /** Shown while something can be claimed. */
  coins!: Node;
  /** Grows at a table only. */
  private playTime = { playGameTime: loadPlayTime() };
  /** When the player last called the cat, by the hall's last answer. */
  private callTime?: number;
  private isBonusDue = false;
  /** The hall refused to pay the savings. Until the popup is opened again, the player can call the cat instead. */
  private isBonusRefused = false;
  private isUsedUp = false;

  init(playTime: { playGameTime: number }) {
    this.playTime = playTime;
  }

  override start() {
    this.bind(ZhaoCaiInfo, 'backQueryCallMoney', ({ value }) => value && this.readState(value));
    // Also set by each login: an answer may have been lost with the connection.
    this.bind(AccountInfo, 'menberOrder', () => this.sendQueryRequest());
    this.schedule(() => this.show(), 1);
    onNewDay(this, () => this.sendQueryRequest());
    this.show();
    this.sendQueryRequest();
  }

  onClickLuckGold() {
    ask(this, ZhaoCaiInfo, 'backCallMoney', () => ZhaoCaiInfo.sendGameCallMoney(), {
      button: this.button,
      onAnswer: ({ code, msg }) => {
        if (code === 0) this.playTime.playGameTime = 0;
        else showTips(msg);
        this.show();
      },
      query: () => this.sendQueryRequest(),
    });
  }

  onClickReceiveMoney() {
    ask(this, ZhaoCaiInfo, 'backMonthlyBonus', () => ZhaoCaiInfo.sendRecvCallMoney(), {
      button: this.mouthBtn,
      onAnswer: ({ code, msg }) => {
        // One second only: the reward is shown after it.
        showTips(code === 0 ? '领取成功' : msg, 1);
        if (code !== 0) {
          this.isBonusRefused = true;
          return;
        }
        this.isBonusDue = false;
        this.playTime.playGameTime = PLAYED_ENOUGH;
        this.show();
      },
      // After the bonus the hall has no news.
      query: () => this.isBonusDue && this.sendQueryRequest(),
    });
  }

  onclickJiHuo() {
    openPrefab('vipNewLayer', this.node);
  }

  private sendQueryRequest() {
    ZhaoCaiInfo.sendQueryCallMoney();
  }

  private readState({ code, msg, curTime, callTime, callCount, recvTime, nextMonthMoney }: CatState) {
    this.lijin_label.text = nextMonthMoney;
    if (code !== 0) {
      showTips(msg);
      return;
    }
    const hasCalled = callTime !== 0;
    this.isBonusDue = hasCalled && !this.isBonusRefused && monthOf(curTime) !== monthOf(recvTime);
    this.isUsedUp = callCount >= MOST_CALLS;
    this.zhaoNum_label.text = `${callCount}/${MOST_CALLS}`;
    // The answer to this call may have been lost.
    if (this.callTime !== undefined && callTime > this.callTime) this.playTime.playGameTime = 0;
    this.callTime = callTime;
    // The very first call, and the first of a day, need no time of play.
    const isNewDay = dateOf(curTime).toDateString() !== dateOf(callTime).toDateString();
    if (!hasCalled || (isNewDay && !this.isBonusDue)) this.playTime.playGameTime = PLAYED_ENOUGH;
    this.show();
  }

  private show() {
    const { isBonusDue, isUsedUp, playTime } = this;
    const isVip = AccountInfo.menberOrder > 0;
    const left = isBonusDue ? 0 : PLAYED_ENOUGH - playTime.playGameTime;
    const canCall = left <= 0 && !isUsedUp;
    this.jihuoBtn.node.active = !isVip && !isBonusDue;
    this.mouthBtn.node.active = isBonusDue;
    this.button.node.active = isVip && !isBonusDue;
    this.button.interactable = canCall;
    this.coins.active = isBonusDue || (isVip && canCall);
    if (isUsedUp) this.time_label.text = '今日次数已满';
    else if (left > 0) this.time_label.text = `再游戏${formatTimeString(left)}后招财一下哦`;
    else if (isBonusDue) this.time_label.text = '上月礼金可以领取啦';
    else this.time_label.text = isVip ? '现在就可以招财哦' : '激活VIP即可招财哦';
  }
}
