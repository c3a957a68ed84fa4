import { AudioManager } from '~/common/audio/AudioManager';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { goodsList } from '~/common/define/goods';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { formatTimeString } from '~/common/tool/time';
import { ask, PATIENCE } from '~/common/ui/ask';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showTips } from '~/common/ui/screens';
import { countDown } from '~/common/widget/countDown';
import { type Bar, dotOf, refill, selectTab, type Tab } from '~/common/widget/kit';
import { setWords } from '~/common/widget/motion';
import { clamp } from '~/engine/clamp';
import type { Timer } from '~/engine/clock';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { ScrollView } from '~/engine/widgets/scrollView';
import type { Skeleton } from '~/engine/widgets/skeleton';
import {
  envelopeOf,
  FULL,
  inOrder,
  isDayWaiting,
  isWeekOver,
  type NoviceDay,
  type NoviceTask,
  type NoviceWeek,
} from './week';

/** The id that stands for a day's points in the list of rewards. */
export const POINTS = 9999;
export const TICKET = 'hall/newPlayer7day/new7_duihuanquan';
/** The envelope's animations. */
const CLIPS = { closed: 'close', ready: 'idle', opened: 'open_idle' };
const DARK = 0xb4bcd4;
/** Seconds until the opened envelope shows its amount. */
const GAIN = 1.3;

const yuan = (amount: number) => `${amount.toFixed(2)}元`;

/**
 * A new player's first seven days. Tasks give points, a day's points open its red envelope, and all envelopes together
 * make a ticket for 100 yuan.
 */
export class NewPlayer7day extends PopupBaseLayer {
  override isAni = true;
  /** Shown as soon as the week is known. */
  panel!: Node;
  dayTabList: Tab[] = [];
  listView!: ScrollView;
  /** Builds the row of a task. */
  itemPrefab!: (task: NoviceTask) => Component;
  pointTipLabel!: Label;
  pointLabel!: Label;
  pointProgress!: Bar;
  /** The light at the end of the bar, while it is neither empty nor full. */
  flashLight!: Node;
  timeOutLabel!: Label;
  openRedPacketSketon!: Skeleton;
  hintFinger!: Node;
  redPacketProgress!: Bar;

  private week!: NoviceWeek;
  /** The day shown, from 0. The first answer selects today. */
  private curIndex = -1;
  private isOpening = false;
  private countdown?: Timer;

  override start() {
    this.watch(TaskSystemInfo, 'Novice7dayInfo', (week) => this.initData(week));
    this.listen('NEWPAYER_7DAY_EXCHANGE', () => this.query());
    this.openRedPacketSketon.onComplete = (clip) => clip === 'open' && this.endOpening();
    ask(this, TaskSystemInfo, 'Novice7dayInfo', () => this.query(), {
      seconds: PATIENCE,
      onNoAnswer: () => this.panel.active || this.p_finish(),
    });
  }

  onClickTab(index: number) {
    if (this.isLocked(this.week.list[index])) showTips('未解锁!');
    else {
      this.curIndex = index;
      this.endOpening();
      this.show();
      this.listView.scrollToTop();
    }
  }

  /** Claims the reward of a task. */
  onClickDone(task: NoviceTask, button: Button) {
    const request = { day: this.day.day, id: task.id };
    RewardDesk.claim(this, TaskSystemInfo, 'Novice7dayReward', () => TaskSystemInfo.sendNovice7dayDone(request), {
      button,
      gives: ({ code, items }) =>
        code === 0
          ? [{ goodsID: POINTS, goodsCount: task.score }, ...goodsList(items)].filter(({ goodsCount }) => goodsCount)
          : [],
      onAnswer: ({ code, msg }) => {
        // Kept until the next answer confirms it.
        if (code === 0) task.isGet = true;
        else showTips(msg);
        this.show();
      },
      query: () => this.query(),
    });
  }

  onClickOpenRedPacket() {
    const { day } = this;
    const envelope = envelopeOf(day);
    if (envelope === 'closed') showTips('积分不足!');
    else if (envelope === 'opened') showTips('已经领取!');
    else
      ask(
        this,
        TaskSystemInfo,
        'Novice7dayRedPacket',
        () => TaskSystemInfo.sendNovice7dayOpenRedPacket({ day: day.day }),
        {
          seconds: PATIENCE,
          onAnswer: ({ code, msg, curPacket, redPacket }) => {
            if (code !== 0) showTips(msg);
            // Without the amounts, the next answer shows the open envelope.
            else if (curPacket && redPacket) this.open(day, curPacket, redPacket);
          },
          // After an opening, the next request waits until the player has seen the amount: its answer may end the week.
          query: () => this.isOpening || this.query(),
        },
      );
  }

