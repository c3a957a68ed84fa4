import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { FRAME } from '~/common/define/frame';
import { CHAIRS, NO_SEAT } from '~/common/define/seats';
import { gameAnswers, push } from '../core/answers';
import type { Player } from '../core/players';
import { roomAt } from '../core/rooms';
import { adjustCompanions, assignRobots, peopleAt } from './companions';
import { pushEnvelopeShots } from './envelopes';
import { repeatReward } from './fifthPlane';
import { pauseGift } from './gifts';
import { finishAllRuns, pushRuns } from './runs';
import { endCards } from './skills';
import { freeSeat, placeOf, type Seat, seated, seatOf, type Table, tablesOf, takeSeat, userInfo } from './table';

/** Why a player can't sit there: the codes of the answer. */
const ROOM_FULL = 7;
const TABLE_CLOSED = 8;
const CHAIR_TAKEN = 10;
const LOW_VIP = 21;
const LOW_MULTIPLE = 22;

/** Seats a player, or returns why not. If he names no table, he joins the locked one that admits him, or people. */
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
  adjustCompanions(table);
  const status = { userID: player.userId, ...placeOf(player) };
  push(player, CMD_GAME.USER_STATUS, status);
  push(player, CMD_GAME.TABLE_STATUS, table.status());
  return 0;
}

export function leaveTable(seat: Seat) {
  const { table } = seat;
  finishAllRuns(seat);
  pauseGift(seat.player);
  // The next owner would not know that the table is locked.
  if (seat === ownerOf(table)) table.guests = null;
  freeSeat(seat);
  adjustCompanions(table);
  if (peopleAt(table).length) pushOwner(table);
  else table.sky.close();
}

/** The owner is the person who has sat at the table longest. */
const ownerOf = (table: Table) => peopleAt(table)[0]!;

/** Sends who owns the table. Only the owner's client shows the lock. */
function pushOwner(table: Table) {
  const status = { ownerChairID: ownerOf(table).chair, isLock: Number(table.isLocked) };
  push(table.players, CMD_GAME.LOCK_ROOM_STATUS, status);
}

/** Empties all seats when the servers stop. */
export function closeTables() {
  for (const seat of [...tablesOf.values()].flat().flatMap(peopleAt)) leaveTable(seat);
}

/** Sends everything at the table to a client that joins or returns: it starts with an empty sky and no seats. */
function enterRoom(seat: Seat) {
  const { table, player, bullets } = seat;
  // The client numbers its bullets from 1 again.
  bullets.clear();
  endCards(seat);
  for (const send of seat.missed.splice(0)) send();
  const others = [...table.seats.values()].filter((other) => other !== seat);
  for (const other of others) {
    push(player, CMD_GAME.USER_INFO, userInfo(other.player));
  }
  const { minMultiple: bulletMultipleMin, maxMultiple: bulletMultipleMax } = table.room;
  const config = { bulletMultipleMin, bulletMultipleMax, bombRangeWidth: FRAME.width, bombRangeHeight: FRAME.height };
  push(player, CMD_FISH.GAME_CONFIG, config);
  for (const { chair: chairId, x, y } of others) {
    push(player, CMD_FISH.MOVE_BULLET, { chairId, x, y });
  }
  pushRuns(seat);
  pushOwner(table);
  pushEnvelopeShots(player);
  repeatReward(player);
  // If nobody else is at the table, a freeze can end.
  if (peopleAt(table).length === 1) table.sky.thaw();
  table.sky.open();
}

/** Tables and seats. */
export const seatingAnswers = gameAnswers({
  [CMD_GAME.USER_SITDOWN]: (player, { tableID, chairID }) => {
    // A client may ask again before it knows that it has a seat.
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
    adjustCompanions(table);
    pushOwner(table);
  }),

  [CMD_GAME.ROBOT_CONTROL_INFO_LIST]: seated(({ table }) => assignRobots(table)),
});
