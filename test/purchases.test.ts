/*
 * Follows a purchase or payout from the tap to the SDK, web page or message it ends in. A fresh
 * practice server and a guest in the hall are set up before each test, while settings, session and
 * shell are shared objects that the tests change and the cleanup puts back. Tips and opened
 * screens land in one list, and calls to the native side in another, so the tests mostly wait for
 * an entry and then check the order. Payouts come in two steps, an authorisation that remembers
 * the offer and a callback that uses it, and several tests interrupt them in between.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { accountOf } from '#server/core/accounts';
import { world } from '#server/core/players';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import type { ChargeArgs } from '~/common/define/payChannels';
import type { NativeValue } from '~/common/native/appShell';
import { SDKMgr } from '~/common/native/SDKMgr';
import { shell } from '~/common/native/shell';
import { HallConnection } from '~/common/net/connections';

import { NO_ANSWER } from '~/common/net/HttpHelper';

import { openPrefab, showTips } from '~/common/ui/screens';

import { settings } from '~/config/settings';
import { newUserInfo, session } from '~/config/state';
import { Node } from '~/engine/node';
import { ports } from '~/engine/ports';
import { AliAuthApp, AppPurcharse } from '~/platform/payment/AppPurchaseRelate';
import { AppleCallBack } from '~/platform/payment/applePay';
import { buy } from '~/platform/payment/purchase';
import { adapters } from '~/platform/sdk/adapters';
import { PlatformThirdInit } from '~/platform/sdk/channels/SdkPlatform';
import { tenman_sdk } from '~/platform/sdk/channels/tenman_sdk';
import { payoutAccount } from '~/platform/sdk/payoutAccounts';
import { WebPlatform } from '~/platform/web/WebPlatform';
import { enterHall, next } from './help/client';
import { practice, until } from './help/practice';

/** The tips and the names of the screens that were shown. */
const shown: string[] = [];

AccountInfo.init();
PayInfo.init();
/**
 * A copy, since the tests write to the settings object itself. The cleanup assigns the values back
 * into that same object, which the program's modules hold too.
 */
const before = { ...settings };
const { APP_CHANNEL } = session;

let servers: Awaited<ReturnType<typeof practice>>;
/** All calls to the native side. */
let calls: [method: string, ...args: NativeValue[]][];

/** A guest in the hall. Some tests let him verify his name before he pays. */
beforeEach(async () => {
  // Both mocks write to the same list, so a test sees tips and screens in the order they appeared.
  vi.mocked(showTips).mockImplementation((tip) => void shown.push(tip));
  vi.mocked(openPrefab).mockImplementation((name) => void shown.push(name));
  servers = await practice();
  // Sends WeChat requests to the practice server as well.
  settings.wechatApi = settings.httpType + settings.serverHost;
  await enterHall();
  // Drops whatever entering the hall has shown, so each test starts with an empty list.
  shown.length = 0;
});
afterEach(async () => {
  Object.assign(settings, before);
  Object.assign(session, { APP_CHANNEL });
  Object.assign(shell, { HuoSdk: undefined, QuickSDK: undefined, ZmSdk: undefined });
  globalThis.appShell = undefined;
  HallConnection.closeConnect();
  await servers.close();
});

/** Runs the program in an app whose native side records all calls and answers some of them. */
function inApp(system: 'android' | 'ios', answers: Record<string, string> = {}) {
  Object.assign(settings, { system, isNative: true });
  calls = [];
  globalThis.appShell = {
    call(_class, method, args) {
      calls.push([method, ...args]);
      // A method without a prepared answer returns undefined.
      return answers[method];
    },
  };
  SDKMgr.sdk_map = adapters;
}

const coins = (channel: number | string, packageID = 101, productPrice = 6): ChargeArgs => ({
  channel,
  packageID,
  productPrice,
  productDes: `pack ${packageID}`,
});

test.each([
  ['no answer', () => Promise.reject(new Error('no network')), NO_ANSWER],
  ['nonsense', async () => ({ status: 200, text: '<html>' }), '服务器返回的数据无法识别'],
])('%s to the request whether the player may pay shows a message', async (_, answer, word) => {
  // Without a verified name in the session, the program asks the server whether the player may
  // pay; that is the request answered here.
  session.MyUserInfo.isRealName = false;
  vi.spyOn(ports, 'request').mockImplementationOnce(answer);
  buy(coins(1), new Node());
  await until(() => shown.length);
  expect(shown).toEqual([word]);
});

