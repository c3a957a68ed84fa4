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

/** One seat at the table with its plane: what the own one and those of the others have in common. */
export abstract class player extends Component {
  /** The own seat. */
  abstract readonly mainPlayer: boolean;
  m_coin_label!: CoinCount;
  vipLevelSp!: Sprite;

  userInfo!: RoomUserRecord;
  /** 1 to 4. */
  seat = 0;
  /** Coins, as this client counts them. */
  score = 0;
  gift = 0;
  /** The multiple of its shots. */
  cur_zi_dan_cost = 0;
  /** The seat's plane. */
  cannon!: cannon;
  /** What its shots follow. */
  lockFish: fish | null = null;

  protected room!: gameLayer;
  private lastLockFish: fish | null = null;
  private readonly aimLine = new AimLine();

  override onDestroy() {
    this.cannon.destroy();
  }

  /** Takes the seat for a user, and brings his plane into the room. */
  init(room: gameLayer, userInfo: RoomUserRecord) {
    this.room = room;
    this.userInfo = userInfo;
    this.seat = userInfo.chairID;
    this.cur_zi_dan_cost = startingMultiple(userInfo);
    this.cannon = new cannon(room, this).setPosition(view.width / 2, 150);
    room.playerLayer.addChild(this.cannon, this.mainPlayer ? 1 : -1);
    this.node.addChild(this.aimLine);
    this.updateVip(userInfo.memberOrder);
  }

  /** The number of the skin that its plane wears. */
  get skin() {
    return this.userInfo.skinID || 1;
  }

  // What it has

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

  /** A win that is still being played out: it can be spent at once, but shows only when the returned function runs. */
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

  /** In the world: where goods fly to. */
  getFortWorldPos(): Point {
    return this.node.toWorld();
  }
  /** And where what is paid in coins ends. */
  getCoinWorldPos(): Point {
    return this.getFortWorldPos();
  }

  /** One of the coins that it won has come in. */
  onCoinLanded() {}

  /** Places are told in steps; the plane glides from one to the next. */
  updateFortPos(x: number, y: number) {
    this.cannon.stopActionByTag('glide');
    this.cannon.runAction(to(0.06, { x, y }), 'glide');
  }

  /** One of its bullets is gone. */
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

  /** From the seat's plane to the target, in degrees, clockwise from straight up. */
  getFishAngle(target: fish) {
    return headingOf(this.cannon.fortObj.toWorld(), target.getFishPos());
  }

  /** Keeps the line on the target for as long as that can be shot at. */
  showAimLine() {
    if (!checkFishValid(this.lockFish)) this.lockFish = null;
    const { node, lockFish, aimLine, cannon } = this;
    if (lockFish && this.score > 0)
      aimLine.show(node.toLocal(cannon.fortObj.toWorld()), node.toLocal(lockFish.getFishPos()));
    else aimLine.active = false;
  }
}