  override onDestroy() {
    if (this.isOpening) this.query();
  }

  onClickExchange() {
    if (this.isFull) openPrefab('exchangeLayerNew');
    else showTips(`需拥有${FULL}元红包券才能兑换哦`);
  }

  private query() {
    TaskSystemInfo.sendNovice7dayIntoDayTask();
  }

  private initData(week: NoviceWeek) {
    // The end of the opening requests the week again.
    if (this.isOpening) return;
    this.week = week;
    if (isWeekOver(week) || !week.list.length) {
      this.p_finish();
      return;
    }
    this.panel.active = true;
    if (this.curIndex < 0)
      this.curIndex = clamp(week.dayIndex, 1, Math.min(week.list.length, this.dayTabList.length)) - 1;
    this.countdown?.cancel();
    this.countdown = countDown(this, week.leftTime, (left) => {
      this.timeOutLabel.text = `活动倒计时 ${formatTimeString(left)}`;
      if (left < 0) this.node.destroy();
    });
    this.show();
  }

  private get day() {
    return this.week.list[this.curIndex]!;
  }
  private isLocked(day?: NoviceDay) {
    return !day || day.day > this.week.dayIndex;
  }
  private get isFull() {
    return Number(this.week.redPacket.toFixed(2)) >= FULL;
  }

  private show() {
    const { day, week, dayTabList, redPacketProgress } = this;
    for (const [index, tab] of dayTabList.entries()) {
      const one = week.list[index];
      tab.isLocked = tab.node.getChild('lock')!.active = this.isLocked(one);
      dotOf(tab).active = one !== undefined && !tab.isLocked && isDayWaiting(one);
    }
    selectTab(dayTabList, this.curIndex);
    refill(this.listView.content, ...inOrder(day.list).map(this.itemPrefab));
    redPacketProgress.fill(Math.min(1, week.redPacket / FULL));
    redPacketProgress.label.text = `${week.redPacket.toFixed(2)}/${FULL}元`;
    this.showEnvelope(day);
  }

  private showEnvelope(day: NoviceDay) {
    const { currentScore, targetScore, openPacket } = day;
    this.pointTipLabel.text = `获得${targetScore}积分可打开红包`;
    this.pointLabel.text = `当日积分：${currentScore}/${targetScore}`;
    const { pointProgress, flashLight } = this;
    pointProgress.progress = Math.min(1, currentScore / targetScore);
    flashLight.active = currentScore > 0 && currentScore < targetScore;
    flashLight.x = (pointProgress.progress - 0.5) * pointProgress.fullWidth;

    const { openRedPacketSketon: skeleton, hintFinger } = this;
    const envelope = envelopeOf(day);
    hintFinger.active = envelope === 'ready';
    setWords(skeleton.part('title'), `第${day.day}天迎新红包`);
    skeleton.part('title')!.color = envelope === 'closed' ? DARK : 0xffffff;
    setWords(skeleton.part('amount'), yuan(openPacket));
    // A task can be claimed while the envelope opens.
    if (!this.isOpening && skeleton.current() !== CLIPS[envelope]) skeleton.setAnimation(0, CLIPS[envelope], true);
  }

  private open(day: NoviceDay, amount: number, total: number) {
    Object.assign(day, { isOpen: true, openPacket: amount });
    this.week.redPacket = total;
    this.isOpening = true;
    this.hintFinger.active = false;
    const { openRedPacketSketon: skeleton } = this;
    for (const words of ['amount', 'gain']) setWords(skeleton.part(words), yuan(amount));
    skeleton.setAnimation(0, 'open');
    AudioManager.playEffect('audio/red_open');
    // Together with the amount.
    this.scheduleOnce(() => AudioManager.playEffect('audio/win_big'), GAIN);
  }

  private endOpening() {
    if (!this.isOpening) return;
    this.isOpening = false;
    this.show();
    if (this.isFull) RewardDesk.show([{ goodsID: POINTS, goodsCount: 1, spIcon: TICKET, goodsName: '红包兑换券' }]);
    this.query();
  }
}
