/*
 * Keeps the state of the daily sign-in and the answer to the last attempt. A successful attempt
 * fills its gaps from the known state, is published as `sign`, and then moves `intoSignInfo` on.
 */
import { CMD_HALL } from '../../define/CMD_HALL';
import type { Received } from '../../net/commands';
import { HallConnection, receive, toHall } from '../../net/connections';
import { hallModel } from '../model';

/** The daily sign-in. */
class SignInfoModel extends hallModel('SignInfo', { intoSignInfo: CMD_HALL.SIGNIN_LIST_INFO }, () => ({
  intoSignInfo: { loginNum: 0, recvState: 0, addSign: 0, nextaddSign: 0, list: [] },
  sign: null as Received<typeof CMD_HALL.SIGN> | null,
})) {
  override init() {
    super.init();
    receive(HallConnection, {
      [CMD_HALL.SIGN]: (answer) => {
        const known = this.intoSignInfo;
        if (answer.code === 0) {
          // The answer may list only the reward.
          answer.recvState ||= 1;
          // An answer without the count, or with 0, takes the next day: 3 known days become 4.
          answer.loginNum ||= known.loginNum + 1;
          answer.addSign ||= known.addSign;
        }
        // Set first: the popup shows the reward before it updates the days.
        this.setSign(answer);
        const { code, loginNum, recvState } = answer;
        // Changes the known object in place, so that `list` and the other values survive.
        if (code === 0) this.setIntoSignInfo(Object.assign(known, { loginNum, recvState }));
      },
    });
  }

  sendIntoSignRequest = toHall(CMD_HALL.SIGNIN_LIST_INFO);
  sendSignRequest = toHall(CMD_HALL.SIGN);
}
export const SignInfo = new SignInfoModel();
