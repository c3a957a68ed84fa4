/*
 * Runs messages of the hall through the account, tutorial, exchange, cannon, mail, payment,
 * sign-in and bounty models, and checks the state they leave. Most cases concern answers that are
 * refused, incomplete or repeated, where the known values have to survive. `arrive` delivers a
 * message as if the hall had sent it, so the effects can be read on the next line.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { bountyDataManager } from '~/activities/bounty/bountyDataManager';
import { session } from '~/config/state';
import { bus } from '~/engine/events';
import { arrive } from '../../../../test/help/arrive';
import { CMD_HALL } from '../../define/CMD_HALL';
import { loadSchemas, type Sent } from '../../net/ProtoBuilder';
import { showTips } from '../../ui/screens';
import { AccountInfo, SIGN_IN_AGAIN } from './AccountInfo';
import { GuideInfo } from './GuideInfo';
import { HallExternInfo } from './HallExternInfo';
import { HallFortUpgradeInfo } from './HallFortUpgradeInfo';
import { MessageInfo } from './MessageInfo';
import { PayInfo } from './PayInfo';
import { SignInfo } from './SignInfo';

// Every model whose receivers the tests use is initialised once, after the schemas are loaded.
beforeAll(() => {
  loadSchemas();
  const models = [AccountInfo, GuideInfo, HallExternInfo, HallFortUpgradeInfo, MessageInfo, PayInfo, SignInfo];
  for (const model of [...models, bountyDataManager]) model.init();
});
// Clears the recorded tips, which several tests count, and the account. The other models keep
// their state from one test to the next.
beforeEach(() => {
  vi.clearAllMocks();
  AccountInfo.resetFields();
});

/**
 * The empty name and the member order of 12 are there to be corrected. Step 3 and the multiple 900
 * are what later tests expect to find again.
 */
const account = (part: Partial<Sent<'loginServer.login.s2c.LoginSuccess'>> = {}) => ({
  userID: 123456,
  gameID: 9,
  faceID: 1,
  gender: 0,
  nickName: '',
  isRegister: false,
  memberOrder: 12,
  isChangeNickName: false,
  noviceStep: 3,
  multiple: 900,
  ...part,
});
const logIn = (nickName = '') => arrive(CMD_HALL.LOGIN, { code: 0, data: account({ nickName }) });

test('a login sets the account, with a valid name and VIP level', () => {
  logIn();
  // An empty name becomes "ID_" and the user id, and the order 12 is lowered to 9.
  expect(AccountInfo).toMatchObject({ userId: 123456, nickName: 'ID_123456', menberOrder: 9 });
  expect(AccountInfo.userInfoAccount).toMatchObject({ nickName: 'ID_123456', memberOrder: 9 });
  // It has one line, and no marks that turn the writing around.
  logIn('飞\u202e行\r\n员');
  // The direction mark is dropped, and the line break turns into a single space.
  expect(AccountInfo.nickName).toBe('飞行 员');
});

test('a player who is in reads the reason once, however often he is refused when he reconnects', () => {
  for (let visit = 0; visit < 2; visit++) {
    logIn();
    // The first refusal after a login shows the tip, and the next two are silent. A new login
    // allows one tip again, which makes two for two visits.
    for (let time = 0; time < 3; time++) arrive(CMD_HALL.LOGIN, { code: 6, msg: '账号已冻结' });
  }
  expect(showTips).toHaveBeenCalledTimes(2);
});

