/*
 * Takes the pushed balances of the game server, passes them to `DataManager` and then keeps the
 * last push in `userScore`.
 */
import { CMD_GAME } from '../../define/CMD_GAME';
import type { Received } from '../../net/commands';
import { GameConnection, receive } from '../../net/connections';
import { gameModel } from '../model';
import { DataManager } from './DataManager';

/** The game server's messages about balances and payments. Balances go into the users' records. */
class UserScoreInfoModel extends gameModel('UserScoreInfo', { paymentNotify: CMD_GAME.PAY_MENT_NOTIFY }, () => ({
  userScore: null as Received<typeof CMD_GAME.USER_SCORE_PUSH> | null,
})) {
  override init() {
    super.init();
    receive(GameConnection, {
      [CMD_GAME.USER_SCORE_PUSH]: (score) => {
        // The records come first, so that code reacting to the new `userScore` doesn't read the
        // old balances from them.
        DataManager.setUserScore(score);
        this.setUserScore(score);
      },
    });
  }
}
export const UserScoreInfo = new UserScoreInfoModel();