test('who may pay, and what opens for him', async () => {
  // With a verified name the age alone decides: 17 is refused, and an unknown age (NaN) passes.
  // Without one the server's answer decides and the age is ignored, so the last case opens the
  // shop at 17.
  const cases: [realName: boolean, mustProve: boolean, age: number, opened: string][] = [
    [true, true, 18, 'ChooseChargeLayer'],
    [true, false, 17, '未满18周岁，无法充值!'],
    [true, false, Number.NaN, 'ChooseChargeLayer'],
    [false, true, 30, 'realNameAuthenticationLayer'],
    [false, false, 17, 'ChooseChargeLayer'],
  ];
  for (const [realName, mustProve, age, opened] of cases) {
    session.MyUserInfo.isRealName = realName;
    session.MyUserInfo.age = age;
    // The server keeps its own record of the verified name, apart from the session. Setting it to
    // false is what makes the server demand the proof.
    accountOf(world.playerOf(session.SessionId)!).isRealName = !mustProve;
    buy(coins(0), new Node());
    // Taking the entry out leaves the list empty for the next case.
    expect(await until(() => shown.shift())).toBe(opened);
  }
});

test('a double tap sends one request whether the player may pay, and opens one purchase', async () => {
  session.MyUserInfo.isRealName = false;
  const asked = vi.spyOn(ports, 'request').mockClear();
  // The second round shows that the block on double taps ends once the purchase has opened;
  // otherwise no second request would follow.
  for (const times of [1, 2]) {
    buy(coins(0), new Node());
    buy(coins(0), new Node());
    await until(() => shown.length === times);
    expect(asked).toHaveBeenCalledTimes(times);
  }
  // Exchanges use another type of check.
  expect(asked.mock.lastCall?.[0].body).toContain('type=3');
});

test('each channel receives an order with its own price', async () => {
  settings.ch_Default = 9;
  const paid: Record<string, unknown>[] = [];
  const pay = (order: Record<string, unknown>) => void paid.push(order);
  const userdata = { uid: 'u1', t: '1', sign: 's', name: 'pilot' };
  // Both SDKs get the same pay function, so the orders of both channels gather in one list.
  shell.HuoSdk = { callback: null!, init() {}, login() {}, logout() {}, pay };
  const zm = { init() {}, getUserInfo: () => ({ userdata }), reportRoleStatus() {}, pay };
  shell.ZmSdk = { getInstance: () => zm };

  // The number is the total of orders after the channel's two purchases. The loop waits for one
  // less before the second purchase, so the two never overlap.
  for (const [channel, orders] of [
    ['a_194', 2],
    ['c_1', 4],
  ] as const) {
    session.APP_CHANNEL = channel;
    PlatformThirdInit();
    buy(coins(9, 101, 6), new Node());
    await until(() => paid.length === orders - 1);
    buy(coins(9, 102, 19.9), new Node());
    await until(() => paid.length === orders);
  }
  // The SDKs name their fields differently, so each value is read from whichever field the order
  // has.
  const bought = paid.map((order) => [
    order['order-product_name'] ?? order.feename,
    order['order-product_price'] ?? order.fee,
  ]);
  // Prices appear both as given and times a hundred. In floating point 19.9 * 100 is
  // 1989.9999999999998, so 1990 also proves that the product is rounded. The list is sorted
  // because the order of the channels doesn't matter.
  expect(bought.sort()).toEqual([
    ['pack 101', 6],
    ['pack 101', 600],
    ['pack 102', 19.9],
    ['pack 102', 1990],
  ]);
  for (const order of paid) expect(order['order-cp_order_id'] ?? order.extradata).toMatch(/^\w{32}$/);
});

