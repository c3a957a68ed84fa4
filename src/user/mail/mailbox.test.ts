/*
 * Plays the mailbox against the test server, from the tap on a letter to the coins on the player's
 * account. Before each test a fresh player signs in, gets a second mail with goods beside the
 * welcome ones, and opens noticeLayer. Where a test needs an answer that the server would not
 * give, it replaces one request or feeds a message in through arrive. The last two tests need no
 * screen: they fill MessageInfo directly and check its state and the order from allLetters.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { Player } from '#server/core/players';
import { sendMail } from '#server/hall/mail';
import { MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { loadScene } from '~/common/ui/screens';
import { arrive } from '../../../test/help/arrive';
import { find } from '../../../test/help/find';
import { connect, play, playUntil, prepare, read, signIn, tap } from '../../../test/help/visitor';
import { allLetters } from './letters';

beforeAll(prepare);
let player: Player;
beforeEach(() => {
  // MessageInfo is shared by the tests, so letters of the test before would otherwise still be
  // listed.
  MessageInfo.resetFields();
  connect(1);
  const signedIn = signIn();
  player = signedIn.player;
  // The goods are 7000 coins. This unread mail is claimed before the supplies of 50,000 coins, and
  // the sums below rest on that order.
  sendMail(player, '赛季奖励', '请查收', '1001:7000');
  loadScene('noticeLayer');
  // Vitest runs a function returned from beforeEach as the cleanup after the test.
  return signedIn.signOut;
});

test('a mail is read and its goods are claimed; after a refusal they can be claimed again', async () => {
  const { coins } = player;
  await tap('新人补给');
  await read('第一次出击的补给已经送到，请查收。');
  // Swallows just the first request, so the refusal below is its only answer. The second tap
  // reaches the server again.
  vi.spyOn(MessageInfo, 'sendExchangeEmailRequest').mockImplementationOnce(() => {});
  await tap('领取');
  arrive(CMD_HALL.EXCHAGE_EMAIL, { code: 1, msg: '请稍后再试', mailId: 2 });
  await read('请稍后再试');
  await play(0.3);
  await tap('领取');
  await playUntil('goods', () => player.coins === coins + 50_000);
  await tap('收下奖励');
  await read('已领取');
  // A repeated request for the claimed mail must not pay twice: the coins stay at 50,000 more than
  // at the start.
  MessageInfo.sendExchangeEmailRequest(2);
  await play(0.5);
  expect(player.coins).toBe(coins + 50_000);
});

test('claiming all skips a refused mail, and mail that was claimed on another phone counts as claimed', async () => {
  const { coins } = player;
  // The refused mail is the one with 7000 coins. The claim goes on by itself to the next, so only
  // the 50,000 arrive.
  vi.spyOn(MessageInfo, 'sendExchangeEmailRequest').mockImplementationOnce((mailId) =>
    arrive(CMD_HALL.EXCHAGE_EMAIL, { code: 1, msg: '已过期', mailId }),
  );
  await tap('一键领取');
  await read('继续');
  expect(player.coins).toBe(coins + 50_000);
  // Fetches the list again while the reward is open. The refused mail is still unclaimed in it, so
  // the button for claiming all comes back.
  MessageInfo.sendRequestMessageRequest();
  await tap('继续');
  await read('一键领取');
  const claimed = MessageInfo.userLogonMsg.map((mail) => ({ ...mail, getStatus: 0 }));
  arrive(CMD_HALL.USER_LOGON_MESSAGE, { mailInfo: claimed });
  await play(0.2);
  expect(find('一键领取')).toBeNull();
});

test('claiming all shows the goods of a mail also if the answer only confirms it', async () => {
  // The answer has no items, so the 7000 coins shown must come from the mail's own list.
  vi.spyOn(MessageInfo, 'sendExchangeEmailRequest').mockImplementationOnce((mailId) =>
    arrive(CMD_HALL.EXCHAGE_EMAIL, { code: 0, mailId }),
  );
  await tap('一键领取');
  await read('金币x7000');
});

test('all goods are claimed mail by mail, until none are left', async () => {
  const { coins } = player;
  await tap('一键领取');
  await read('继续');
  // The first claim pays 7000 and the second 50,000, which makes 57,000 in all.
  expect(player.coins).toBe(coins + 7000);
  await tap('继续');
  await playUntil('second claim', () => player.coins === coins + 57_000);
  await tap('继续');
  await play(0.5);
  expect([find('继续'), find('一键领取')]).toEqual([null, null]);
  // One letter without goods is left. The hall's red dot goes out once it is read.
  const isMarked = () => UIManager.getTipsMark(UIManager.MAIL_TIP_MARK);
  expect(isMarked()).toBe(true);
  // Mail that was claimed unopened never comes first again, neither in a fresh list nor after the next login.
  const first = () => allLetters()[0]!.mail.title;
  MessageInfo.sendRequestMessageRequest();
  await play(0.5);
  expect(first()).toBe('欢迎登机');
  // Drops what the client remembers, as a new login would, so the order now rests on what the
  // server has stored.
  MessageInfo.resetFields();
  MessageInfo.sendRequestMessageRequest();
  await play(0.5);
  expect(first()).toBe('欢迎登机');
  await tap('欢迎登机');
  expect(isMarked()).toBe(false);
});

test('a tap on a mail that was claimed elsewhere, but never opened, marks it read for good', async () => {
  await read('赛季奖励');
  const mail = MessageInfo.userLogonMsg.find(({ title }) => title === '赛季奖励')!;
  // Only getStatus changes here. The mail is still unread, so the tap has to report it.
  arrive(CMD_HALL.USER_LOGON_MESSAGE, { mailInfo: [{ ...mail, getStatus: 0 }] });
  const reported = vi.spyOn(MessageInfo, 'sendReadtMessageRequest');
  await tap('赛季奖励');
  expect(reported.mock.calls).toEqual([[mail.mailId]]);
  // A late list with the old states must not undo them. The check looks at the object found at the
  // start, so it also proves that lists are merged into the known mail.
  arrive(CMD_HALL.USER_LOGON_MESSAGE, { mailInfo: [{ ...mail, getStatus: 1, readStatus: 0 }] });
  expect(mail).toMatchObject({ getStatus: 0, readStatus: 1 });
});

test('a mail counts as claimed also if the answer does not name it', () => {
  const mail = { mailId: 1, title: '', content: '', beginTime: 0, overTime: 0, items: '1001:5|', readStatus: 1 };
  MessageInfo.setUserLogonMsg([2, 3].map((mailId) => ({ ...mail, mailId, getStatus: 1 })));
  // The request for mail 3 has to go first, since the answer carries no mailId and can only be
  // matched to it.
  MessageInfo.sendExchangeEmailRequest(3);
  arrive(CMD_HALL.EXCHAGE_EMAIL, { code: 0, items: mail.items });
  expect(MessageInfo.userLogonMsg.map(({ getStatus }) => getStatus)).toEqual([1, 0]);
  expect(MessageInfo.recvGoods?.mailId).toBe(3);
});

test('unread mail comes first, then mail with goods to claim, the longest list first', () => {
  const mail = (mailId: number, readStatus: number, getStatus: number, items: string) => ({
    mailId,
    title: `${mailId}`,
    content: '',
    beginTime: 0,
    overTime: 0,
    readStatus,
    getStatus,
    items,
  });
  MessageInfo.setSystemLogonMsg([{ id: 1, type: 3, startTime: 0, msg: '', title: '' }]);
  MessageInfo.setUserLogonMsg([
    mail(1, 1, 0, '1001:5|'),
    mail(2, 1, 1, '1001:5|1002:5|'),
    mail(3, 1, 1, '1001:5000000000000|'),
    mail(4, 0, 1, ''),
    mail(5, 0, 1, '1001:5|'),
  ]);
  // Mails 4 and 5 are unread and keep their order, goods or not. Mail 3 precedes mail 2 because
  // the text of its items is longer, 19 characters against 14. The notice ranks level with mail 1
  // and stays ahead, as notices are put in first and the sort is stable.
  expect(allLetters().map(({ mail, kind }) => mail.title || kind)).toEqual(['4', '5', '3', '2', '系统公告', '1']);
});
