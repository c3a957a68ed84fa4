import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { opens, opensBelow } from '~/common/ui/opens';
import { canvas, openPrefab, showTips } from '~/common/ui/screens';
import { giftDataManager } from '~/shop/firstCharge/GiftDataManager';

/** An activity's number in the web platform's layout, its picture in "hall/icon/", its name, and what a click does. */
type Activity = [id: number, picture: string, caption: string, open: () => void];

const table = {
  firstCharge: [1, 'first-charge', '首充', () => giftDataManager.tryOpenFirstChargePanel(canvas()!)],
  wechat: [2, 'wechat', '公众号', opens('copyWechat')],
  share: [3, 'invite', '邀请好友', opensBelow('share')],
  novice: [4, 'novice-7day', '新手任务', opens('NewPlayer7DayRewards')],
  weekCard: [5, 'week-card', '周卡月卡', opens('weekCardLayer')],
  dayDiscount: [6, 'day-discount', '每日特惠', opens('dayDiscount')],
  sevenNights: [7, 'seven-nights', '凤求凰', opens('SevenNightSkinLayer')],
  chargeOrder: [8, 'charge-order', '连充礼包', opens('ChargeOrderLayer')],
  reel: [9, 'reel', '转转乐', opens('ZhuanzhuanleLayer')],
  lottery: [10, 'lottery', '幸运抽奖', opensBelow('LuckyLottery')],
  elevenGift: [11, 'eleven-gift', '限购礼包', opens('elevenGift')],
  newPlayer: [12, 'new-player', '新手礼包', opens('newPlayerPackage')],
  weekDiscount: [13, 'week-discount', '每周特惠', opens('weekDiscountGiftLayer')],
  bounty: [14, 'bounty', '赏金任务', () => openPrefab('bountyLayer')],
  doubleEleven: [15, 'double-eleven', '双十一', opens('double11Layer')],
  plan: [16, 'plan', '投资计划', opens('investPlan')],
  dayTask: [17, 'day-task', '红包任务', opens('dayGift')],
  fund: [18, 'fund', '成长基金', opensBelow('growth_found')],
  festival: [19, 'festival', '双节活动', openFestival],
  richerRank: [20, 'richer-rank', '财神榜', opensBelow('RicherRank')],
  winRace: [21, 'win-race', '赢金争霸', opensBelow('WinRaceLayer')],
  flashSale: [22, 'flash-sale', '限时秒杀', opensBelow('SuperAwardsLayer')],
  midautumn: [23, 'midautumn', '中秋战机', opensBelow('MidautumnSkinLayer')],
} satisfies Record<string, Activity>;

export type ActivityName = keyof typeof table;
export const activities: Record<ActivityName, Activity> = table;

/** These are there from the start, all others once an answer has said that they take place. */
export const ALWAYS: ActivityName[] = [
  'wechat',
  'share',
  'novice',
  'weekCard',
  'dayDiscount',
  'sevenNights',
  'reel',
  'lottery',
  'plan',
  'festival',
];

/** They open without a click. */
export const SILENT: ActivityName[] = ['firstCharge', 'bounty', 'novice'];

/** Their red dot says only that there is something to see, and goes with a click. */
export const SEEN_WITH_A_CLICK: ActivityName[] = ['richerRank', 'flashSale'];

function openFestival() {
  if (TaskSystemInfo.doubleSection?.isOpen) opens('section')();
  else showTips('活动已经过期！');
}
