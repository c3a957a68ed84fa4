import { CMD_GAME } from '~/common/define/CMD_GAME';
import { answerAnyone, gameAnswers, reply } from '../core/answers';
import { world } from '../core/players';

/** The way into a room, for those whom the web platform has signed in. */
export const loginAnswers = gameAnswers({
  [CMD_GAME.HEART_BEAT]: () => reply('gameServer.heartBeat.s2c.HeartBeat'),

  [CMD_GAME.LOGIN]: answerAnyone('gameServer.login.c2s.Login', (client, { session }) => {
    const player = world.playerOf(session);
    if (!player) return reply('gameServer.login.s2c.Login', { code: 1, msg: '登录已失效，请重新登录' });
    client.send(CMD_GAME.LOGIN, reply('gameServer.login.s2c.Login', { code: 0 }));
    client.admit(player);
    return undefined;
  }),
});
