import { CMD_HALL } from '../../define/CMD_HALL';
import type { Received } from '../../net/commands';
import { HallConnection, receive, toHall } from '../../net/connections';
import type { Read } from '../../net/ProtoBuilder';
import { serverTime } from '../../tool/serverTime';
import { hallModel } from '../model';

export type MailInfo = Read<'loginServer.message.s2c.MailInfo'>;
/** It contains goods that can be claimed until its deadline, if it has one. */
export const isClaimable = ({ items, getStatus, overTime }: MailInfo) =>
  items !== '' && getStatus === 1 && (overTime === 0 || serverTime.now() < overTime * 1000);
/** A mail whose goods were claimed counts as read, whatever its status says. */
export const isUnread = ({ readStatus, getStatus }: MailInfo) => readStatus === 0 && getStatus !== 0;
type SystemNotice = Read<'loginServer.message.s2c.SystemLogonItem'>;

/** The player's mails, and the system's notices. */
class MessageInfoModel extends hallModel('MessageInfo', { readLogonMsg: CMD_HALL.READ_MESSAGE }, () => ({
  systemLogonMsg: [] as SystemNotice[],
  /** All mails since the login, in order of arrival. */
  userLogonMsg: [] as MailInfo[],
  /** The answer to the last claim of a mail's goods. */
  recvGoods: null as Received<typeof CMD_HALL.EXCHAGE_EMAIL> | null,
})) {
  /** The mail whose goods were claimed last: an answer may leave out which one it is about. */
  private claimed = 0;

  override init() {
    super.init();
    receive(HallConnection, {
      [CMD_HALL.SYSTEM_LOGON_MESSAGE]: ({ list }) => this.setSystemLogonMsg(list),
      [CMD_HALL.USER_LOGON_MESSAGE]: ({ mailInfo }) => this.mergeMails(mailInfo),
      [CMD_HALL.PUSH_USER_MESSAGE]: ({ mailInfo }) => this.mergeMails(mailInfo ? [mailInfo] : []),
      [CMD_HALL.EXCHAGE_EMAIL]: (answer) => {
        answer.mailId ||= this.claimed;
        this.setRecvGoods(answer);
        if (answer.code !== 0) return;
        const mail = this.userLogonMsg.find(({ mailId }) => mailId === answer.mailId);
        // Goods can be claimed from an unread mail.
        if (mail?.readStatus === 0) this.sendReadtMessageRequest(mail.mailId);
        if (mail) Object.assign(mail, { getStatus: 0, readStatus: 1 });
        this.setUserLogonMsg(this.userLogonMsg);
      },
    });
  }

  sendRequestMessageRequest = toHall(CMD_HALL.USER_LOGON_MESSAGE);

  sendReadtMessageRequest(mailId: number) {
    HallConnection.send(CMD_HALL.READ_MESSAGE, { mailId });
  }

  /** Claims the goods of a mail. */
  sendExchangeEmailRequest(mailId: number) {
    this.claimed = mailId;
    HallConnection.send(CMD_HALL.EXCHAGE_EMAIL, { mailId });
  }

  /** Mails that were read or claimed stay so, even if that happened on another phone. */
  private mergeMails(mails: MailInfo[]) {
    for (const mail of mails) {
      const known = this.userLogonMsg.find(({ mailId }) => mailId === mail.mailId);
      if (known) {
        const readStatus = Math.max(known.readStatus, mail.readStatus);
        const getStatus = Math.min(known.getStatus, mail.getStatus);
        // Without its title, the message only says that the mail was read.
        Object.assign(known, mail.title || !known.title ? { ...mail, getStatus, readStatus } : { readStatus });
      } else this.userLogonMsg.push(mail);
    }
    this.setUserLogonMsg(this.userLogonMsg);
  }
}
export const MessageInfo = new MessageInfoModel();
