import type { RoomUserRecord } from '~/common/datamodel/game/roomUsers';
import { type Point, to } from '~/engine/actions';
import { Component } from '~/engine/component';
import { view } from '~/engine/view';
import type { Sprite } from '~/engine/widgets/sprite';
import { cannon } from '../fire/cannon';
import { headingOf } from '../fire/flight';
import { checkFishValid } from '../fire/targets';
import type { gameLayer } from '../gameLayer';
import type { fish } from '../world/fish';
import { AimLine } from './AimLine';
import type { CoinCount } from './CoinCount';
import { startingMultiple } from './multiples';

const HIGHEST_BADGE = 9;

/** A seat at the table with its plane. Base class of the own seat and those of the other players. */
export abstract class player extends Component {
  /** Whether this is the own seat. */
  abstract readonly mainPlayer: boolean;
  m_coin_label!: CoinCount;
  vipLevelSp!: Sprite;

  userInfo!: RoomUserRecord;
  /** The number of the plane's skin. */
  skin = 1;
  /** The chair, 1 to 4. */
  seat = 0;
  /** Coins, as counted by this client. */
  score = 0;
  gift = 0;
  /** The multiple of its shots. */
  cur_zi_dan_cost = 0;
  cannon!: cannon;
  /** The target that its shots follow. */
  lockFish: fish | null = null;

  protected room!: gameLayer;
  private lastLockFish: fish | null = null;
  private readonly aimLine = new AimLine();

  override onDestroy() {
    this.cannon.destroy();
  }

  /** Gives the seat to a user, and adds his plane to the room. */
  init(room: gameLayer, userInfo: RoomUserRecord) {
    this.room = room;
    this.userInfo = userInfo;
    this.skin = userInfo.skinID || this.skin;
    this.seat = userInfo.chairID;
    this.cur_zi_dan_cost = startingMultiple(userInfo);
    this.cannon = new cannon(room, this).setPosition(view.width / 2, 150);
    room.playerLayer.addChild(this.cannon, this.mainPlayer ? 1 : -1);
    this.node.addChild(this.aimLine);
    this.updateVip(userInfo.memberOrder);
  }

  /** Changes the plane's skin. */
  wear(skin: number) {
    if (skin === this.skin) return;
    this.skin = skin;
    this.cannon.showSkin();
  }

  // Coins and vouchers

  updateScore(coins = 0) {
    this.score = coins;
    this.m_coin_label.show(coins);
  }

  updateGift(vouchers: number) {
    this.gift = vouchers;
  }

  changeGift(won = 0) {
    this.updateGift(this.gift + won);
  }

  changeScore(won: number) {
    this.takeWin(won)();
  }

  /** Adds a win that is still being shown elsewhere. It can be spent at once; call the returned function to show it. */
  takeWin(won: number): () => void {
    if (won <= 0) return () => {};
    const show = this.m_coin_label.holdBack(won);
    this.updateScore(this.score + won);
    return show;
  }

  updateVip(level: number) {
    this.userInfo.memberOrder = level;
    this.vipLevelSp.node.active = level > 0;
    this.vipLevelSp.path = `hall/vipMsg/v${Math.min(level, HIGHEST_BADGE)}`;
  }

  /** The point, in world coordinates, that won goods fly to. */
  getFortWorldPos(): Point {
    return this.node.toWorld();
  }
  /** The point, in world coordinates, that won coins fly to. */
  getCoinWorldPos(): Point {
    return this.getFortWorldPos();
  }

  /** Runs for each won coin that arrives. */
  onCoinLanded() {}

  /** The server sends positions in steps. The plane glides from one to the next. */
  updateFortPos(x: number, y: number) {
    this.cannon.stopActionByTag('glide');
    this.cannon.runAction(to(0.06, { x, y }), 'glide');
  }

  /** Runs when one of its bullets is gone. */
  removeBullet() {}

  // The locked target

  setLockFish(target: fish | null) {
    if (target && target !== this.lockFish) this.aimLine.restart();
    this.lockFish = target;
  }
  setLastLockFish(target: fish | null) {
    this.lastLockFish = target;
  }
  getLastLockFish() {
    return this.lastLockFish;
  }

  /** The direction from the plane to the target, in degrees clockwise from straight up. */
  getFishAngle(target: fish) {
    return headingOf(this.cannon.fortObj.toWorld(), target.getFishPos());
  }

  /** Points the aim line at the target, for as long as that can be hit. */
  showAimLine() {
    if (!checkFishValid(this.lockFish)) this.lockFish = null;
    const { node, lockFish, aimLine, cannon } = this;
    if (lockFish && this.score > 0)
      aimLine.show(node.toLocal(cannon.fortObj.toWorld()), node.toLocal(lockFish.getFishPos()));
    else aimLine.active = false;
  }
}
