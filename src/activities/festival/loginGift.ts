/*
 * Keeps the login page in step with LoginItem and claims its gifts. New data runs through
 * refreshTotal, which updates the chests, the line and the panels for both days. A tap goes
 * through claim, which sends the request and marks the gift as taken in the shared data before any
 * answer. The answer then reaches getPrize, which hands the prize to the event bus. loginPage must
 * set the fields before the component loads.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { GOODS_TYPE_ANY_WORD } from '~/common/define/goods';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { showTips } from '~/common/ui/screens';
import { type Bar, type Labelled, lightOf } from '~/common/widget/kit';
import { golden } from '~/common/widget/look';
import { Component } from '~/engine/component';
import { bus } from '~/engine/events';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { RichText } from '~/engine/widgets/richText';
import type { LoginChest } from './LoginChest';
import { prizeOf } from './prizes';

type Logins = NonNullable<typeof TaskSystemInfo.LoginItem>;
type DayGift = Logins['loginEachDay'][number];
interface Answer {
  code: number;
  msg: string;
  items: string;
}

/** The gifts of today and tomorrow. There is none after the last day. */
const giftsOf = ({ loginEachDay, loginIndex }: Logins) => {
  const today = loginEachDay.findIndex(({ id }) => id === loginIndex);
  // When no day matches, the index is -1. Without the check, tomorrow would then be the first
  // day's gift.
  return { today: loginEachDay[today], tomorrow: today < 0 ? undefined : loginEachDay[today + 1] };
};

/** How far the line of milestones is filled. They have equal distances on it. */
export function progressOf(days: number, milestones: number[]): number {
  const next = milestones.findIndex((milestone) => days < milestone);
  // No milestone lies ahead, so the whole line is filled.
  if (next < 0) return 1;
  // The first milestone sits at the very start of the line, so there is nothing to fill before it.
  if (next === 0) return 0;
  const from = milestones[next - 1]!;
  // Whole gaps passed plus the share of the current one, divided by the number of gaps. With
  // milestones 3, 5, 8, 12 and 18, day 4 gives (0 + 1/2) / 4 = 1/8, and day 5 gives (1 + 0) / 4 =
  // 1/4.
  return (next - 1 + (days - from) / (milestones[next]! - from)) / (milestones.length - 1);
}

/** A gift for each day on which the player comes, and chests for several days. */
export class loginGift extends Component {
  loginTimes!: RichText;
  chests: LoginChest[] = [];
  line!: Bar;
  todayNode!: Node;
  tomorrowNode!: Node;
  /** The panel for tomorrow. */
  tomorrowShow!: Node;
  getButton!: Labelled<Button>;
  /** Fills a panel with the gift of a day. */
  showGift!: (place: Node, rewardStr: string, isSecret: boolean) => void;

  /** Answers go to the popup of all pages, which stays when this page closes. */
  constructor(private readonly hub: Component) {
    super();
  }

  override onLoad() {
    this.watch(TaskSystemInfo, 'LoginItem', () => this.refreshTotal());
  }

  onClickGetLogin(index: number) {
    const stone = TaskSystemInfo.LoginItem?.loginSumDays[index];
    // isGet is set as soon as a claim is sent, so a second tap before the answer ends here.
    if (!stone?.canGet || stone.isGet) return;
    this.claim('LoginDayPrize', stone, () => TaskSystemInfo.sendGetLoginGift(stone.id));
  }

  onClickGetGift() {
    const today = TaskSystemInfo.LoginItem && giftsOf(TaskSystemInfo.LoginItem).today;
    if (today && !today.isGet) this.claim('TodayPrize', today, () => TaskSystemInfo.sendGetTodayGift(today.id));
  }

  private claim(field: 'LoginDayPrize' | 'TodayPrize', gift: { isGet: boolean }, request: () => void) {
    const send = () => {
      request();
      // The next answer resets this if the claim is refused.
      gift.isGet = true;
      // LoginItem itself is not replaced, only a field inside it, so the page is refreshed by
      // hand.
      this.refreshTotal();
    };
    RewardDesk.claim(this.hub, TaskSystemInfo, field, send, {
      gives: ({ code, items }) => (code === 0 ? OnceGoldSplit(items) : []),
      isShown: true,
      onAnswer: (answer) => this.getPrize(answer),
      // Fetches the true state, which replaces the early mark.
      query: () => TaskSystemInfo.sendDoubleSectionQuery(),
    });
  }

  private getPrize({ code, msg, items }: Answer) {
    const logins = TaskSystemInfo.LoginItem;
    if (code !== 0) {
      showTips(msg);
      return;
    }
    const { wordList, listtabel } = prizeOf(OnceGoldSplit(items));
    const words = OnceGoldSplit(logins ? giftsOf(logins).today?.rewardStr : '').filter(
      ({ goodsID }) => goodsID === GOODS_TYPE_ANY_WORD,
    );
    // The day's entry for random cards is added to the goods that follow the box, next to the
    // prize from the answer.
    bus.fire('getLoginPrize', { wordList, listtabel: [...listtabel, ...words] });
  }

  private refreshTotal() {
    const logins = TaskSystemInfo.LoginItem;
    if (!logins) return;
    const { loginNum, loginSumDays } = logins;
    this.loginTimes.text = `已累计登录${golden(loginNum)}天`;
    for (const [index, chest] of this.chests.entries()) {
      const stone = loginSumDays[index];
      if (stone) chest.show(stone, loginNum >= stone.days);
    }
    // Milestones without a chest are left out, or the line would not end at the last chest.
    const milestones = loginSumDays.slice(0, this.chests.length).map(({ days }) => days);
    this.line.progress = progressOf(loginNum, milestones);

    const { today, tomorrow } = giftsOf(logins);
    // If no day matches, as after the end, the panels keep what they last showed.
    if (today) this.refreshToday(today, tomorrow);
  }

  private refreshToday(today: DayGift, tomorrow?: DayGift) {
    this.showGift(this.todayNode, today.rewardStr, false);
    this.getButton.interactable = lightOf(this.getButton).active = !today.isGet;
    this.getButton.label.text = today.isGet ? '已领取' : '领取';
    this.tomorrowShow.active = tomorrow !== undefined;
    if (tomorrow) this.showGift(this.tomorrowNode, tomorrow.rewardStr, true);
  }
}
