import type { Activity } from '~/activities/activity';
import bounty from '~/activities/bounty/bounty.activity';
import dayTask from '~/activities/dayTasks/dayTask.activity';
import weekDiscount from '~/activities/discounts/weekDiscount.activity';
import elevenGift from '~/activities/doubleEleven/elevenGift.activity';
import festival from '~/activities/festival/festival.activity';
import newPlayer from '~/activities/newPlayer/newPlayer.activity';
import novice from '~/activities/novice/novice.activity';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { RescueCoinInfo } from '~/common/datamodel/hall/RescueCoinInfo';
import { onNewDay } from '~/common/ui/newDay';
import { performWithDelay } from '~/common/widget/nodeTimers';
import { by, call, sequence, sineIn } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { offers } from './Offers.layout';
import { RoomFeature } from './RoomFeature';

/** Seconds until the open panel closes by itself. */
const STAYS = 5;

/** The activities whose data is needed here. Bounties have no button, but a payment for one may arrive at the table. */
const REQUESTED: Activity[] = [dayTask, newPlayer, elevenGift, novice, festival, bounty, weekDiscount];

/** Their tasks are done at the table. */
const PLAYED: Activity[] = [dayTask, novice];
const requestAll = (activities: Activity[]) => {
  for (const send of activities.flatMap(({ requests = [] }) => requests)) send();
};

/** The buttons of the hall's offers that are open to the player now. */
export class Offers extends RoomFeature {
  /** The panel with these buttons, which slides in from the left edge. */
  rightMenu!: Node;
  /** The first one opens the panel, the other one closes it. */
  rightMenuBtn_1!: Node;
  rightMenuBtn_2!: Node;
  private rightMenuShow = true;
  private rightMenuIsAction = false;

  override layout() {
    return offers(this, this.room.playTime);
  }

  override onLoad() {
    this.rightMenuBtn_1.active = false;
    this.slideBackLater();
    // The game server sends the goods of a new card only on request.
    for (const card of ['weekCardData', 'monthCardData'] as const)
      this.bind(PayInfo, card, () => GameGoodsInfo.sendGoodslistInfoRequest());

    this.request();
    this.requestOwn();
    onNewDay(this, () => this.requestOwn());
    // The hall may have been down as the room opened.
    this.bind(AccountInfo, 'userInfoAccount', () => this.requestOwn());
  }

  clickRightMenuBtn() {
    if (this.rightMenuIsAction) return;
    this.rightMenuIsAction = true;
    this.rightMenuShow = !this.rightMenuShow;
    const { rightMenu, rightMenuShow } = this;
    // The server doesn't report each finished task, but the red dots show them.
    if (rightMenuShow) requestAll(PLAYED);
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
    requestAll(REQUESTED);
  }
}
