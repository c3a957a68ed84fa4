/*
 * Keeps the state of match registration and sends the player's requests to the hall server.
 * Answers come back separately through the handlers in `init`, which store them with the model's
 * setters; the send methods return nothing.
 */
import { hallModel } from '~/common/datamodel/model';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection, receive } from '~/common/net/connections';
import { showTips } from '~/common/ui/screens';

/** Registration for matches. */
class MatchInfoModel extends hallModel('MatchInfo', { userMatchInfo: CMD_HALL.USER_MATCHINFO }, () => ({
  matchSignUp: { code: 0, msg: '' },
  /** The match that the player has joined. */
  userMatchInfo: { ServerID: 0 },
  matchServerInfoList: [] as { ServerID: number; signUpCount: number }[],
})) {
  override init() {
    super.init();
    receive(HallConnection, {
      [CMD_HALL.MATCHSIGNUP]: (answer) => {
        // Stored first, then shown. The tip appears whatever the code is, so a refusal reaches the
        // player too.
        this.setMatchSignUp(answer);
        showTips(answer.msg, 2);
      },
      // Each answer replaces the whole list, so servers that it leaves out disappear.
      [CMD_HALL.QUERY_MATCHSERVERINFO]: ({ list }) => this.setMatchServerInfoList(list),
    });
  }

  sendMatchSignUp(ServerID: number) {
    HallConnection.send(CMD_HALL.MATCHSIGNUP, { ServerID });
  }
  sendCancleSignUp(ServerID: number) {
    HallConnection.send(CMD_HALL.CANCLESIGNUP, { ServerID });
  }
  sendQueryMatchServerInfo(serveridlist: number[]) {
    HallConnection.send(CMD_HALL.QUERY_MATCHSERVERINFO, { serveridlist });
  }
}
export const MatchInfo = new MatchInfoModel();