// With a token, code 1 first leads to a new sign-in and leaves the result at 0. Three such
// refusals give two sign-ins and one tip. Without a token, or with another code, the refusal
// becomes the result at once.
test.each([
  { codes: [1], token: 'token', signIns: 1, result: 0 },
  { codes: [1, 2], token: 'token', signIns: 1, result: 2 },
  { codes: [1, 1, 1], token: 'token', signIns: 2, result: 1 },
  { codes: [1], token: '', signIns: 0, result: 1 },
  { codes: [3], token: 'token', signIns: 0, result: 3 },
  { codes: [8], token: 'token', signIns: 0, result: 8 },
])(
  'logins refused with $codes lead to $signIns new sign-ins and the result $result',
  ({ codes, token, ...expected }) => {
    session.MyUserInfo.loginSign = token;
    // The session outlives a row, so the flag has to be cleared for each.
    session.isSecondSignIn = false;
    let signIns = 0;
    const handle = bus.on(SIGN_IN_AGAIN, () => signIns++);
    for (const code of codes) arrive(CMD_HALL.LOGIN, { code, msg: '不能登录' });
    bus.off(handle);
    expect({ signIns, result: AccountInfo.loginResult }).toEqual(expected);
    // The player sees a tip just when a refusal becomes the result; one that starts a new sign-in
    // stays silent.
    expect(vi.mocked(showTips).mock.calls).toEqual(expected.result ? [['不能登录']] : []);
    expect(AccountInfo.userInfoAccount).toBeNull();
  },
);

test('a later message keeps what it leaves out: the look, the payments, the signed days, the text of a mail', () => {
  // The second login has neither look nor signature, and the values of the first remain.
  for (const part of [{ skinID: 4, signature: 'hi' }, {}]) arrive(CMD_HALL.LOGIN, { code: 0, data: account(part) });
  expect(AccountInfo).toMatchObject({ useSkinID: 4, underwrite: 'hi' });

  arrive(CMD_HALL.RECHARGE_AMOUNT, { currentCumulativeRechargeAmount: 600 });
  arrive(CMD_HALL.VIP_PRIVILEGEN_INFO_LIST, {});
  expect(PayInfo.rechargeAmount).toBe(600);

  arrive(CMD_HALL.SIGNIN_LIST_INFO, { loginNum: 3, recvState: 0, addSign: 40, list: [] });
  // A missing code reads as 0, thus as success. The count goes from 3 to 4, and `recvState`
  // becomes 1.
  arrive(CMD_HALL.SIGN, { items: '1001:100' });
  expect(SignInfo.intoSignInfo).toMatchObject({ loginNum: 4, recvState: 1 });

  const mail = { mailId: 1, title: 'gift', items: '1001:5', getStatus: 1, readStatus: 0 };
  arrive(CMD_HALL.USER_LOGON_MESSAGE, { mailInfo: [mail] });
  // This message has the id and `readStatus`; title, goods and claim state come from the mail
  // already in the list.
  arrive(CMD_HALL.PUSH_USER_MESSAGE, { mailInfo: { mailId: 1, readStatus: 1 } });
  expect(MessageInfo.userLogonMsg).toEqual([expect.objectContaining({ ...mail, readStatus: 1 })]);
});

test('an answer without the cannon keeps the multiple of the login', () => {
  logIn();
  AccountInfo.setGunLeavel(900);
  // The empty answer must not replace either value with 0.
  arrive(CMD_HALL.GET_GUNLEAVE, {});
  expect([AccountInfo.userInfoAccount?.multiple, AccountInfo.gunLeavel]).toEqual([900, 900]);
});

test('only a successful change uses up the free change of the name', () => {
  logIn();
  // The wanted name is remembered here, because the answers below contain none.
  AccountInfo.sendChangeNickNameRequest('飞行员');
  const state = () => [AccountInfo.nickName, AccountInfo.isChangeNickName, AccountInfo.updateNickName.code];
  arrive(CMD_HALL.CHECK_NICK_NAME, { code: 1 });
  arrive(CMD_HALL.CHANGE_NICK_NAME, { code: 4 });
  expect(state()).toEqual(['ID_123456', false, 4]);
  // For this command 1 means success, unlike the login, where it is 0.
  arrive(CMD_HALL.CHANGE_NICK_NAME, { code: 1 });
  expect(state()).toEqual(['飞行员', true, 1]);
});

test('the tutorial starts at the stored step, and a step counts at once', () => {
  logIn();
  GuideInfo.sendGuideInfo();
  expect(GuideInfo.guideInfo.completeGuidePoint).toBe(3);
  GuideInfo.sendGuidePointComplete(5);
  // No answer has arrived yet: sending the step already updates the tutorial and the account.
  expect([GuideInfo.guideInfo.completeGuidePoint, GuideInfo.guideComplete.guidePoint]).toEqual([5, 5]);
  expect(AccountInfo.userInfoAccount?.noviceStep).toBe(5);

  const gift = (code: number, items: string) => arrive(CMD_HALL.FIRST_GIFT_INFO, { code, items });
  gift(0, '1001:5000|');
  // The refused gift leaves the goods of the first one in place. The trailing separator in that
  // one adds no empty entry.
  gift(1, '1001:9');
  expect(GuideInfo.guideInfo.list[0]?.goodsList).toEqual([{ goodsID: 1001, goodsCount: 5000 }]);
});

