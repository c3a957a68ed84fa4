import { CMD_HALL } from '~/common/define/CMD_HALL';
import { answerAnyone, hallAnswers, push, reply } from '../core/answers';
import { world } from '../core/players';
import { invite } from './invitation';
import { loginRecord } from './profile';

/** Why nobody is let in just now; empty while the hall is open. */
export const closing = { reason: '' };

/** The way into the hall, for those whom the web platform has signed in. */
export default hallAnswers({
  [CMD_HALL.HEART_BEAT]: () => reply('loginServer.heartBeat.s2c.HeartBeat'),

  [CMD_HALL.LOGIN]: answerAnyone('loginServer.login.c2s.Login', (client, { session, parentID }) => {
    if (closing.reason) return reply('loginServer.login.s2c.Login', { code: 3, msg: closing.reason });
    const player = world.playerOf(session);
    if (!player) return reply('loginServer.login.s2c.Login', { code: 1, msg: '登录已失效，请重新登录' });
    if (player.hall !== client) push(player, CMD_HALL.LOGOUT, 'loginServer.login.s2c.Logout', { code: 0 });
    invite(player, parentID);
    client.send(CMD_HALL.LOGIN, reply('loginServer.login.s2c.Login', { code: 0, data: loginRecord(player) }));
    client.admit(player);
    return undefined;
  }),
});
