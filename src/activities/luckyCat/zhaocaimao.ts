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
 * The lucky cat: a VIP who has played for long enough may have it call money, and once a month he gets what it has put
 * aside. The hall decides what is paid.
 */
export class zhaocaimao extends PopupBaseLayer {
  override isAni = true;
  zhaoNum_label!: Label;
  lijin_label!: Label;
  time_label!: Label;
  /** Calls money. */
  button!: Button;
  /** In its place: claims the month's bonus, … */
  mouthBtn!: Button;
  /** … and leads players without VIP there. */
  jihuoBtn!: Button;
  /** Fly while there is something to be had. */
  coins!: Node;
  /** Counts on at a table; elsewhere it stands still. */
  private playTime = { playGameTime: loadPlayTime() };
  private isBonusDue = false;
  private isUsedUp = false;

  init(playTime: { playGameTime: number }) {
    this.playTime = playTime;
  }

  override start() {
    this.bind(ZhaoCaiInfo, 'backQueryCallMoney', ({ value }) => value && this.learn(value));
    this.bind(AccountInfo, 'menberOrder', ({ value }) => value > 0 && this.sendQueryRequest());
    this.schedule(() => this.show(), 1);
    onNewDay(this, () => this.sendQueryRequest());
    this.show();
    this.sendQueryRequest();
  }

  onClickLuckGold() {
    ask(this, ZhaoCaiInfo, 'backCallMoney', () => ZhaoCaiInfo.sendGameCallMoney(), {
      button: this.button,
      onAnswer: ({ code, msg }) => {
        if (code === 0) {
          this.playTime.playGameTime = 0;
          this.sendQueryRequest();
        } else showTips(msg);
        this.show();
      },
      // It may have been paid all the same.
      onSilence: () => this.sendQueryRequest(),
    });
  }

  onClickReceiveMoney() {
    ask(this, ZhaoCaiInfo, 'backMonthlyBonus', () => ZhaoCaiInfo.sendRecvCallMoney(), {
      button: this.mouthBtn,
      onAnswer: ({ code, msg }) => {
        // Short: what was paid is shown behind it.
        showTips(code === 0 ? '领取成功' : msg, 1);
        if (code !== 0) return;
        this.isBonusDue = false;
        this.playTime.playGameTime = PLAYED_ENOUGH;
        this.show();
      },
      onSilence: () => this.sendQueryRequest(),
    });
  }

  onclickJiHuo() {
    openPrefab('vipNewLayer', this.node);
  }

  private sendQueryRequest() {
    ZhaoCaiInfo.sendQueryCallMoney();
  }

  private learn({ code, msg, curTime, callTime, callCount, recvTime, nextMonthMoney }: CatState) {
    this.lijin_label.text = nextMonthMoney;
    if (code !== 0) {
      showTips(msg);
      return;
    }
    const hasCalled = callTime !== 0;
    this.isBonusDue = hasCalled && monthOf(curTime) !== monthOf(recvTime);
    this.isUsedUp = callCount >= MOST_CALLS;
    this.zhaoNum_label.text = `${callCount}/${MOST_CALLS}`;
    // The first call of all and that of a new day need no play.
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
    this.time_label.text = isUsedUp ? '今日次数已满' : `在游戏${formatTimeString(left)}后招财一下哦`;
  }
}
