import { isDoubleElevenShown } from '~/activities/doubleEleven/presale';
import { isNewPlayerPackageOffered } from '~/activities/newPlayer/offer';
import { FULL, isWeekOver, isWeekWaiting } from '~/activities/novice/week';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { isReelWaiting, TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { isDayMaxTimes } from '~/common/tool/dayTimes';
import { closeBeside } from '~/common/ui/closeBeside';
import type { Turn } from '~/common/ui/OneByOne';
import { openPrefab, type ScreenName } from '~/common/ui/screens';
import { online, session } from '~/config/state';
import type { Node } from '~/engine/node';
import { giftDataManager } from '~/shop/firstCharge/GiftDataManager';
import { isNewDay, isNewWeek, noteDay, noteWeek, read, write } from './lastShown';

/** A popup that greets the player in the hall. */
interface Greeting extends Turn {
  /** Shown only at the first visit after a login. */
  isForLogin?: boolean;
}

const MOST_WECHAT = 4;

/** Whether the new player can open an envelope, claim a task, or withdraw the money. */
function isNoviceWaiting() {
  const week = TaskSystemInfo.Novice7dayInfo;
  return week !== null && !isWeekOver(week) && (week.redPacket >= FULL || isWeekWaiting(week));
}

const popup = (name: ScreenName) => (hall: Node) => closeBeside(openPrefab(name, hall));

/** The same, but calls `note` to store when it was shown. */
const noted = (name: ScreenName, note: () => void) => (hall: Node) => {
  const screen = popup(name)(hall);
  if (screen) note();
  return screen;
};

/** In the order in which they are shown. */
export const greetings: Greeting[] = [
  {
    isForLogin: true,
    isDue: () =>
      isNewDay('double11PopDay') && PayInfo.double11Gift !== null && isDoubleElevenShown(PayInfo.double11Gift),
    open: noted('double11Layer', () => noteDay('double11PopDay')),
  },
  {
    isForLogin: true,
    isDue: () => TaskSystemInfo.SuperAwardsInfo?.isOpen ?? false,
    open: popup('SuperAwardsLayer'),
  },
  { isDue: () => UIManager.getTipsMark(UIManager.SIGN_TIP_MARK), open: popup('signLayer') },
  { isDue: isNoviceWaiting, open: popup('NewPlayer7DayRewards') },
  {
    isDue: () => TaskSystemInfo.ZhuanzhuanLeInfo !== null && isReelWaiting(TaskSystemInfo.ZhuanzhuanLeInfo),
    open: popup('ZhuanzhuanleLayer'),
  },
  {
    isDue: () => Boolean(TaskSystemInfo.MidautumnState?.isOpen && !TaskSystemInfo.MidautumnState.getSkinForever),
    open: popup('MidautumnSkinLayer'),
  },
  { isDue: isNewPlayerPackageOffered, open: popup('newPlayerPackage') },
  {
    isDue: () => !isNewPlayerPackageOffered() && giftDataManager.getFirstChargeState(),
    open: (hall) => closeBeside(giftDataManager.openFirstChargePanel(hall)),
  },
  {
    isDue: () => isNewWeek() && UIManager.getTipsMark(UIManager.WEEK_DISCOUNT),
    open: noted('weekDiscountGiftLayer', noteWeek),
  },
  {
    isDue: () => isNewDay('dayDiscountPopDay') && Boolean(PayInfo.dayDiscount?.list.length),
    open: noted('dayDiscount', () => noteDay('dayDiscountPopDay')),
  },
  {
    isDue: () => read('wechatAllCount') < MOST_WECHAT && isNewDay('wechaPopTimeDay'),
    open: noted('copyWechat', () => {
      write('wechatAllCount', read('wechatAllCount') + 1);
      noteDay('wechaPopTimeDay');
    }),
  },
  // This is a form: a tap beside it only closes the keyboard.
  { isDue: () => !session.MyUserInfo.isRealName, open: (hall) => openPrefab('realNameAuthenticationLayer', hall) },
  { isDue: () => Number(online.serverMsg?.news_open) === 1, open: popup('gongGao') },
  {
    // It stores by itself how often it was shown.
    isDue: () =>
      Boolean(TaskSystemInfo.MammonInfo?.yesterDaylist.length) &&
      !TaskSystemInfo.MammonInfo?.isFinish &&
      !isDayMaxTimes(AccountInfo.userId, 'richerrank_tiptimes', 1),
    open: popup('RicherRankAdLayer'),
  },
];
