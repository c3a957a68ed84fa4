import { CMD_GAME } from '~/common/define/CMD_GAME';
import { GameConnection, on, receive } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { observable } from '~/engine/observable';
import { DataManager } from './DataManager';

/** The room's pushes of riches: scores go into the users' records, a credited payment is only kept. */
class UserScoreInfoModel extends observable('UserScoreInfo', () => ({
  userScore: null as Read<'gameServer.misc.s2c.UserScore'> | null,
  paymentNotify: null as Read<'gameServer.misc.s2c.PaymentNotify'> | null,
})) {
  init() {
    receive(GameConnection, {
      [CMD_GAME.USER_SCORE_PUSH]: on('gameServer.misc.s2c.UserScore', (score) => {
        DataManager.setUserScore(score);
        this.setUserScore(score);
      }),
      [CMD_GAME.PAY_MENT_NOTIFY]: on('gameServer.misc.s2c.PaymentNotify', this.setPaymentNotify),
    });
  }
}
export const UserScoreInfo = new UserScoreInfoModel();
