import { CMD_GAME } from '~/common/define/CMD_GAME';
import { gameAnswers, push } from '../core/answers';
import { type Seat, seated } from './table';

const sender = ({ player }: Seat) => ({ sendUserID: player.userId, sendNickname: player.nickName });

/** What somebody says reaches everybody at the table, himself included. */
export const chatAnswers = gameAnswers({
  [CMD_GAME.USER_CHAT]: seated('gameServer.chat.c2s.UserChat', (seat, text) =>
    push(seat.table.players, CMD_GAME.USER_CHAT, 'gameServer.chat.s2c.UserChat', { ...text, ...sender(seat) }),
  ),
  [CMD_GAME.USER_EXPRESSION]: seated('gameServer.chat.c2s.UserExpression', (seat, face) =>
    push(seat.table.players, CMD_GAME.USER_EXPRESSION, 'gameServer.chat.s2c.UserExpression', {
      ...face,
      ...sender(seat),
    }),
  ),
  [CMD_GAME.USER_MULTIMEDIA]: seated('gameServer.chat.c2s.UserMultimedia', (seat, media) =>
    push(seat.table.players, CMD_GAME.USER_MULTIMEDIA, 'gameServer.chat.s2c.UserMultimedia', {
      ...media,
      ...sender(seat),
    }),
  ),
});
