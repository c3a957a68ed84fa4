/*
 * Keeps a mailbox for each player, with mails that expire and may carry goods. Requests see the
 * box through `mailsOf`, so an expired mail can be neither read nor emptied, although it stays
 * stored. New mails are stored first and then pushed to the player.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { goodsList } from '~/common/define/goods';
import { hallAnswers, push } from '../core/answers';
import { refusal } from '../core/claims';
import { trade } from '../core/goods';
import { type Player, partOf } from '../core/players';
import { DAY, seconds } from '../core/time';

/**
 * In seconds, like the times of the mails.
 */
const KEPT = 30 * DAY;

/**
 * Goods get a closing `|`, while a mail without goods keeps an empty string. `getStatus` starts at
 * 1 even without goods, so a claim has to check `items` too.
 */
const letter = (mailId: number, title: string, content: string, items = '') => ({
  mailId,
  title,
  content,
  items: items && `${items}|`,
  beginTime: seconds(),
  overTime: seconds() + KEPT,
  getStatus: 1,
  readStatus: 0,
});

/**
 * The third mail starts as read and with its goods already taken.
 */
const box = partOf('mail', () => ({
  mails: [
    letter(1, '欢迎登机', '亲爱的机长，欢迎来到天空战场！点击自己的战机就可以开始射击。'),
    letter(2, '新人补给', '第一次出击的补给已经送到，请查收。', '1001:50000|1201:5'),
    { ...letter(3, '开服庆典', '感谢您的支持，庆典礼物已经领取。', '1002:10'), getStatus: 0, readStatus: 1 },
  ],
}));

/** A player's mails, without the expired ones. */
const mailsOf = (player: Player) => box(player).mails.filter(({ overTime }) => overTime > seconds());

/** Sends a mail, with goods if `items` lists some. A player in the hall receives it at once. */
export function sendMail(player: Player, title: string, content: string, items?: string) {
  const { mails } = box(player);
  // The id is the mail's position, which stays unique only as long as no mail is removed from the
  // box.
  const mail = letter(mails.length + 1, title, content, items);
  mails.push(mail);
  push(player, CMD_HALL.PUSH_USER_MESSAGE, { mailInfo: mail });
}

const NOTICES = [{ id: 1, type: 3, title: '系统公告', msg: '适度娱乐，理性消费。祝各位机长武运昌隆！' }];

export default hallAnswers(
  {
    [CMD_HALL.USER_LOGON_MESSAGE]: (player) => ({ mailInfo: mailsOf(player) }),

    [CMD_HALL.READ_MESSAGE]: (player, { mailId }) => {
      const mail = mailsOf(player).find((one) => one.mailId === mailId);
      if (mail) mail.readStatus = 1;
      return { ...(mail ? { code: 0 } : refusal('邮件不存在')), mailId };
    },

    [CMD_HALL.EXCHAGE_EMAIL]: (player, { mailId }) => {
      const mail = mailsOf(player).find((one) => one.mailId === mailId);
      if (!mail?.getStatus || !mail.items) return { ...refusal('没有可以领取的附件'), mailId };
      // Marks the goods as taken before handing them out, so a repeated request is refused.
      mail.getStatus = 0;
      trade(player, goodsList(mail.items));
      return { code: 0, mailId, items: mail.items };
    },
  },
  {
    // Notices are sent at each entry and carry the time of that entry as their start.
    enter: (player) =>
      push(player, CMD_HALL.SYSTEM_LOGON_MESSAGE, {
        list: NOTICES.map((notice) => ({ ...notice, startTime: seconds() })),
      }),
  },
);
