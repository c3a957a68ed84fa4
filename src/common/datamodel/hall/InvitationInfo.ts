/*
 * Sends an invitation to the hall and keeps the code of the answer, which comes back under the
 * same command to the handler that `init` registers.
 */
import { observable } from '~/engine/observable';
import { CMD_HALL } from '../../define/CMD_HALL';
import { HallConnection, receive } from '../../net/connections';
import { showTips } from '../../ui/screens';

/** Accepts the invitation of another player. */
class InvitationInfoModel extends observable('InvitationInfo', () => ({
  /** 0: the last invitation was valid. */
  invitationCode: 0,
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.INVITATION]: ({ code, err }) => {
        // A refusal shows the hall's text, and its code is stored as well.
        if (code !== 0) showTips(err);
        this.setInvitationCode(code);
      },
    });
  }

  sendSignRequest(invitation: string) {
    HallConnection.send(CMD_HALL.INVITATION, { invitation });
  }
}
export const InvitationInfo = new InvitationInfoModel();
