/*
 * Sends requests about matches to the hall and keeps the answers in observable fields. `init`
 * registers the handlers, so it has to run before the first answer arrives. Signing up and the
 * server query use one command for both directions, and each answer replaces the field it belongs
 * to.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection, on, receive } from '~/common/net/connections';
import { observable } from '~/engine/observable';
import { showTips } from '../../ui/screens';

/** Signing up for matches. */
class MatchInfoModel extends observable('MatchInfo', () => ({
  matchSignUp: { code: 0, msg: '' },
  /** The match that the player takes part in. */
  userMatchInfo: { ServerID: 0 },
  matchServerInfoList: [] as { ServerID: number; signUpCount: number }[],
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.MATCHSIGNUP]: on('loginServer.match.s2c.matchSignUp', (answer) => {
        // The text is shown for success and refusal alike, as the code isn't checked here.
        this.setMatchSignUp(answer);
        showTips(answer.msg, 2);
      }),
      [CMD_HALL.USER_MATCHINFO]: on('loginServer.match.s2c.userMatchInfo', this.setUserMatchInfo),
      [CMD_HALL.QUERY_MATCHSERVERINFO]: on('loginServer.match.s2c.queryMatchServerInfo', ({ list }) =>
        this.setMatchServerInfoList(list),
      ),
    });
  }

  sendMatchSignUp(ServerID: number) {
    HallConnection.send(CMD_HALL.MATCHSIGNUP, 'loginServer.match.c2s.matchSignUp', { ServerID });
  }
  /**
   * No handler above takes this command: the fields keep their values until another message
   * replaces them.
   */
  sendCancleSignUp(ServerID: number) {
    HallConnection.send(CMD_HALL.CANCLESIGNUP, 'loginServer.match.c2s.cancleSignUp', { ServerID });
  }
  sendQueryMatchServerInfo(serveridlist: number[]) {
    HallConnection.send(CMD_HALL.QUERY_MATCHSERVERINFO, 'loginServer.match.c2s.queryMatchServerInfo', { serveridlist });
  }
}
export const MatchInfo = new MatchInfoModel();
