import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection, on, receive, toHall } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { observable } from '~/engine/observable';

export type MailInfo = Read<'loginServer.message.s2c.MailInfo'>;
type SystemNotice = Read<'loginServer.message.s2c.SystemLogonItem'>;

/** The player's mail and the notices of the system. */
class MessageInfoModel extends observable('MessageInfo', () => ({
  systemLogonMsg: [] as SystemNotice[],
  /** All mails since the login, in order of arrival. */
  userLogonMsg: [] as MailInfo[],
  readLogonMsg: null as Read<'loginServer.message.s2c.BackReadMail'> | null,
  /** The last claim of attached goods. */
  recvGoods: null as Read<'loginServer.message.s2c.GetItems'> | null,
})) {
  init() {
    const merge = on('loginServer.message.s2c.BackReceiveMail', ({ mailInfo }) => this.mergeMails(mailInfo));

    receive(HallConnection, {
      [CMD_HALL.SYSTEM_LOGON_MESSAGE]: on('loginServer.message.s2c.SystemLogonMessage', ({ list }) =>
        this.setSystemLogonMsg(list),
      ),
      [CMD_HALL.USER_LOGON_MESSAGE]: merge,
      // A single mail reads as a list of one.
      [CMD_HALL.PUSH_USER_MESSAGE]: merge,
      [CMD_HALL.READ_MESSAGE]: on('loginServer.message.s2c.BackReadMail', this.setReadLogonMsg),
      [CMD_HALL.EXCHAGE_EMAIL]: on('loginServer.message.s2c.GetItems', (answer) => {
        this.setRecvGoods(answer);
        if (answer.code !== 0) return;
        const mail = this.userLogonMsg.find(({ mailId }) => mailId === answer.mailId);
        if (mail) Object.assign(mail, { getStatus: 0, readStatus: 1 });
        this.setUserLogonMsg(this.userLogonMsg);
      }),
    });
  }

  sendRequestMessageRequest = toHall(CMD_HALL.USER_LOGON_MESSAGE, 'loginServer.message.c2s.ReceiveMail');

  sendReadtMessageRequest(mailId: number) {
    HallConnection.send(CMD_HALL.READ_MESSAGE, 'loginServer.message.c2s.ReadMail', { mailId });
  }

  /** Claims a mail's goods. */
  sendExchangeEmailRequest(mailId: number) {
    HallConnection.send(CMD_HALL.EXCHAGE_EMAIL, 'loginServer.message.c2s.GetItems', { mailId });
  }

  /** The hall knows best what was read and claimed, maybe on another phone. */
  private mergeMails(mails: MailInfo[]) {
    for (const mail of mails) {
      const known = this.userLogonMsg.find(({ mailId }) => mailId === mail.mailId);
      if (known) Object.assign(known, mail);
      else this.userLogonMsg.push(mail);
    }
    this.setUserLogonMsg(this.userLogonMsg);
  }
}
export const MessageInfo = new MessageInfoModel();
