import { FishInfo, type MoveInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import type { RoomUserRecord } from '~/common/datamodel/game/roomUsers';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import { GOODS_SHOT_OFFSET, GOODS_TYPE_COIN, GOODS_TYPE_GIFT, LENT_CANNONS } from '~/common/define/goods';
import { CHAIRS, US_LOOKON } from '~/common/define/seats';
import type { Received } from '~/common/net/commands';
import { column } from '~/common/widget/kit';
import { game, POP_LAYER_ZORDER, session } from '~/config/state';
import { by, call, easeInOut, type Point, sequence, to, wait } from '~/engine/actions';
import { clock } from '~/engine/clock';
import { bus } from '~/engine/events';
import type { Node, Running } from '~/engine/node';
import { view } from '~/engine/view';
import type { cannon } from '../fire/cannon';
import { highestPlace } from '../fire/Firing';
import { cheackBigFishList, checkFishValid } from '../fire/targets';
import { otherPlayer } from '../seat/otherPlayer';
import otherPlayerPrefab from '../seat/otherPlayer.layout';
import ownPlayerPrefab from '../seat/ownPlayer.layout';
import type { player } from '../seat/player';
import { playerIdle } from '../seat/playerIdle';
import { RoomFeature } from './RoomFeature';

declare module '~/engine/events' {
  interface Events {
    INIT_MY_SEAT: undefined;
  }
}

/** The own plane lands at the first of these places that is far enough from other planes. No button covers them. */
const PLACES: Point[] = [
  { x: 540, y: 450 },
  { x: 320, y: 450 },
  { x: 760, y: 450 },
  { x: 430, y: 240 },
];
const ENOUGH_DISTANCE = 180;

/** Seconds that the other players' places take to arrive. */
const PLACE_DELAY = 0.6;
/** Seconds that a plane takes to move to another place. */
const SHIFT = 0.4;
/** Seconds between two requests for the user of the same chair. */
const REQUEST_PERIOD = 2;
/** Seconds until players who are back are sent the own place, all at once. By then they are ready for it. */
const GREETING_DELAY = 1;

/** Height from which the own plane comes, and how far it flies past its place before it settles. */
const BELOW = -200;
const OVERSHOOT = 150;

/** The place of another seat's box. They stand in the upper right corner, one below another. */
const boxPlace = (number: number): Point => ({ x: view.width - 145, y: view.height - 100 - 118 * number });

/** The goods in a shot's message that say what the seat has left. */
const LEFT: Record<number, 'score' | 'gift'> = { [GOODS_TYPE_COIN]: 'score', [GOODS_TYPE_GIFT]: 'gift' };
/** In a shot's message, this id stands for the target with the highest rank. */
const HIGHEST = 65535;

/**
 * The seats at the table and their planes, as the server reports them. Sends the own plane's place to the other
 * players.
 */
export class Seats extends RoomFeature {
  /** What other players have won so far in their games, shown below their boxes: see `winPill`. */
  readonly totals = column({ gap: 8, anchorY: 1 });
  private idle!: Node;
  /** Where the own plane will stand once it has landed. */
  private place = PLACES[0]!;
  /** The own plane's move to another place. */
  private shift: Running | null = null;
  /** When the user of each unknown chair may be requested again, in seconds of `clock.now`. */
  private readonly nextRequests: number[] = [];
  /** The last known place of each other player's plane, by his id. He may leave the list of users for a moment. */
  private readonly places = new Map<number, Point>();
  /** When players who are back may be sent the own place again, in seconds of `clock.now`. */
  private nextGreeting = 0;

  override onLoad() {
    const { room } = this;
    this.idle = room.playerLayer.addChild(playerIdle(boxPlace(0)));
    room.playerLayer.addChild(this.totals, POP_LAYER_ZORDER);
    this.bind(DataManager, 'tabelInfoChange', () => {
      // Until the room has its configuration, the price of a shot is unknown. Then the room itself calls `initPlayers`.
      if (FishInfo.gameConfig && DataManager.tableInfo.length) this.initPlayers();
    });
    this.bind(TableInfo, 'userStatus', ({ value }) => value && this.greet(value.userID));
    this.bind(RoomInfo, 'userInfo', ({ value }) => value && this.greet(value.userID));
    this.bind(FishInfo, 'userFireInfo', ({ value }) => value && this.refreshUserFire(value));
    this.bind(FishInfo, 'BackMoveBullet', ({ value }) => value && this.refreshBackMoveBullet(value));
    this.bind(FishInfo, 'userFortInfo', ({ value }) => {
      if (value) this.withSeat(value.chairID)?.cannon.setFortInfo(value.fortOption);
    });
    this.bind(FishInfo, 'exchangeFishScore', ({ value }) => {
      const seat = value && room.players[value.chairID];
      if (!seat) return;
      const coins = { goodsID: GOODS_TYPE_COIN, goodsCount: value.fishScore };
      if (seat !== room.my || !GoodsInfoDataCache.isSeatCount(coins)) seat.updateScore(value.fishScore);
      if (seat.userInfo.isRobot) seat.userInfo.score = value.fishScore;
    });
    const setVip = (userID: number, level: number) => {
      const seat = room.players.find((one) => one?.userInfo.userID === userID);
      seat?.updateVip(level);
      seat?.cannon.setPaoOption(level + 1);
    };
    this.bind(GameGoodsInfo, 'pushUserInfo', ({ value: { userId, memberOrder } }) => setVip(userId, memberOrder));
    // Perhaps only the hall reports the own level. It does so at each login, which must not replace a lent cannon.
    let ownLevel = AccountInfo.menberOrder;
    this.bind(AccountInfo, 'menberOrder', ({ value: level }) => {
      if (level !== ownLevel) setVip(AccountInfo.userId, level);
      ownLevel = level;
    });
    GoodsInfoDataCache.bindRegisterGoodsList(LENT_CANNONS);
    for (const id of LENT_CANNONS) this.bind(GoodsInfoDataCache, `${id}`, () => room.my?.cannon.refreshFortGoods());
  }

  /** Returns the seat of a chair. If it is unknown, requests its user from the server, but not for each message. */
  withSeat(chair: number): player | undefined {
    const seat = this.room.players[chair];
    if (!seat && clock.now >= (this.nextRequests[chair] ?? 0)) {
      this.nextRequests[chair] = clock.now + REQUEST_PERIOD;
      RoomInfo.sendUserInfoByChairIDListRequest(DataManager.getMyTableID(), chair);
    }
    return seat;
  }

  /** Sends the own place to a player who has his seat again: he may have missed how the others moved. */
  private greet(userID: number) {
    const { players, my } = this.room;
    const seat = players.find((one) => one?.userInfo.userID === userID);
    if (!seat || seat === my || clock.now < this.nextGreeting) return;
    this.nextGreeting = clock.now + GREETING_DELAY;
    this.scheduleOnce(() => this.sendPlace(), GREETING_DELAY);
  }

  /** Adds and removes seats to match the users at the table. Seats of users who stay are left as they are. */
  initPlayers() {
    const { room } = this;
    const users = DataManager.tableInfo;
    game.PlayerChairId = users.find(({ userID }) => userID === AccountInfo.userId)?.chairID ?? game.PlayerChairId;
    for (const chair of CHAIRS) {
      // An onlooker's record names the chair of the player whom he watches.
      const user = users.find(({ chairID, userStatus }) => chairID === chair && userStatus !== US_LOOKON);
      const seat = room.players[chair];
      if (seat && user && seat.userInfo.userID === user.userID) {
        const isNew = seat.userInfo !== user;
        seat.userInfo = user;
        // A player may have changed his skin while the connection was lost. A server may leave it out.
        if (user.skinID) seat.wear(user.skinID);
        // After a lost connection, the users have new records. The own seat counts its coins itself.
        if (isNew && seat !== room.my) {
          seat.updateScore(user.gold);
          seat.updateVip(user.memberOrder);
        }
        continue;
      }
      if (seat) this.removePlayer(seat);
      if (user) this.addPlayer(user);
    }
    for (const move of FishInfo.userFortPosInfoList) if (move) this.refreshBackMoveBullet(move.value);
    this.setPlayerPos();
  }

  private removePlayer(seat: player) {
    const { room } = this;
    room.players[seat.seat] = undefined;
    if (room.my === seat) room.my = null;
    FishInfo.userFortPosInfoList[seat.seat] = null;
    seat.node.destroy();
  }

  private addPlayer(user: RoomUserRecord) {
    const { room } = this;
    const own = user.userID === AccountInfo.userId ? ownPlayerPrefab.build() : null;
    const seat = own ?? otherPlayerPrefab.build();
    room.playerLayer.addChild(seat.node, POP_LAYER_ZORDER);
    seat.init(room, user);
    room.players[user.chairID] = seat;
    const place = this.places.get(user.userID);
    if (place) seat.cannon.setPosition(place.x, place.y);
    if (own) {
      room.my = own;
      // The tutorial introduces the plane itself.
      if (!session.isNewPlayer) this.runPlaneEnterAni(seat.cannon);
      // The buttons of the special weapons wait for this event.
      bus.fire('INIT_MY_SEAT');
    }
    // A player who has just sat down doesn't know yet where the own plane is.
    this.sendPlace();
  }

  private setPlayerPos() {
    const { players, my } = this.room;
    my?.node.setPosition(view.width / 2, 0);
    const others = players.filter((seat) => seat && seat !== my);
    for (const [number, seat] of others.entries()) Object.assign(seat!.node, boxPlace(number));
    const { x, y } = boxPlace(others.length - 0.5);
    this.totals.setPosition(x, y - 20);
    this.idle.active = !others.length && !game.isVipRoom;
  }

  /** The own plane's place. While it lands, this is the place at which it will stand. */
  private placeOf({ x, y, landing }: cannon): Point {
    return { x, y: landing?.live ? this.place.y : y };
  }

  /** Sends the own plane's place to the others at the table. */
  sendPlace() {
    const { my } = this.room;
    if (!my) return;
    const { x, y } = this.placeOf(my.cannon);
    // After many small steps, the plane may be a fraction of a pixel off.
    FishInfo.sendMoveBullet(my.seat, Math.round(x), Math.round(y));
  }

  /** Runs when the player has moved the own plane. From then on it stays where he wants it. */
  onSteered() {
    const { cannon } = this.room.my!;
    cannon.isSteered = true;
    cannon.stopAction(this.shift);
    this.sendPlace();
  }

  /** Flies the own plane in from below, a little past its place and back. */
  private runPlaneEnterAni(plane: cannon) {
    plane.y = BELOW;
    this.scheduleOnce(() => {
      if (!plane.isValid) return;
      this.claim(freestPlace(this.room.players.filter((seat) => seat?.cannon !== plane)));
      const { x, y } = this.place;
      plane.setPosition(x, BELOW);
      plane.runAction(sequence(to(0.6, { scale: 2 }), to(0.6, { scale: 1 })));
      // Changes only the height: the player may steer the plane sideways already.
      plane.landing = plane.runAction(
        sequence(
          by(1.2, { y: y + OVERSHOOT - BELOW }, easeInOut(3)),
          by(0.8, { y: -OVERSHOOT }),
          call(() => {
            plane.landing = null;
            this.comeToRest(plane);
          }),
        ),
      );
      this.lookAround(plane, PLACE_DELAY);
    }, 0.5);
  }

  /** Checks the others' places again after each move: on a slow phone or connection they may arrive late. */
  private comeToRest(plane: cannon) {
    this.sendPlace();
    this.lookAround(plane, PLACE_DELAY - SHIFT);
  }

  private lookAround(plane: cannon, seconds: number) {
    const giveWay = call(() => this.giveWay());
    plane.runAction(sequence(wait(seconds), giveWay));
  }

  /** Takes a place and sends it to the others, who then choose another one. */
  private claim(place: Point) {
    this.place = place;
    FishInfo.sendMoveBullet(this.room.my!.seat, place.x, place.y);
  }

  /** If two players take the same place at once, the lower chair keeps it, unless the other one steers already. */
  private giveWay() {
    const { my, players } = this.room;
    if (!my || my.cannon.isSteered || this.shift?.live) return;
    const { x, y } = this.placeOf(my.cannon);
    if (distanceToOthers({ x, y }, players.slice(0, my.seat)) === ENOUGH_DISTANCE) return;
    const others = players.filter((seat) => seat !== my);
    const place = freestPlace(others);
    if (distanceToOthers(place, others) <= distanceToOthers({ x, y }, others)) return;
    this.claim(place);
    const way = by(SHIFT, { x: place.x - x, y: place.y - y }, easeInOut(2));
    const end = call(() => this.comeToRest(my.cannon));
    this.shift = my.cannon.runAction(sequence(way, end));
  }

  private refreshBackMoveBullet({ chairId, x, y }: MoveInfo) {
    const seat = this.room.players[chairId];
    // The model keeps the place for a seat that is still to come. The own plane stays where the player has it.
    if (!seat || !this.room.my || seat === this.room.my) return;
    // Places travel as they are, and other players may have a higher screen.
    const place = { x, y: Math.min(y, highestPlace()) };
    this.places.set(seat.userInfo.userID, place);
    seat.updateFortPos(place.x, place.y);
    FishInfo.userFortPosInfoList[chairId] = null;
  }

  private refreshUserFire(shot: Received<typeof CMD_FISH.USER_FIRE>) {
    const { chairID, bulletMultiple, lockFishID, bulletID, userGoodsInfo } = shot;
    if (!bulletMultiple) return;
    const seat = this.withSeat(chairID);
    // The own shots are on the screen already.
    if (!(seat instanceof otherPlayer)) return;
    FishInfo.gameScenceSetUserFortInfo(chairID, bulletMultiple);
    let angle = shot.angle > 360 ? shot.angle % 360 : shot.angle;
    const target = lockFishID > 0 ? this.getLockFish(lockFishID) : null;
    seat.setLockFish(target);
    seat.setLastLockFish(target);
    if (target) angle = seat.getFishAngle(target);
    const offset = userGoodsInfo.find(({ goodsID }) => goodsID === GOODS_SHOT_OFFSET)?.goodsCount;
    seat.fireToDirection(angle, bulletMultiple, bulletID, offset ?? 0);
    for (const { goodsID, goodsCount } of userGoodsInfo) {
      const left = LEFT[goodsID];
      if (left === 'score') seat.updateScore(goodsCount);
      if (left === 'gift') seat.updateGift(goodsCount);
      if (left && seat.userInfo.isRobot) seat.userInfo[left] = goodsCount;
    }
  }

  /** The target that another seat's shot is locked on. */
  private getLockFish(id: number) {
    const { room } = this;
    if (id === HIGHEST) return cheackBigFishList(room.fishData).find(checkFishValid) ?? null;
    const target = room.getFishByFishid(id);
    return target?.isFishValid() ? target : null;
  }
}

/** The distance from a place to the nearest plane, at most `ENOUGH_DISTANCE`. */
const distanceToOthers = ({ x, y }: Point, seats: (player | undefined)[]) =>
  Math.min(ENOUGH_DISTANCE, ...seats.flatMap((seat) => (seat ? Math.hypot(seat.cannon.x - x, seat.cannon.y - y) : [])));

/** The place farthest from all other planes, or the first of several. */
const freestPlace = (others: (player | undefined)[]) =>
  PLACES.reduce((best, place) => (distanceToOthers(place, others) > distanceToOthers(best, others) ? place : best));
