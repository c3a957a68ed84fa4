import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection, on, receive, toHall } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { observable } from '~/engine/observable';

/** The daily sign-in. */
class SignInfoModel extends observable('SignInfo', () => ({
  intoSignInfo: {
    loginNum: 0,
    recvState: 0,
    addSign: 0,
    nextaddSign: 0,
    list: [],
  } as Read<'loginServer.sign.s2c.BackIntoSign'>,
  sign: null as Read<'loginServer.sign.s2c.BackDoSign'> | null,
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.SIGNIN_LIST_INFO]: on('loginServer.sign.s2c.BackIntoSign', this.setIntoSignInfo),
      [CMD_HALL.SIGN]: on('loginServer.sign.s2c.BackDoSign', (answer) => {
        // The reward first: the popup shows it before its days are drawn anew.
        this.setSign(answer);
        const { code, loginNum, recvState } = answer;
        if (code === 0) this.setIntoSignInfo(Object.assign(this.intoSignInfo, { loginNum, recvState }));
      }),
    });
  }

  sendIntoSignRequest = toHall(CMD_HALL.SIGNIN_LIST_INFO, 'loginServer.sign.c2s.SigninListInfo');
  sendSignRequest = toHall(CMD_HALL.SIGN, 'loginServer.sign.c2s.Sign');
}
export const SignInfo = new SignInfoModel();
