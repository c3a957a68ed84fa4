/*
 * Ties the name of a screen to the type of its component, so that opening it by name gives access
 * to its own methods. The imports are type-only and vanish at run time, so naming a screen here
 * neither loads it nor creates an import cycle. `buildPrefab` casts what it builds, so the
 * compiler doesn't notice when an entry and the component in the prefab disagree.
 */
import type { realNameAuthenticationLayer } from '~/account/realNameAuthenticationLayer';
import type { userAgreement } from '~/account/userAgreement';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { specialBossComing } from '~/game/effects/specialBossComing';
import type { exitGameTip } from '~/game/popup/exitGameTip';
import type { forceExitGame } from '~/game/popup/forceExitGame';
import type { helpLayer } from '~/game/popup/helpLayer';
import type { qianghuashiTip } from '~/game/popup/qianghuashiTip';
import type { PlayTime } from '~/game/room/PlayTime';
import type { enterOtherRoomLayer } from '~/hall/rooms/enterOtherRoomLayer';
import type { PasswordNotice } from '~/login/accountLogin';
import type { ChooseChargeLayer } from '~/shop/ChooseChargeLayer';
import type { diamondLessLayer } from '~/shop/diamondLessLayer';
import type { diamondToPropLayer } from '~/shop/diamondToPropLayer';
import type { FirstChargePanel } from '~/shop/firstCharge/GiftDataManager';
import type { payLayer } from '~/shop/payLayer';
import type { shopLayer } from '~/shop/shopLayer';
import type { CatchInfo } from '../datamodel/fish/FishInfo';
import type { GoodsInfo } from '../datamodel/hall/GoodsInfoDataCache';
import type { getRewardLayer } from '../goods/getRewardLayer';
import type { loadProgressLayer } from './tips/loadProgressLayer';
import type { popNormalWindow } from './tips/popNormalWindow';
import type { prefabs_tips } from './tips/prefabs_tips';
import type { tipsTimeLayer } from './tips/tipsTimeLayer';
import type { prefabs_windowLayer } from './tips/windowLayer';

/**
 * The screens that are opened by name, and their components. The name is that of the file `<name>.prefab.ts`; the
 * type imports tie nobody to anybody. Names without an entry here may be opened too, as plain components.
 */
export interface Prefabs {
  ChooseChargeLayer: ChooseChargeLayer;
  diamondLessLayer: diamondLessLayer;
  diamondToPropLayer: diamondToPropLayer;
  enterOtherRoomLayer: enterOtherRoomLayer;
  exitGameTip: exitGameTip;
  forceExitGame: forceExitGame;
  /**
   * Where no component class is imported, the entry states just the methods that openers call, on
   * top of `Component`.
   */
  forKefu: Component & { init(notice: PasswordNotice, layer?: Component): void };
  /**
   * `showRewardLayer` fills it and sets its callback before it joins the tree, so both are in
   * place when `onLoad` runs.
   */
  getRewardLayer: getRewardLayer;
  goodsItemLayer: Component & { setData(goods: GoodsInfo): void };
  helpLayer: helpLayer;
  LiuXingYuLayer: Component & { showLiuXingYu(isOwn: boolean, bottomNode: Node): void };
  loadProgressLayer: loadProgressLayer;
  MoneyTreeOther: Component & { init(caught: CatchInfo): void };
  newFirstChargeLayer: FirstChargePanel;
  /**
   * `showPopNormalWindow` calls its `init` before the window is added, so `init` can't rely on
   * anything that `onLoad` sets up.
   */
  popNormalWindow: popNormalWindow;
  qianghuashiTip: qianghuashiTip;
  realNameAuthenticationLayer: realNameAuthenticationLayer;
  richerGotNode: Component & { backLottery(caught: CatchInfo): void };
  section: Component & { onClickChoose(event: null, page: number): void };
  payLayer: payLayer;
  shopLayer: shopLayer;
  specialBossComing: specialBossComing;
  SupplySkill: Component & { init(chair: number, mode: number, envelopes: number): void };
  /**
   * Key and class differ in name here, and the key is what counts: `openPrefab` compares it with
   * 'tip' so that a tip doesn't pause the touches. Renaming it means changing that check and the
   * calls in `showTips` and `showBusy`, too.
   */
  tip: prefabs_tips;
  tipsTimeLayer: tipsTimeLayer;
  userAgreement: userAgreement;
  windowLayer: prefabs_windowLayer;
  zhaocaimao: Component & { init(playTime: PlayTime): void };
}
