import { CMD_GAME } from '~/common/define/CMD_GAME';
import { CHAIRS, NO_SEAT, US_FREE, US_PLAYING } from '~/common/define/seats';
import type { FromServer } from '~/common/net/commands';
import type { Sent } from '~/common/net/ProtoBuilder';
import type { Timer } from '~/engine/clock';
import { push } from '../core/answers';
import { clock } from '../core/clock';
import { COINS, GEMS, type Player, VOUCHERS, world } from '../core/players';
import { type Room, roomAt, rooms } from '../core/rooms';
import { wornSkin } from '../core/skins';
import { Sky } from './sky';
import { Timers } from './timers';

const TABLES = 60;

/** A special catch: a bomb to set off, a weapon or a game to play, worth so much for each coin of the stake. */
export interface Prize {
  /** The target's. */
  id: number;
  type: number;
  stake: number;
  /** Of a crate: which weapon it holds. */
  supply?: number;
}

/** A player at a table, with all that goes when he does. */
export class Seat extends Timers {
  /** Where his plane is: below the screen until he tells. */
  x = 540;
  y = -200;
  /** When he last fired or steered: nobody does while his page is hidden. */
  playedAt = clock.now;
  /** Whose client may act for this seat besides his own; only robots have one. */
  driver: Player | null = null;
  /** The stakes of the bullets that fly, by id. */
  readonly bullets = new Map<number, number>();
  /** What his special catches entitle him to, by the target's id. */
  readonly prizes = new Map<number, Prize>();
  /** Runs while his connection is lost. */
  hold: Timer | null = null;
  /** What has ended meanwhile: he is told when he is back. */
  readonly missed: (() => void)[] = [];

  constructor(
    readonly table: Table,
    readonly chair: number,
    readonly player: Player,
  ) {
    super();
  }

  /** His connection is lost, and his seat waits for him. */
  get isAway() {
    return this.hold !== null && !this.player.game;
  }

  /** The seat of this chair, if this player may act for it. */
  actsFor(chair: number): Seat | undefined {
    const seat = this.table.seats.get(chair);
    return seat === this || seat?.driver === this.player ? seat : undefined;
  }
}

export class Table {
  readonly seats = new Map<number, Seat>();
  readonly sky = new Sky(() => this.players);
  /** While it is locked: who sat here then, and finds his chair again. */
  guests: Set<Player> | null = null;

  constructor(
    readonly room: Room,
    readonly id: number,
  ) {}

  get isLocked() {
    return this.guests !== null;
  }

  /** Whether a player may sit down here. */
  admits(player: Player) {
    return this.guests?.has(player) ?? true;
  }

  get players() {
    return [...this.seats.values()].map(({ player }) => player);
  }

  get freeChair() {
    return CHAIRS.find((chair) => !this.seats.has(chair));
  }

  status(): Sent<FromServer[typeof CMD_GAME.TABLE_STATUS]> {
    const { id: tableID, isLocked, seats, room } = this;
    return {
      tableID,
      isLocked,
      isStarted: seats.size > 0,
      sitCount: seats.size,
      needVipLv: room.minVip,
      multipleLv: room.minMultiple,
      tablePassword: '',
      tableType: 0,
    };
  }

  /** Everybody at the table but one. */
  others(seat: Seat) {
    return this.players.filter((player) => player !== seat.player);
  }
}

export const tablesOf = new Map(
  rooms.map((room) => [room, Array.from({ length: TABLES }, (_, index) => new Table(room, index + 1))]),
);

const seats = new Map<Player, Seat>();
export const seatOf = (player: Player) => seats.get(player);

/** Whoever is in a room without a seat sees who sits where: the chair that he gets may be his who has just left. */
const onlookers = (room: Room) =>
  [...world.players.values()].filter(
    (player) => player.game && !seats.has(player) && roomAt(player.game.port) === room,
  );

export function takeSeat(table: Table, chair: number, player: Player): Seat {
  const seat = new Seat(table, chair, player);
  seats.set(player, seat);
  table.seats.set(chair, seat);
  const others = [...table.others(seat), ...onlookers(table.room)];
  push(others, CMD_GAME.USER_INFO, userInfo(player));
  return seat;
}

export function freeSeat(seat: Seat) {
  const { table, chair, player } = seat;
  seat.end();
  seats.delete(player);
  table.seats.delete(chair);
  // He is told as well: he is an onlooker by now.
  const status = { userID: player.userId, ...placeOf(player) };
  const others = [...table.players, ...onlookers(table.room)];
  push(others, CMD_GAME.USER_STATUS, status);
}

/** Where a player sits, as all messages tell it. */
export function placeOf(player: Player) {
  const seat = seats.get(player);
  if (!seat) return { tableID: NO_SEAT, chairID: NO_SEAT, userStatus: US_FREE };
  return { tableID: seat.table.id, chairID: seat.chair, userStatus: US_PLAYING };
}

/** A player as the others see him. */
export function userInfo(player: Player): Sent<FromServer[typeof CMD_GAME.USER_INFO]> {
  const { userId, faceID, nickName, gender, memberOrder, gunLevel } = player;
  return {
    gameID: userId,
    userID: userId,
    platformID: 0,
    faceID,
    nickName,
    gender,
    memberOrder,
    masterOrder: 0,
    ...placeOf(player),
    gold: player.count(COINS),
    gift: player.count(GEMS),
    present: player.count(VOUCHERS),
    gunLevel,
    skinID: wornSkin(player),
  };
}

/** Does what a player at a table asks for, by his seat; what comes of it is pushed. Others are not heard. */
export const seated =
  <R>(handle: (seat: Seat, request: R) => void) =>
  (player: Player, request: R) => {
    const seat = seats.get(player);
    if (seat) handle(seat, request);
    return undefined;
  };
