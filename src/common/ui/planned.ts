/*
 * Gives types to screens by name, so that code can open them and call their methods. `Planned`
 * maps each name in `Plain` to a bare `Component` and adds entries with methods for the screens
 * whose openers call some. It consists of types alone and leaves nothing at run time.
 */
import type { Component } from '~/engine/component';

/** The screens that are still to be built. What stands here and is built counts as built; the file goes with the last one. */
type Plain =
  | 'ChargeOrderLayer'
  | 'ExchangeJiayoubaoLayer'
  | 'ExchangeTipsLayer'
  | 'HongBaoFanBeiLayer'
  | 'LiuXingYuLayer'
  | 'LuckyLottery'
  | 'MidautumnSkinLayer'
  | 'MoneyTree'
  | 'MoneyTreeOther'
  | 'NewPlayer7DayRewards'
  | 'PhoneixHelpNode'
  | 'RicherRank'
  | 'RicherRankAdLayer'
  | 'SevenNightLayer'
  | 'SevenNightSkinLayer'
  | 'SuperAwardsLayer'
  | 'WinRaceLayer'
  | 'ZhuanzhuanleLayer'
  | 'activity'
  | 'bindAccount'
  | 'bindPhoneLayer'
  | 'bountyLayer'
  | 'changeName'
  | 'changePassword'
  | 'dayDiscount'
  | 'dayGift'
  | 'double11Layer'
  | 'elevenGift'
  | 'exchangeItem'
  | 'exchangeLayerNew'
  | 'exchangeQusetion'
  | 'exchangeRecord'
  | 'exchangeType'
  | 'forgetPassword'
  | 'foundAccount'
  | 'giftCodeLayer'
  | 'gongGao'
  | 'growth_found'
  | 'guideLayer'
  | 'guize'
  | 'headLayer'
  | 'hongbaoJiasuLayer'
  | 'investPlan'
  | 'kefuLayer'
  | 'limitGiftLayer'
  | 'monkeyGiftLayer'
  | 'nameChangeLayer'
  | 'newPlayerPackage'
  | 'noticeDescLayer'
  | 'noticeLayer'
  | 'openBox'
  | 'packageLayer'
  | 'payDingjin'
  | 'personInfo'
  | 'question'
  | 'rankLayer'
  | 'rescueLayer'
  | 'roomSelectLayer'
  | 'setNewPassword'
  | 'setingLayer'
  | 'share'
  | 'signChangeLayer'
  | 'signLayer'
  | 'skinLayer'
  | 'taskSystemLayer'
  | 'timeOutLayer'
  | 'upgradeLevelShop'
  | 'vipNewLayer'
  | 'weekCardLayer'
  | 'weekDiscountGiftLayer';

/** Their openers say what these can do. */
export interface Planned extends Record<Plain, Component> {
  /**
   * Parameters here are typed as loosely as `object`, so the compiler accepts nearly any data;
   * `prefabs.ts` has an entry of the same name with the exact type.
   */
  forKefu: Component & { init(notice: object, layer?: Component): void };
  goodsItemLayer: Component & { setData(goods: object): void };
  /**
   * The close callback is handed over only with `initData`; `refreshData` takes a new list and no
   * callback.
   */
  newFirstChargeLayer: Component & {
    initData(list: object[], onClose: () => void): void;
    refreshData(list: object[]): void;
    closePanel(): void;
  };
  richerGotNode: Component & { backLottery(caught: object): void };
  /**
   * Callers choose a page by its number and pass null where a click would pass its event.
   */
  section: Component & { onClickChoose(event: null, page: number): void };
  zhaocaimao: Component & { init(playTime: object): void };
}
