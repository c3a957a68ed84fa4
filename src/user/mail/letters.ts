import { type MailInfo as Mail, MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { FormotGameNickName } from '~/common/tool/format';

/** What the mailbox shows: a mail to the player, or a notice to all. */
export interface Letter {
  mail: Mail;
  /** Stands above it, and in the place of a title that is missing. */
  kind: '个人邮件' | '系统公告';
}

/** Goods wait in it. */
export const isClaimable = ({ items, getStatus }: Mail) => items !== '' && getStatus === 1;
/** A mail whose goods were claimed has been read, whatever its mark says. */
export const isUnread = ({ readStatus, getStatus }: Mail) => readStatus === 0 && getStatus !== 0;
export const titleOf = ({ mail, kind }: Letter) => FormotGameNickName(mail.title || kind, 20);

/** A notice asks for nothing: it counts as read. */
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

/** Unread, read with something to claim, all done. */
const placeOf = ({ readStatus, getStatus }: Mail) => (readStatus === 0 ? 0 : getStatus === 1 ? 1 : 2);

/** All that there is to read, in the order in which it matters; of what waits to be claimed the longest list first. */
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
