import { CMD_HALL } from '~/common/define/CMD_HALL';
import { answerAnyone, hallAnswers, push, reply } from '../core/answers';
import { world } from '../core/players';

/** The way into the hall, for those whom the web platform has signed in. */
export const loginAnswers = hallAnswers({
  [CMD_HALL.HEART_BEAT]: () => reply('loginServer.heartBeat.s2c.HeartBeat'),

  [CMD_HALL.LOGIN]: answerAnyone('loginServer.login.c2s.Login', (client, { session }) => {
    const player = world.playerOf(session);
    if (!player) return reply('loginServer.login.s2c.Login', { code: 1, msg: '登录已失效，请重新登录' });
    if (player.hall !== client) push(player, CMD_HALL.LOGOUT, 'loginServer.login.s2c.Logout', { code: 0 });
    const { userId, nickName, faceID, gender, memberOrder } = player;
    client.send(
      CMD_HALL.LOGIN,
      reply('loginServer.login.s2c.Login', {
        code: 0,
        data: {
          userID: userId,
          gameID: userId,
          nickName,
          faceID,
          gender,
          memberOrder,
          isRegister: false,
          isChangeNickName: false,
          noviceStep: 8,
          multiple: 1000,
        },
      }),
    );
    client.admit(player);
    return undefined;
  }),
});
