import { observable } from '~/engine/observable';
import { CMD_GAME } from '../../define/CMD_GAME';
import type { Received } from '../../net/commands';
import { GameConnection, receive } from '../../net/connections';
import { DataManager } from './DataManager';

/** The game server's messages about balances and payments. Balances go into the users' records. */
class UserScoreInfoModel extends observable('UserScoreInfo', () => ({
  userScore: null as Received<typeof CMD_GAME.USER_SCORE_PUSH> | null,
  paymentNotify: null as Received<typeof CMD_GAME.PAY_MENT_NOTIFY> | null,
})) {
  init() {
    receive(GameConnection, {
      [CMD_GAME.USER_SCORE_PUSH]: (score) => {
        DataManager.setUserScore(score);
        this.setUserScore(score);
      },
      [CMD_GAME.PAY_MENT_NOTIFY]: this.setPaymentNotify,
    });
  }
}
export const UserScoreInfo = new UserScoreInfoModel();