test('bought exchanges count when the own ones are used up, for money only', () => {
  const offer = (goodType: number, selfLeftNum: number) => ({ goodType, selfLeftNum, giftLeftNum: 2 });
  arrive(CMD_HALL.QUERY_EXCHANGE_ITEM, {
    list: [offer(1, 0), offer(1, 1), offer(2, 0)],
  });
  // Type 1 with none of its own left shows the 2 bought ones, and with 1 left it shows 1. Type 2
  // stays at 0 despite the bought ones.
  expect(HallExternInfo.BackQueryExchangeItem.map(({ selfLeftNum }) => selfLeftNum)).toEqual([2, 1, 0]);
});

test('a refused payout shows a tip and changes nothing', () => {
  const payout = { code: 0, price: 30, num: 30, txType: 1 };
  arrive(CMD_HALL.PRESENT_TO_MONEY, payout);
  arrive(CMD_HALL.PRESENT_TO_MONEY, { code: 5 });
  // The field still contains the successful payout after the refusal with code 5.
  expect(HallExternInfo.BackPresentToMoney).toMatchObject(payout);
  expect(showTips).toHaveBeenCalledWith('兑换失败,错误码:5');
});

test("the cannon's levels end at the highest one", () => {
  const fortMultipleInfo = [1, 2, 3].map((id) => ({ fortMultipleID: id, fortMultiple: id * 100 }));
  const ladder = (currentFortMultipleID: number) => {
    arrive(CMD_HALL.FORT_UPGRADE_INFO, {
      fortMultipleInfo,
      currentFortMultipleID,
    });
    const { fortMultiple, nextFortMultiple, fullMultiple } = HallFortUpgradeInfo;
    return [fortMultiple, nextFortMultiple, fullMultiple];
  };
  // Level 2 of 3 has the multiple 200, and 300 comes next.
  expect(ladder(2)).toEqual([200, 300, false]);
  // The id 65535 isn't in the list and stands for the top: both multiples are 9999999 and the
  // ladder is full.
  expect(ladder(65535)).toEqual([9999999, 9999999, true]);
});

test('a bounty answer goes to the latest request first, then to everybody', () => {
  const task = (id: number, currentNum: number, isGet = false) => ({
    id,
    currentNum,
    isGet,
    taskType: 1,
    totalNum: 10,
    name: '',
  });
  const payOrder = { id: 231, goodType: 1, price: 6, oldPrice: 12, gold: 0, gift: 0, name: '' };
  const tier = (isActive: boolean, list: ReturnType<typeof task>[]) => ({
    level: 1,
    allpresent: 5,
    isActive,
    isCanActive: false,
    payOrder,
    list,
  });
  const events: string[] = [];
  // Both requests go out before an answer, and the second callback takes the place of the first.
  bountyDataManager.sendInitBountyRequest(() => events.push('first'));
  bountyDataManager.sendInitBountyRequest(() => events.push('second'));
  for (let answer = 0; answer < 2; answer++)
    arrive(CMD_HALL.BOUNTYINFOMATION, {
      startTime: 0,
      endTime: 1,
      list: [tier(true, [task(1, 5), task(2, 10), task(3, 12, true)]), tier(false, [task(4, 10)])],
    });
  // The first answer uses up the callback, so the second answer calls nobody.
  expect(events).toEqual(['second']);
  // In the active tier, task 1 is at 5 of 10, task 2 is done, and task 3 has already been
  // collected. Task 4 is done too, but its tier isn't active, so that list is empty.
  expect(bountyDataManager.finishedTaskList).toEqual([[2], []]);
  expect(bountyDataManager.checkTimeValid()).toBe(true);
  expect(bountyDataManager.isBountyOpen()).toBe(false);
});
