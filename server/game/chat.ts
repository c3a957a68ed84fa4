/*
 * Passes what a seated player says or shows on to his table, under the command it came with and
 * with his ID and nickname added.
 */
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { gameAnswers, push } from '../core/answers';
import { type Seat, seated } from './table';

/**
 * Spread after the client's own fields, so a sendUserID or sendNickname in the message is
 * overwritten.
 */
const sender = ({ player }: Seat) => ({ sendUserID: player.userId, sendNickname: player.nickName });

/** Chat messages go to everybody at the table, the sender included. */
export const chatAnswers = gameAnswers({
  [CMD_GAME.USER_CHAT]: seated((seat, text) =>
    push(seat.table.players, CMD_GAME.USER_CHAT, { ...text, ...sender(seat) }),
  ),
  [CMD_GAME.USER_EXPRESSION]: seated((seat, face) =>
    push(seat.table.players, CMD_GAME.USER_EXPRESSION, {
      ...face,
      ...sender(seat),
    }),
  ),
  [CMD_GAME.USER_MULTIMEDIA]: seated((seat, media) =>
    push(seat.table.players, CMD_GAME.USER_MULTIMEDIA, {
      ...media,
      ...sender(seat),
    }),
  ),
});
