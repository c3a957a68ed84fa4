import { bountyDataManager } from '~/activities/bounty/bountyDataManager';
import { isNewPlayerPackageOffered } from '~/activities/sales';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { RescueCoinInfo } from '~/common/datamodel/hall/RescueCoinInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { onNewDay } from '~/common/ui/newDay';
import { performWithDelay } from '~/common/widget/nodeTimers';
import { by, call, sequence, sineIn } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { offers } from './Offers.layout';
import { RoomFeature } from './RoomFeature';

/** Seconds until the open panel closes by itself. */
const STAYS = 5;

/** The buttons of the hall's offers that are open to the player now. */
export class Offers extends RoomFeature {
  weekDiscountBtn!: Node;
  dayTaskNode!: Node;
  newPlayerPackageNode!: Node;
  everyDayGift!: Node;
  elevenGiftNode!: Node;
  /** The panel with these buttons, which slides in from the left edge. */
  rightMenu!: Node;
  /** The first one opens the panel, the other one closes it. */
  rightMenuBtn_1!: Node;
  rightMenuBtn_2!: Node;
  private rightMenuShow = true;
  private rightMenuIsAction = false;
  private bFewHongBaoTip = false;

  override layout() {
    return offers(this, this.room.playTime);
  }

  override onLoad() {
    this.rightMenuBtn_1.active = false;
    this.slideBackLater();
    this.bind(GoodsInfoDataCache, 'refreshGoods', () => this.room.my?.refreshGoods());
    // The game server sends the goods of a new card only on request.
    for (const card of ['weekCardData', 'monthCardData'] as const)
      this.bind(PayInfo, card, () => GameGoodsInfo.sendGoodslistInfoRequest());

    this.bind(PayInfo, 'OpenTask', ({ value }) => {
      this.dayTaskNode.active = value?.isOpen ?? false;
    });
    this.bind(PayInfo, 'RecvElevenGift', ({ value }) => {
      if (value) this.elevenGiftNode.active = value.isOpen;
    });
    this.bind(PayInfo, 'NewPlayerPackage', () => this.refreshPackageUI());
    this.bind(AccountInfo, 'menberOrder', () => this.refreshPackageUI());
    this.watch(UIManager, 'tipsMarkChange', () => this.refreshtipsMark());
    this.request();
    this.requestOwn();
    onNewDay(this, () => this.requestOwn());
    // The hall may have been down as the room opened.
    this.bind(AccountInfo, 'userInfoAccount', () => this.requestOwn());
  }

  /** After a small win of vouchers, a hint says how to get more. It waits until no speed-up pack is open. */
  setFewHongBaoNumTip(isFew: boolean) {
    this.bFewHongBaoTip = isFew;
  }

  override update() {
    if (!this.bFewHongBaoTip || this.room.node.getChild('hongbaoJiasuLayer')) return;
    this.bFewHongBaoTip = false;
    this.room.my?.showHongBaoTip();
  }

  clickRightMenuBtn() {
    if (this.rightMenuIsAction) return;
    this.rightMenuIsAction = true;
    this.rightMenuShow = !this.rightMenuShow;
    const { rightMenu, rightMenuShow } = this;
    rightMenu.stopAllActions();
    rightMenu.runAction(
      sequence(
        by(0.2, { x: rightMenuShow ? rightMenu.width : -rightMenu.width }, sineIn),
        call(() => {
          this.rightMenuIsAction = false;
          this.rightMenuBtn_1.active = !rightMenuShow;
          this.rightMenuBtn_2.active = rightMenuShow;
          if (rightMenuShow) this.slideBackLater();
        }),
      ),
    );
  }

  private slideBackLater() {
    performWithDelay(this.rightMenu, () => this.clickRightMenuBtn(), STAYS);
  }

  /** Requests the offers that only rooms show. */
  private requestOwn() {
    PayInfo.sendFirePayOrderItemsRequest();
    PayInfo.sendLimitGiftrequest();
    RescueCoinInfo.sendQueryBenefitRequest();
  }

  /** Requests data that the hall needs as well. `hallRequests.ts` repeats that on a new day and after an absence. */
  private request() {
    PayInfo.sendPayOrderItemsRequest();
    PayInfo.sendQueryDayTaskHBState();
    PayInfo.sendQueryIntoDayTask();
    PayInfo.sendQueryNewPlayerPackageInfo();
    PayInfo.sendQueryElevenGiftInfo();
    TaskSystemInfo.sendNovice7dayIntoDayTask();
    TaskSystemInfo.sendDoubleSectionQuery();
    // The room has no button for bounties, but a payment for one can arrive here, and needs their list.
    bountyDataManager.sendGetBountyStateRequest(() => bountyDataManager.sendInitBountyRequest());
  }

  /** Offers new players their package once. After that, and to VIPs, it offers the daily gift. */
  private refreshPackageUI() {
    if (!PayInfo.NewPlayerPackage) return;
    const isNew = isNewPlayerPackageOffered();
    this.newPlayerPackageNode.active = isNew;
    this.everyDayGift.active = !isNew;
  }

  private refreshtipsMark() {
    const hasDiscount = UIManager.getTipsMark(UIManager.WEEK_DISCOUNT);
    this.weekDiscountBtn.active = hasDiscount;
    this.weekDiscountBtn.getChild('redPoint')!.active = hasDiscount;
    this.dayTaskNode.getChild('redPoint')!.active = UIManager.getTipsMark(UIManager.DAY_TASK_HONG);
  }
}
