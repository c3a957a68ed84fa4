import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { giftDataManager } from '~/common/datamodel/hall/GiftDataManager';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { SDKMgr } from '~/common/sdk/SDKMgr';
import { AudioManager } from '~/common/tool/AudioManager';
import { canvas, openPrefab, type ScreenName, showTips } from '~/common/tool/ui';
import { isReviewed } from '~/config/settings';
import { POP_LAYER_ZORDER } from '~/config/state';

// The screens that the hall's buttons open, by the names of their prefabs.

const click = () => AudioManager.playEffect('audio/click');

/** What a click on a button does whose screen is opened as it is. */
export const opens =
  (name: ScreenName, order = POP_LAYER_ZORDER) =>
  () => {
    click();
    openPrefab(name, null, { order });
  };

/** These stand below all other popups. */
const opensBelow = (name: ScreenName) => opens(name, 0);

export interface Activity {
  /** By which the web platform's layout names it. */
  id: number;
  /** In "hall/icon/". */
  picture: string;
  caption: string;
  open(): void;
  /** Shown once an answer has said that it takes place. */
  isTimed?: boolean;
  /** Its red dot says only that there is something to see, and goes with a click. */
  isSeen?: boolean;
}

const table = {
  firstCharge: {
    id: 1,
    picture: 'first-charge',
    caption: '首充',
    open: () => giftDataManager.tryOpenFirstChargePanel(canvas()!),
    isTimed: true,
  },
  wechat: { id: 2, picture: 'wechat', caption: '公众号', open: opens('copyWechat') },
  share: { id: 3, picture: 'invite', caption: '邀请好友', open: opensBelow('share') },
  novice: { id: 4, picture: 'novice-7day', caption: '新手任务', open: opens('NewPlayer7DayRewards') },
  weekCard: { id: 5, picture: 'week-card', caption: '周卡月卡', open: opens('weekCardLayer') },
  dayDiscount: { id: 6, picture: 'day-discount', caption: '每日特惠', open: opens('dayDiscount') },
  sevenNights: { id: 7, picture: 'seven-nights', caption: '凤求凰', open: opens('SevenNightSkinLayer') },
  chargeOrder: { id: 8, picture: 'charge-order', caption: '连充礼包', open: opens('ChargeOrderLayer'), isTimed: true },
  reel: { id: 9, picture: 'reel', caption: '转转乐', open: opens('ZhuanzhuanleLayer') },
  lottery: { id: 10, picture: 'lottery', caption: '幸运抽奖', open: opensBelow('LuckyLottery') },
  elevenGift: { id: 11, picture: 'eleven-gift', caption: '限购礼包', open: opens('elevenGift'), isTimed: true },
  newPlayer: { id: 12, picture: 'new-player', caption: '新手礼包', open: opens('newPlayerPackage'), isTimed: true },
  weekDiscount: {
    id: 13,
    picture: 'week-discount',
    caption: '每周特惠',
    open: opens('weekDiscountGiftLayer'),
    isTimed: true,
  },
  bounty: { id: 14, picture: 'bounty', caption: '赏金任务', open: () => openPrefab('bountyLayer'), isTimed: true },
  doubleEleven: { id: 15, picture: 'double-eleven', caption: '双十一', open: opens('double11Layer'), isTimed: true },
  plan: { id: 16, picture: 'plan', caption: '投资计划', open: opens('investPlan') },
  dayTask: { id: 17, picture: 'day-task', caption: '红包任务', open: opens('dayGift'), isTimed: true },
  fund: { id: 18, picture: 'fund', caption: '成长基金', open: opensBelow('growth_found'), isTimed: true },
  festival: { id: 19, picture: 'festival', caption: '双节活动', open: openFestival },
  richerRank: {
    id: 20,
    picture: 'richer-rank',
    caption: '财神榜',
    open: opensBelow('RicherRank'),
    isTimed: true,
    isSeen: true,
  },
  winRace: { id: 21, picture: 'win-race', caption: '赢金争霸', open: opensBelow('WinRaceLayer'), isTimed: true },
  flashSale: {
    id: 22,
    picture: 'flash-sale',
    caption: '限时秒杀',
    open: opensBelow('SuperAwardsLayer'),
    isTimed: true,
    isSeen: true,
  },
  midautumn: {
    id: 23,
    picture: 'midautumn',
    caption: '中秋战机',
    open: opensBelow('MidautumnSkinLayer'),
    isTimed: true,
  },
} satisfies Record<string, Activity>;

export type ActivityName = keyof typeof table;
export const activities: Record<ActivityName, Activity> = table;

function openFestival() {
  if (!TaskSystemInfo.doubleSection?.isOpen) showTips('活动已经过期！');
  else opens('section')();
}

/** While a store reviews the app, money features stay shut. */
const unlessReviewed = (open: () => void) => () => (isReviewed() ? showTips('敬请期待') : open());

export const openExchange = unlessReviewed(opens('exchangeLayerNew'));

/** The shop at its tab for coins or for diamonds. */
export const openShop = (shopType: 1 | 2) =>
  unlessReviewed(() => {
    click();
    openPrefab('shopLayer', null, {
      before: (shop) => {
        shop.shopType = shopType;
      },
    });
  });

export function openUserCentre() {
  if (!isReviewed()) opens('packageLayer')();
}

export function openCustomerService() {
  click();
  const { userId, nickName, menberOrder } = AccountInfo;
  SDKMgr.getSDK('live800')?.callKefu(userId, nickName, menberOrder);
}
