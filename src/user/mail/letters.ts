import { type MailInfo as Mail, MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { FormotGameNickName } from '~/common/tool/format';

/** An entry of the mailbox: a mail to the player, or a notice to all. */
export interface Letter {
  mail: Mail;
  /** Shown above the letter, and in place of a missing title. */
  kind: '个人邮件' | '系统公告';
}

export const titleOf = ({ mail, kind }: Letter) => FormotGameNickName(mail.title || kind, 20);

/** A notice as a mail. It always counts as read. */
const notice = ({ title, msg, startTime }: (typeof MessageInfo.systemLogonMsg)[number]): Mail => ({
  mailId: 0,
  title,
  content: msg,
  beginTime: startTime,
  items: '',
  overTime: 0,
  getStatus: 0,
  readStatus: 1,
});

/** Unread mail comes first, then mail with something to claim, then the rest. */
const placeOf = ({ readStatus, getStatus }: Mail) => (readStatus === 0 ? 0 : getStatus === 1 ? 1 : 2);

/**
 * All letters in the order of the mailbox. Among those to be claimed, the one with the longest list of goods comes
 * first.
 */
export function allLetters(): Letter[] {
  const letters: Letter[] = [
    ...MessageInfo.systemLogonMsg.map((one) => ({ mail: notice(one), kind: '系统公告' as const })),
    ...MessageInfo.userLogonMsg.map((mail) => ({ mail, kind: '个人邮件' as const })),
  ];
  return letters.sort(({ mail: a }, { mail: b }) => {
    const place = placeOf(a);
    return place - placeOf(b) || (place === 1 ? b.items.length - a.items.length : 0);
  });
}
