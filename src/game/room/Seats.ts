import { FishInfo, type MoveInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import type { RoomUserRecord } from '~/common/datamodel/game/roomUsers';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import type { CMD_FISH } from '~/common/define/CMD_FISH';
import { GOODS_SHOT_OFFSET, GOODS_TYPE_COIN, GOODS_TYPE_GIFT, LENT_CANNONS } from '~/common/define/goods';
import { CHAIRS } from '~/common/define/seats';
import type { Received } from '~/common/net/commands';
import { column } from '~/common/widget/kit';
import { game, POP_LAYER_ZORDER, session } from '~/config/state';
import { by, call, easeInOut, type Point, sequence, to, wait } from '~/engine/actions';
import type { Node, Running } from '~/engine/node';
import { BindTool } from '~/engine/observable';
import { view } from '~/engine/view';
import type { cannon } from '../fire/cannon';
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

/** Where the own plane lands: in the first of these places that has elbow room. No button stands there. */
const PLACES: Point[] = [
  { x: 540, y: 450 },
  { x: 320, y: 450 },
  { x: 760, y: 450 },
  { x: 430, y: 240 },
];
const ELBOW_ROOM = 180;

/** Seconds after which another one's choice is known. */
const HEARSAY = 0.6;
/** Seconds from one place to the next. */
const SHIFT = 0.4;

/** Where the own plane comes from, and how far it shoots past its place. */
const BELOW = -200;
const OVERSHOOT = 150;

/** The other seats' boxes, one below another. */
const BOX = { x: view.width - 145, y: view.height - 100, apart: 118 };

/** In a shot's goods: what its seat has left. */
const LEFT: Record<number, 'score' | 'gift'> = { [GOODS_TYPE_COIN]: 'score', [GOODS_TYPE_GIFT]: 'gift' };
/** Locked on whichever target ranks highest. */
const HIGHEST = 65535;

/** The seats at the table and their planes, as the server tells of them; the own plane's place is told to the others. */
export class Seats extends RoomFeature {
  /** What others have won so far in a game of theirs, below their boxes: see `winPill`. */
  readonly totals = column({ gap: 8, anchorY: 1 });
  private idle!: Node;
  /** Where the own plane will stand once it has landed. */
  private place = PLACES[0]!;
  /** It moves on to another place. */
  private shift: Running | null = null;

  override onLoad() {
    const { room } = this;
    this.idle = room.playerLayer.addChild(playerIdle({ x: BOX.x, y: BOX.y }));
    room.playerLayer.addChild(this.totals, POP_LAYER_ZORDER);
    this.bind(DataManager, 'tabelInfoChange', () => {
      // Until the room is configured, nobody knows what a shot may cost; then the room itself has all sit down.
      if (FishInfo.gameConfig && DataManager.tableInfo.length) this.initPlayers();
    });
    this.bind(FishInfo, 'userFireInfo', ({ value }) => value && this.refreshUserFire(value));
    this.bind(FishInfo, 'BackMoveBullet', ({ value }) => value && this.refreshBackMoveBullet(value));
    this.bind(FishInfo, 'userFortInfo', ({ value }) => {
      if (value) this.withSeat(value.chairID)?.cannon.setFortInfo(value.fortOption);
    });
    this.bind(FishInfo, 'exchangeFishScore', ({ value }) => {
      const seat = value && room.players[value.chairID];
      if (!seat) return;
      seat.updateScore(value.fishScore);
      if (seat.userInfo.isRobot) seat.userInfo.score = value.fishScore;
    });
    this.bind(GameGoodsInfo, 'pushUserInfo', ({ value: { userId, memberOrder } }) => {
      const seat = room.players.find((one) => one?.userInfo.userID === userId);
      seat?.updateVip(memberOrder);
      seat?.cannon.setPaoOption(memberOrder + 1);
    });
    GoodsInfoDataCache.bindRegisterGoodsList(LENT_CANNONS);
    for (const id of LENT_CANNONS) this.bind(GoodsInfoDataCache, `${id}`, () => room.my?.cannon.refreshFortGoods());
  }

  /** The seat of a chair. The server is asked for a user of whom nothing is known yet. */
  withSeat(chair: number): player | undefined {
    const seat = this.room.players[chair];
    if (!seat) RoomInfo.sendUserInfoByChairIDListRequest(DataManager.getMyTableID(), chair);
    return seat;
  }

  /** Has the seats follow the users at the table; who stays keeps his seat as it is. */
  initPlayers() {
    const { room } = this;
    const users = DataManager.tableInfo;
    game.PlayerChairId = users.find(({ userID }) => userID === AccountInfo.userId)?.chairID ?? game.PlayerChairId;
    for (const chair of CHAIRS) {
      const user = users.find(({ chairID }) => chairID === chair);
      const seat = room.players[chair];
      if (seat && seat.userInfo.userID === user?.userID) continue;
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
    if (own) {
      room.my = own;
      // The tutorial has its own way to introduce it.
      if (!session.isNewPlayer) this.runPlaneEnterAni(seat.cannon);
      // The special weapons' buttons wait for it.
      BindTool.dispatchEvent('INIT_MY_SEAT');
    }
    // Whoever has just sat down learns where the own plane is.
    this.tellPlace();
  }

  private setPlayerPos() {
    const { players, my } = this.room;
    my?.node.setPosition(view.width / 2, 0);
    const others = players.filter((seat) => seat && seat !== my);
    for (const [place, seat] of others.entries()) seat!.node.setPosition(BOX.x, BOX.y - place * BOX.apart);
    this.totals.setPosition(BOX.x, BOX.y - others.length * BOX.apart + BOX.apart / 2 - 20);
    this.idle.active = !others.length && !game.isVipRoom;
  }

  /** Where the own plane is; while it lands, at the height at which it will stand. */
  private placeOf({ x, y, landing }: cannon): Point {
    return { x, y: landing?.live ? this.place.y : y };
  }

  /** Tells the others at the table where the own plane is. */
  tellPlace() {
    const { my } = this.room;
    if (!my) return;
    const { x, y } = this.placeOf(my.cannon);
    // What has moved in many small steps may end a hair short of it.
    FishInfo.sendMoveBullet(my.seat, Math.round(x), Math.round(y));
  }

  /** The own plane comes from below, overshoots and settles. Whoever sits down meanwhile knows where. */
  private runPlaneEnterAni(plane: cannon) {
    plane.y = BELOW;
    this.scheduleOnce(() => {
      if (!plane.isValid) return;
      this.claim(roomiest(this.room.players.filter((seat) => seat?.cannon !== plane)));
      const { x, y } = this.place;
      plane.setPosition(x, BELOW);
      plane.runAction(sequence(to(0.6, { scale: 2 }), to(0.6, { scale: 1 })));
      // By steps of its own: a finger may steer it sideways already.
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
      this.lookAround(plane, HEARSAY);
    }, 0.5);
  }

  /** At the end of each move: with slow phones and lines the others' choices may come late. */
  private comeToRest(plane: cannon) {
    this.tellPlace();
    this.lookAround(plane, HEARSAY - SHIFT);
  }

  private lookAround(plane: cannon, seconds: number) {
    const giveWay = call(() => this.giveWay());
    plane.runAction(sequence(wait(seconds), giveWay));
  }

  /** Others learn where the own plane will stand, and choose another place. */
  private claim(place: Point) {
    this.place = place;
    FishInfo.sendMoveBullet(this.room.my!.seat, place.x, place.y);
  }

  /** Who chose the same place at the same moment keeps it, if his chair comes first. */
  private giveWay() {
    const { my, players } = this.room;
    if (!my || this.shift?.live) return;
    const { x, y } = this.placeOf(my.cannon);
    if (elbowRoom({ x, y }, players.slice(0, my.seat)) === ELBOW_ROOM) return;
    const others = players.filter((seat) => seat !== my);
    const place = roomiest(others);
    if (elbowRoom(place, others) <= elbowRoom({ x, y }, others)) return;
    this.claim(place);
    const way = by(SHIFT, { x: place.x - x, y: place.y - y }, easeInOut(2));
    const end = call(() => this.comeToRest(my.cannon));
    this.shift = my.cannon.runAction(sequence(way, end));
  }

  private refreshBackMoveBullet({ chairId, x, y }: MoveInfo) {
    const seat = this.room.players[chairId];
    // Of a seat that is yet to come the model keeps the place; the own plane is where the player has it.
    if (!seat || !this.room.my || seat === this.room.my) return;
    seat.updateFortPos(x, y);
    FishInfo.userFortPosInfoList[chairId] = null;
  }

  private refreshUserFire(shot: Received<typeof CMD_FISH.USER_FIRE>) {
    const { chairID, bulletMultiple, lockFishID, bulletID, userGoodsInfo } = shot;
    if (!bulletMultiple) return;
    const seat = this.withSeat(chairID);
    // The own shots are here already.
    if (!(seat instanceof otherPlayer)) return;
    FishInfo.gameScenceSetUserFortInfo(chairID, bulletMultiple);
    let angle = shot.angle > 360 ? shot.angle % 360 : shot.angle;
    if (lockFishID > 0) {
      const target = this.getLockFish(lockFishID);
      seat.setLockFish(target);
      seat.setLastLockFish(target);
      if (target) angle = seat.getFishAngle(target);
    }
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

/** How far the nearest plane would be, where that matters. */
const elbowRoom = ({ x, y }: Point, seats: (player | undefined)[]) =>
  Math.min(ELBOW_ROOM, ...seats.flatMap((seat) => (seat ? Math.hypot(seat.cannon.x - x, seat.cannon.y - y) : [])));

/** Of equal ones the first. */
const roomiest = (others: (player | undefined)[]) =>
  PLACES.reduce((best, place) => (elbowRoom(place, others) > elbowRoom(best, others) ? place : best));
