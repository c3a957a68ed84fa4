import { CMD_GAME } from '~/common/define/CMD_GAME';
import { CHAIRS } from '~/common/define/seats';
import { encodeFromServer } from '~/common/net/commands';
import { gameAnswers, push } from '../core/answers';
import { world } from '../core/players';
import { roomAt } from '../core/rooms';
import { assignRobots } from './companions';
import { leaveTable } from './seating';
import { seatOf, tablesOf, userInfo } from './table';

/** Seconds for which a seat is kept after its player's connection is lost. */
const HOLD_SECONDS = 30;

/** The login to a room, with a session from the web platform. */
export const entryAnswers = gameAnswers(
  {
    [CMD_GAME.HEART_BEAT]: { anyone: () => ({}) },

    [CMD_GAME.LOGIN]: {
      anyone(client, { session }) {
        const player = world.playerOf(session);
        if (!player) return { code: 1, msg: '登录已失效，请重新登录' };
        client.send(CMD_GAME.LOGIN, encodeFromServer(CMD_GAME.LOGIN, { code: 0 }));
        client.admit(player);
        return undefined;
      },
    },
  },
  {
    enter(player) {
      const room = roomAt(player.game!.port)!;
      const seat = seatOf(player);
      // A player can be in one room only. In the same room he gets his seat back.
      if (seat && seat.table.room !== room) leaveTable(seat);
      else seat?.hold?.cancel();

      const tables = tablesOf.get(room)!;
      const chairCount = CHAIRS.length;
      const config = { tableCount: tables.length, chairCount, serverType: 1, serverRule: 0 };
      push(player, CMD_GAME.SERVER_CONFIG, config);
      push(player, CMD_GAME.USER_INFO, userInfo(player));
      push(player, CMD_GAME.USER_INFO_LIST, {
        list: tables.flatMap((table) => table.players).map(userInfo),
        userInfoListIndex: 1,
        userInfoListCount: 1,
      });
      push(player, CMD_GAME.TABLE_STATUS_LIST, {
        list: tables.map((table) => table.status()),
      });
    },

    leave(player) {
      const seat = seatOf(player);
      if (!seat) return;
      seat.hold = seat.after(HOLD_SECONDS, () => leaveTable(seat));
      assignRobots(seat.table);
    },
  },
);
