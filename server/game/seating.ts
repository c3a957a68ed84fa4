import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { CHAIRS, NO_SEAT } from '~/common/define/seats';
import { gameAnswers, push } from '../core/answers';
import type { Player } from '../core/players';
import { roomAt } from '../core/rooms';
import { handOutRobots, keepCompany, peopleAt } from './companions';
import { tellEnvelope } from './envelopes';
import { remindOfReward } from './fifthPlane';
import { pauseGift } from './gifts';
import { finishAll, tellRuns } from './runs';
import { freeSeat, placeOf, type Seat, seated, seatOf, type Table, tablesOf, takeSeat, userInfo } from './table';

/** Why nobody may sit there. */
const ROOM_FULL = 7;
const TABLE_CLOSED = 8;
const CHAIR_TAKEN = 10;
const LOW_VIP = 21;
const LOW_MULTIPLE = 22;

/** Seats a player, or says why not. Without a wish of his own he comes back to a locked table, or to other people. */
function sitDown(player: Player, tableID: number, chairID: number): number {
  const room = roomAt(player.game!.port)!;
  if (player.memberOrder < room.minVip) return LOW_VIP;
  if (!room.minVip && player.gunLevel < room.minMultiple) return LOW_MULTIPLE;
  const tables = tablesOf.get(room)!;
  const open = tables.filter((table) => table.admits(player) && table.freeChair);
  const table =
    tableID === NO_SEAT
      ? (open.find((one) => one.isLocked) ?? open.find((one) => peopleAt(one).length) ?? open[0])
      : tables.find(({ id }) => id === tableID);
  if (!table) return ROOM_FULL;
  if (!table.admits(player)) return TABLE_CLOSED;
  const chair = chairID === NO_SEAT ? table.freeChair : chairID;
  if (!chair || !CHAIRS.includes(chair) || table.seats.has(chair)) return CHAIR_TAKEN;
  takeSeat(table, chair, player);
  keepCompany(table);
  const status = { userID: player.userId, ...placeOf(player) };
  push(player, CMD_GAME.USER_STATUS, status);
  push(player, CMD_GAME.TABLE_STATUS, table.status());
  return 0;
}

export function leaveTable(seat: Seat) {
  const { table } = seat;
  finishAll(seat);
  pauseGift(seat.player);
  // Nobody inherits a lock that he knows nothing of.
  if (seat === ownerOf(table)) table.guests = null;
  freeSeat(seat);
  keepCompany(table);
  if (peopleAt(table).length) tellOwner(table);
  else table.sky.close();
}

/** The table belongs to whoever has sat there longest. */
const ownerOf = (table: Table) => peopleAt(table)[0]!;

/** Only the owner's client offers him the lock. */
function tellOwner(table: Table) {
  const status = { ownerChairID: ownerOf(table).chair, isLock: Number(table.isLocked) };
  push(table.players, CMD_GAME.LOCK_ROOM_STATUS, status);
}

/** When the servers end, nobody's seat waits for him. */
export function closeTables() {
  for (const seat of [...tablesOf.values()].flat().flatMap(peopleAt)) leaveTable(seat);
}

/** Brings a client into the room, or back into it: it empties its sky and builds its seats anew. */
function enterRoom(seat: Seat) {
  const { table, player, bullets } = seat;
  // The client counts its bullets from 1 again.
  bullets.clear();
  for (const tell of seat.missed.splice(0)) tell();
  const others = [...table.seats.values()].filter((other) => other !== seat);
  for (const other of others) {
    push(player, CMD_GAME.USER_INFO, userInfo(other.player));
  }
  const { minMultiple: bulletMultipleMin, maxMultiple: bulletMultipleMax } = table.room;
  const config = { bulletMultipleMin, bulletMultipleMax, bombRangeWidth: 1080, bombRangeHeight: 1920 };
  push(player, CMD_FISH.GAME_CONFIG, config);
  for (const { chair: chairId, x, y } of others) {
    push(player, CMD_FISH.MOVE_BULLET, { chairId, x, y });
  }
  tellRuns(seat);
  tellOwner(table);
  tellEnvelope(player);
  remindOfReward(player);
  // Nobody is left who would be frozen.
  if (peopleAt(table).length === 1) table.sky.thaw();
  table.sky.open();
}

/** Tables and seats. */
export const seatingAnswers = gameAnswers({
  [CMD_GAME.USER_SITDOWN]: (player, { tableID, chairID }) => {
    // A client may ask again before it has heard that it sits.
    const code = seatOf(player) ? 0 : sitDown(player, tableID, chairID);
    return code ? { code } : undefined;
  },

  [CMD_GAME.GAME_OPTION]: seated(enterRoom),

  [CMD_GAME.USER_STAND_UP]: seated(leaveTable),

  [CMD_GAME.USER_INFO_TO_CHAIR_ID]: seated(({ player, table }, { chairID }) => {
    const wanted = table.seats.get(chairID);
    if (wanted) push(player, CMD_GAME.USER_INFO, userInfo(wanted.player));
  }),

  [CMD_GAME.LOCK_ROOM]: seated((seat, { isLock }) => {
    const { table, player } = seat;
    const isOwner = ownerOf(table) === seat;
    push(player, CMD_GAME.LOCK_ROOM, { code: isOwner ? 0 : 2 });
    if (!isOwner) return;
    table.guests = isLock === 1 ? new Set(table.players) : null;
    keepCompany(table);
    tellOwner(table);
  }),

  [CMD_GAME.ROBOT_CONTROL_INFO_LIST]: seated(({ table }) => handOutRobots(table)),
});
