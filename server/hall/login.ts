import { CMD_HALL } from '~/common/define/CMD_HALL';
import { encodeFromServer } from '~/common/net/commands';
import { hallAnswers, push } from '../core/answers';
import { world } from '../core/players';
import { invite } from './invitation';
import { loginRecord } from './profile';

/** Why nobody can log in; empty while the hall is open. */
export const closing = { reason: '' };

/** The login to the hall, with a session from the web platform. */
export default hallAnswers({
  [CMD_HALL.HEART_BEAT]: { anyone: () => ({}) },

  [CMD_HALL.LOGIN]: {
    anyone(client, { session, parentID }) {
      if (closing.reason) return { code: 3, msg: closing.reason };
      const player = world.playerOf(session);
      if (!player) return { code: 1, msg: '登录已失效，请重新登录' };
      if (player.hall !== client) push(player, CMD_HALL.LOGOUT);
      invite(player, parentID);
      client.send(CMD_HALL.LOGIN, encodeFromServer(CMD_HALL.LOGIN, { code: 0, data: loginRecord(player) }));
      client.admit(player);
      return undefined;
    },
  },
});