test('in the app each channel passes the order of the payment service to its SDK', async () => {
  inApp('android');
  settings.IS_DEBUG_SHOP = false;
  // Channels come as numbers and as text, and both forms have to work.
  for (const [channel, method] of [
    ['1', 'wechatPay'],
    [2, 'aliPay'],
    ['10', 'miniAppPay'],
  ] as const) {
    AppPurcharse(coins(channel));
    await until(() => calls.at(-1)?.[0] === method);
  }
  // Both WeChat payments register the app id first, even the second time; Alipay needs no such
  // call.
  expect(calls).toEqual([
    ['wxInit', settings.wechatAppId],
    ['wechatPay', expect.stringMatching(/^{"appid":"wx.*"prepayid":".+"}$/)],
    ['aliPay', expect.stringMatching(/^pid=\d+&payId=101&no=\w+$/)],
    ['wxInit', settings.wechatAppId],
    ['miniAppPay', expect.stringContaining('payId=101'), expect.any(String)],
  ]);

  // No pack has this id, so the order itself is refused.
  AppPurcharse(coins(1, 9_999_999));
  expect(await until(() => shown.shift())).toBe('订单创建失败');
  AccountInfo.platformUserId = 0;
  AppPurcharse(coins(2));
  expect(await until(() => shown.shift())).toBe('支付宝拉起失败，请重新支付');
});

test('in a browser a payment that needs an app says so, and so does a refused order without a text', async () => {
  settings.IS_DEBUG_SHOP = false;
  for (const channel of [1, 2, 10]) {
    AppPurcharse(coins(channel));
    // There is no wait here: the message has to appear during the call, before any request is
    // answered.
    expect(shown.splice(0)).toEqual([expect.stringContaining('这里不能使用')]);
  }
  // A refusal without a text of its own falls back to a general message.
  vi.spyOn(ports, 'request').mockResolvedValueOnce({ status: 200, text: '{"isSuccess":false}' });
  WebPlatform.requestSoeasyOrderID(101, 6, () => {});
  expect(await until(() => shown.shift())).toBe('操作失败，请稍后重试！');
});

test('a payout that the player allowed while the hall was out of reach follows the next login', async () => {
  inApp('android');
  HallExternInfo.init();
  const send = vi.spyOn(HallConnection, 'send');
  // Counts payout requests alone, since a login sends other messages over the same connection.
  const payouts = () => send.mock.calls.filter(([code]) => code === CMD_HALL.PRESENT_TO_MONEY).length;
  adapters.ALiPay.aliAuth('authorisation', 9);
  HallConnection.closeConnect();
  // The account arrives while the connection is closed, so the payout must be kept and not sent
  // yet.
  adapters.ALiPay.authCallback('2088');
  expect(payouts()).toBe(0);
  // The first login sends the kept payout. The count stays at 1 after the second, which shows that
  // it was forgotten once sent.
  for (let login = 0; login < 2; login++) {
    await enterHall(() => HallConnection.reConnect());
    expect(payouts()).toBe(1);
  }
});

test('a test payment and a payment on the web page both end with the notice of the hall', async () => {
  // The wait begins before the payment, so the notice can't slip past.
  const notice = next(PayInfo, 'paymentNofity');
  AppPurcharse(coins('1'));
  expect((await notice)![0]).toMatchObject({ payID: 101, price: 600 });

  settings.ch_Default = 5;
  const opened = vi.spyOn(ports, 'openAddress');
  buy(coins(5, 102, 30), new Node());
  const [url] = (await until(() => opened.mock.calls[0]))!;
  expect(url).toBe(`http://${settings.serverHost}/mobilepay/pay/index?sessionid=${session.SessionId}&packageid=102`);
  expect(await (await fetch(url)).text()).toContain('30 元');
  const second = next(PayInfo, 'paymentNofity');
  const pay = (address: string) => fetch(address, { method: 'POST', body: new URLSearchParams({ pay: '1' }) });
  await pay(url);
  expect((await second)![0]).toMatchObject({ payID: 102, price: 3000 });
  // The page answers with the reason for a refusal, here a pack above the limit of 500 yuan for
  // one payment.
  const refused = await pay(url.replace('packageid=102', 'packageid=106'));
  expect(await refused.text()).toContain('支付失败：单笔金额不能超过500元');
});

test('WeChat signs a player in, or pays out the chosen offer', async () => {
  inApp('android', { getCode: 'code of the player' });
  // Replaced by an empty function, so payouts are recorded but not sent.
  const paidOut = vi.spyOn(HallExternInfo, 'sendPresentToMoney').mockImplementation(() => {});
  const { wechat, ALiPay } = adapters;
  const guest = session.MyUserInfo.pid;
  const asked = vi.spyOn(wechat, 'getToken');

  // WeChat reports -2 when the user cancels. Offer 7 must be forgotten then, or the plain sign-in
  // that follows would pay it out.
  wechat.wxLogin(7);
  wechat.loginCallback('-2');
  wechat.wxLogin();
  wechat.loginCallback('0');
  await until(() => session.MyUserInfo.pid !== guest);
  expect([paidOut.mock.calls, AccountInfo.nickName]).toEqual([[], '微信玩家']);
  // His account is saved with these.
  expect(session.MyUserInfo).toMatchObject({ loginType: 3, loginSign: expect.stringMatching(/./) });

  // A payment may have registered another app id, so the login has to register its own again, as
  // the last two calls show.
  wechat.wxInit('of a payment');
  wechat.wxLogin(8);
  expect(calls.slice(-2)).toEqual([['wxInit', settings.wechatAppId], ['wxLogin']]);
  // The callback comes twice, but the second must do nothing. The token is asked for twice in all:
  // once for the sign-in above and once here.
  wechat.loginCallback(0);
  wechat.loginCallback(0);
  await until(() => paidOut.mock.calls.length);
  expect(asked).toHaveBeenCalledTimes(2);
  AliAuthApp(9);
  await until(() => calls.at(-1)![0] === 'authV2');
  ALiPay.authCallback('2088');
  ALiPay.authCallback('2088');
  // Type 2 is the WeChat account and type 1 the Alipay account. Both are remembered after a
  // payout, but only for the same user id.
  const accounts = [payoutAccount(2), payoutAccount(1)];
  expect(accounts).toEqual([expect.any(String), '2088']);
  expect(paidOut.mock.calls).toEqual([
    [8, accounts[0], 2],
    [9, '2088', 1],
  ]);
  // The next player must enter his own account.
  AccountInfo.userId++;
  expect([payoutAccount(2), payoutAccount(1)]).toEqual([null, null]);
});

test('an authorisation that comes after the player has left pays out nothing', async () => {
  inApp('android', { getCode: 'code of the player' });
  const paidOut = vi
    .spyOn(HallExternInfo, 'sendPresentToMoney')
    .mockClear()
    .mockImplementation(() => {});
  const { wechat, ALiPay } = adapters;
  wechat.wxLogin(8);
  ALiPay.aliAuth('authorisation', 9);
  // Both authorisations are still open when the player leaves, and their callbacks arrive after
  // someone has entered the hall again.
  HallConnection.closeConnect();
  await enterHall();
  ALiPay.authCallback('2088');
  wechat.loginCallback(0);
  AliAuthApp(9);
  // Replacing the user info right after the call makes the answer to AliAuthApp come too late as
  // well. The one authV2 call expected below belongs to aliAuth above.
  session.MyUserInfo = newUserInfo();
  // Nothing visible marks the end of a payout that doesn't happen, so a fixed pause gives late
  // answers time to do harm.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect([paidOut.mock.calls, calls.filter(([method]) => method === 'authV2').length]).toEqual([[], 1]);
});

test('an authorisation by WeChat without a code shows a message', () => {
  // The native side may give the text "null" instead of an empty code; both count as no code. The
  // message depends on whether an offer was chosen.
  for (const code of ['', 'null']) {
    inApp('android', { getCode: code });
    for (const offer of [undefined, 7]) {
      adapters.wechat.wxLogin(offer);
      adapters.wechat.loginCallback('0');
    }
    expect(shown.splice(0)).toEqual(['登录失败', '微信授权没有完成，请重新兑换']);
  }
});

test('the Apple store sells the packages by name', () => {
  inApp('ios');
  // With a verified name and an adult age no request is needed, so the native call can be checked
  // right after the purchase.
  session.MyUserInfo.isRealName = true;
  session.MyUserInfo.age = 30;
  buy(coins(0, 22), new Node());
  expect(calls).toEqual([['testShow:andPID:', 'payitem_22', String(session.MyUserInfo.pid)]]);
  // Code 10 shows nothing although it carries a text, while 13 shows the text it brings.
  AppleCallBack('10', 'bought');
  AppleCallBack(13, 'failed');
  expect(shown).toEqual(['failed']);
});

test('a successful payment never shows a failure, even if the store sends no text', () => {
  AppleCallBack(14, '');
  for (const status of [true, false]) {
    // This SDK reports its result at once. With an empty message, the status alone must choose
    // between the texts for success and failure.
    shell.QuickSDK = { pay: (_, done) => done({ status, message: '' }) } as typeof shell.QuickSDK;
    tenman_sdk.pay(coins(9), 'order', '');
  }
  expect(shown).toEqual(['支付成功', '支付成功', '支付失败']);
});
