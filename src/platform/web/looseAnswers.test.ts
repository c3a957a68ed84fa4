/*
 * Feeds sign-ins, an SMS request and a payment with loosely typed answers, and checks what reaches
 * the session, the player and the SDK. Each test passes its answer and an action to `answer`,
 * which fakes the network port, so that the platform code from request to result runs unchanged.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import '~/app/program';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { SDKMgr } from '~/common/native/SDKMgr';
import { HallConnection } from '~/common/net/connections';
import { showTips } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { session } from '~/config/state';
import { clock } from '~/engine/clock';
import { ports } from '~/engine/ports';
import { AliPayAppPurchases } from '../payment/AppPurchaseRelate';
import { onUnitedPlatFormWechatData } from './UnitedPlatFormLogin';
import { WebPlatform } from './WebPlatform';

// A platform may send numbers as texts and texts as numbers, null for what it doesn't know, and leave out the rest.

beforeEach(() => {
  // Sign-ins end by connecting to the hall; with this replaced, they store the session and open no
  // connection.
  vi.spyOn(HallConnection, 'connectServer').mockReturnValue();
  AccountInfo.platformUserId = 5;
});

/** Answers all requests like this, and returns their bodies. */
async function answer(fields: object, send: () => void) {
  const request = vi.spyOn(ports, 'request').mockResolvedValue({ status: 200, text: JSON.stringify(fields) });
  send();
  // Moves the engine's clock by hand, so that work deferred on it runs without a real wait.
  clock.advance(0.2);
  // Promise callbacks that are already pending run before `setImmediate` resolves, so the handlers
  // get their turn before the caller looks at the outcome.
  await new Promise(setImmediate);
  await new Promise(setImmediate);
  return request.mock.calls.map(([{ body }]) => body);
}

// Each row gives the answer, the call that begins the sign-in, and the user fields to expect. The
// text '77' must become the number 77, the number 123 the text '123', and a null `NickName` an
// empty name.
test.each([
  [
    'WeChat',
    { code: '0', session: 123, pid: '77', loginSign: null },
    () => onUnitedPlatFormWechatData({ openid: 'o' }),
    { phoneNumber: '', loginSign: '' },
  ],
  [
    "a channel's SDK",
    { isSuccess: 1, data: { sessionID: 123, user: { UserID: '77', NickName: null, IsBindMobile: '0', Tel: null } } },
    () => WebPlatform.requestQIanTangLogin('token'),
    { phoneNumber: '0' },
  ],
])('signs a player of %s in', async (_, fields, signIn, known) => {
  const [body] = await answer(fields, signIn);
  // A field missing from the input would show up in the request's body as the word "undefined".
  expect([session.SessionId, session.MyUserInfo, AccountInfo.nickName, body]).toEqual([
    '123',
    expect.objectContaining({ pid: 77, ...known }),
    '',
    expect.not.stringContaining('undefined'),
  ]);
});

test('a refusal shows its reason rather than the general message that comes with it', async () => {
  const refusal = { isSuccess: false, msg: '操作失败', error: { message: '验证码发送过于频繁' } };
  await answer(refusal, () => WebPlatform.requestPhoneRegCheckCode('13800000000'));
  expect(vi.mocked(showTips)).toHaveBeenLastCalledWith('验证码发送过于频繁');
});

// The first answer shows the good path: `&amp;` in the order is turned back into `&` before the
// SDK gets it.
test('a player reads that his payment has failed if the platform sends no order', async () => {
  settings.system = 'android';
  const aliPay = vi.fn();
  vi.spyOn(SDKMgr, 'getSDK').mockReturnValue({ aliPay } as never);
  const pay = () => AliPayAppPurchases({ packageID: 1 } as Parameters<typeof AliPayAppPurchases>[0]);
  await answer({ code: 0, str: 'a&amp;b' }, pay);
  expect(aliPay).toHaveBeenCalledExactlyOnceWith('a&b');
  await answer({ code: 0, str: null }, pay);
  expect(vi.mocked(showTips)).toHaveBeenLastCalledWith('支付宝拉起失败，请重新支付');
});
