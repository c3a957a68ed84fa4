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

/** A special catch that has not been used yet: a bomb, a weapon or a game. */
export interface Prize {
  /** The id of the target. */
  id: number;
  type: number;
  stake: number;
  /** What a crate contains. */
  supply?: number;
}

/** A player's seat at a table. Its timers end when he leaves. */
export class Seat extends Timers {
  /** The position of his plane; below the screen until his client sends it. */
  x = 540;
  y = -200;
  /** When he last fired or moved. Nobody does while his page is hidden. */
  playedAt = clock.now;
  /** The other player whose client may act for this seat; only robots have one. */
  driver: Player | null = null;
  /** The stake of each flying bullet, by the bullet's id. */
  readonly bullets = new Map<number, number>();
  /** The special catches that he has not used yet, by the target's id. */
  readonly prizes = new Map<number, Prize>();
  /** Runs while his connection is lost; then he loses the seat. */
  hold: Timer | null = null;
  /** Messages about what ended while he was away, sent when he is back. */
  readonly missed: (() => void)[] = [];

  constructor(
    readonly table: Table,
    readonly chair: number,
    readonly player: Player,
  ) {
    super();
  }

  /** Whether his connection is lost while the seat is kept for him. */
  get isAway() {
    return this.hold !== null && !this.player.game;
  }

  /** The seat on this chair, if this player may act for it. */
  actsFor(chair: number): Seat | undefined {
    const seat = this.table.seats.get(chair);
    return seat === this || seat?.driver === this.player ? seat : undefined;
  }
}

export class Table {
  readonly seats = new Map<number, Seat>();
  readonly sky = new Sky(() => this.players);
  /** While the table is locked: the players who were here then. Only they may sit down. */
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

  /** Everybody at the table except the player of this seat. */
  others(seat: Seat) {
    return this.players.filter((player) => player !== seat.player);
  }
}

export const tablesOf = new Map(
  rooms.map((room) => [room, Array.from({ length: TABLES }, (_, index) => new Table(room, index + 1))]),
);

const seats = new Map<Player, Seat>();
export const seatOf = (player: Player) => seats.get(player);

/** Players in a room without a seat. They need to know who sits where: one may get the chair that became free. */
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
  // Also sent to the player who leaves: he is an onlooker now.
  const status = { userID: player.userId, ...placeOf(player) };
  const others = [...table.players, ...onlookers(table.room)];
  push(others, CMD_GAME.USER_STATUS, status);
}

/** A player's place, in the fields that all messages use. */
export function placeOf(player: Player) {
  const seat = seats.get(player);
  if (!seat) return { tableID: NO_SEAT, chairID: NO_SEAT, userStatus: US_FREE };
  return { tableID: seat.table.id, chairID: seat.chair, userStatus: US_PLAYING };
}

/** A player's data, as sent to the others. */
export function userInfo(player: Player): Sent<FromServer[typeof CMD_GAME.USER_INFO]> {
  const { userId, gameId, faceID, nickName, gender, memberOrder, gunLevel } = player;
  return {
    gameID: gameId,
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

/** Handles requests of players who have a seat, and ignores others. Results are pushed, not returned. */
export const seated =
  <R>(handle: (seat: Seat, request: R) => void) =>
  (player: Player, request: R) => {
    const seat = seats.get(player);
    if (seat) handle(seat, request);
    return undefined;
  };
