/*
 * Walks players through updating, signing in, paying and sharing in a simulated phone app, and
 * compares the outcome with the server's `world` and with the recorded calls of the screens. Each
 * test calls startApp before it loads a scene, then moves on with `tap`, `read` and `play`.
 * `session`, `ports` and the saved accounts are shared module state, so startApp clears what an
 * earlier player left. Several tests wrap `ports.request` to delay, break or change answers.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { accountOf } from '#server/core/accounts';
import { COINS, world } from '#server/core/players';
import { inviterOf } from '#server/hall/invitation';
import { UserInfoDataManager } from '~/account/UserInfoDataManager';
import { sendRegisterFast, wechatLogin } from '~/app/outside/entries';
import { publish } from '~/app/publish';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TX_WECHAT } from '~/common/datamodel/hall/HallExternInfo';
import { SDKMgr } from '~/common/native/SDKMgr';
import { shell } from '~/common/native/shell';
import { NO_ANSWER } from '~/common/net/HttpHelper';
import { canvas, loadScene, openPrefab, showBusy, showRewardLayer, showTips } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { online, session } from '~/config/state';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { bus } from '~/engine/events';
import { log } from '~/engine/log';
import { ports } from '~/engine/ports';
import { AliPayAppPurchases, WeiXinAppPurchases, YiAppPurchases } from '~/platform/payment/AppPurchaseRelate';
import { buy } from '~/platform/payment/purchase';
import { adapters } from '~/platform/sdk/adapters';
import { PlatformThirdInit } from '~/platform/sdk/channels/SdkPlatform';
import { payoutAccount } from '~/platform/sdk/payoutAccounts';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { WebPlatform } from '~/platform/web/WebPlatform';
import { MOODS, simulateApp } from './help/phoneApp';
import { connect, play, prepare, read, tap } from './help/visitor';

beforeAll(() => {
  prepare();
  publish({});
  settings.IS_DEBUG_SHOP = false;
  online.payChannel = 3;
  for (const level of ['warn', 'error'] as const) vi.spyOn(log.sink, level).mockImplementation(() => {});
  // A restart leads back to the update scene, as if the app had been launched again, and the mock
  // counts how often.
  ports.restartApp = vi.fn(() => void loadScene('hotUpdate'));
  ports.takePicture = async () => new Blob(['png']);
});
// Forgets the recorded calls only. The implementations set in beforeAll stay, so the log remains
// silent and restartApp still loads its scene.
beforeEach(() => void vi.clearAllMocks());

/** Restarts the SDKs in an app, on a device without saved accounts. */
function startApp(...app: Parameters<typeof simulateApp>) {
  connect(1);
  ports.store.removeItem('phoneApp.files');
  for (const account of UserInfoDataManager.getUserInfoList()) UserInfoDataManager.removeUserInfo(account);
  session.PARENT_ID = 0;
  simulateApp(...app);
  // SDKMgr outlives a test. Its fields are emptied once the new app is in place and before init,
  // so that no value of the previous app carries over.
  Object.assign(SDKMgr, { appVersion: undefined, deviceId: undefined, channel: undefined });
  SDKMgr.init(adapters);
}

test.each((['android', 'ios'] as const).flatMap((system) => MOODS.map((mood) => ({ system, mood }))))(
  'in an app for $system with the mood $mood, an invited player updates, signs in, pays and shares',
  async ({ system, mood }) => {
    const isAndroid = system === 'android';
    // In these two moods the checks at the end expect nothing at all: no reward, no inviter, no
    // restart and no tips. The other moods must bring the full result.
    const isHelpful = mood !== 'throwing' && mood !== 'silent';
    const inviter = world.createPlayer().userId;
    startApp(system, mood, inviter);
    loadScene(isAndroid ? 'hotUpdate' : 'login');
    // Without help from the app, the update on Android goes on only when the player taps. A slow
    // app gets a minute instead.
    if (isAndroid && !isHelpful) await tap('进入游戏');
    else if (mood === 'slow') await play(60);
    await tap('我已阅读并同意', '快速开始');
    await read('商城');

    const player = world.players.get(AccountInfo.userId)!;
    accountOf(player).isRealName = true;
    buy({ channel: 0, packageID: 101, productPrice: 6, productDes: '' }, canvas()!);
    if (isAndroid) await tap('支付宝支付');
    await play(20);
    // Taken before the picture is shared, so these are the rewards of the purchase alone.
    const rewards = vi.mocked(showRewardLayer).mock.calls.map(([list]) => list);

    const share = openPrefab('share')!;
    share.saveSharePic();
    await play(20);
    expect(rewards).toEqual(isHelpful ? [[{ goodsID: COINS, goodsCount: 1_320_000 }]] : []);
    expect(inviterOf(player).userId).toBe(isHelpful ? inviter : 0);
    // The condition becomes a count: 1 in a helpful Android app, 0 in the other runs.
    expect(ports.restartApp).toHaveBeenCalledTimes(Number(isAndroid && isHelpful));
    // An app that can't report its version seems unable to save pictures.
    const saved = mood === 'slow' ? ['未收到保存结果，请到相册中查看！', '保存相册成功'] : ['保存相册成功'];
    const words = isAndroid ? saved : ['购买成功', ...saved];
    // The set drops repeated tips but keeps the order in which they first appeared. A slow iOS
    // app, for example, must show three texts, beginning with the purchase.
    expect([...new Set(vi.mocked(showTips).mock.calls.flat())]).toEqual(isHelpful ? words : []);
  },
);

test('nobody can pay twice while an order is made: the screen is covered until each answer, and after none', async () => {
  startApp('android');
  loadScene('login');
  await tap('我已阅读并同意', '快速开始');
  await read('商城');
  const { request } = ports;
  let isBroken = false;
  // The second before each answer is the time in which the cover can be seen. `isBroken` is read
  // after the wait, and the inner loop below assigns this same variable.
  ports.request = async (asked) => {
    await clock.wait(1);
    if (isBroken) throw new Error('no network');
    return request(asked);
  };
  // Looks at the covers of all orders so far, so one left behind by an earlier order would also
  // fail a later check.
  const isCovered = () => vi.mocked(showBusy).mock.results.some(({ value }) => value.isValid);
  const purchase = { channel: 0, packageID: 101, productPrice: 6, productDes: '' };
  const orders = [
    WeiXinAppPurchases,
    AliPayAppPurchases,
    YiAppPurchases,
    () => WebPlatform.requestQiDianOrderID(101, 6, () => {}),
  ];
  for (const order of orders)
    for (isBroken of [false, true]) {
      order(purchase);
      await play(0.5);
      // After 0.5 seconds the answer is still on its way. At 2.5 seconds it has come or failed,
      // and the cover must be gone in both cases.
      expect(isCovered()).toBe(true);
      await play(2);
      expect(isCovered()).toBe(false);
    }
});

/** Changes the platform's answers for one path. */
function answerFor(path: string, change: (answer: Record<string, unknown>) => object) {
  // Wraps the request that is installed at this moment, so several calls add up, each for its own
  // path.
  const { request } = ports;
  ports.request = async (asked) => {
    const answer = await request(asked);
    return asked.url.includes(path) ? { ...answer, text: JSON.stringify(change(JSON.parse(answer.text))) } : answer;
  };
}

test('a player who signs in by WeChat gets the same account again, without a token from the platform', async () => {
  startApp('android');
  answerFor('/login_wx.php', ({ code, msg, session, pid }) => ({ code, msg, session, pid }));
  loadScene('login');
  await play(1);
  wechatLogin();
  await read('商城');
  // Payouts go to the same WeChat account, without a further authorisation.
  expect(payoutAccount(TX_WECHAT)).toMatch(/./);
  const { userId } = AccountInfo;
  // The first round only returns to the login. The second also runs init again, as at a new start,
  // and the account must survive that too.
  for (const restart of [() => {}, () => UserInfoDataManager.init()]) {
    restart();
    loadScene('login');
    await read(`ID_${userId}`);
    // Without this the last check could pass on the old value, even if nobody had signed in.
    AccountInfo.userId = 0;
    await tap('快速开始');
    await read('商城');
    expect(AccountInfo.userId).toBe(userId);
  }
});

test('a WeChat player whose token the platform refuses is asked by WeChat at his next tap', async () => {
  startApp('android');
  loadScene('login');
  await play(1);
  wechatLogin();
  await read('商城');
  const { userId } = AccountInfo;
  // The server forgets the tokens while the client still holds its own, so the next sign-in is
  // refused.
  accountOf(world.players.get(userId)!).tokens = [];
  loadScene('login');
  await tap('快速开始');
  await read('登录已失效，请重新登录');
  // The test does not call wechatLogin again: the ordinary button has to lead there by itself.
  await tap('快速开始');
  await read('商城');
  expect(AccountInfo.userId).toBe(userId);
});

test('a sign-in by WeChat stops the countdown, and counts no more once the player has chosen to be a guest', async () => {
  // WeChat answers after 8 seconds.
  startApp('android', 'slow');
  loadScene('login');
  await tap('我已阅读并同意', '快速开始');
  await read('商城');
  const { userId } = AccountInfo;
  const { pid } = session.MyUserInfo;
  session.isFastLogin = true;
  loadScene('login');
  await play(1);
  wechatLogin();
  await play(7);
  // Seven seconds after wechatLogin, WeChat's answer is still one second away, so only a countdown
  // that went on could have left the login by now.
  expect(director.scene?.name).toBe('login');
  // He is still being signed in when WeChat answers.
  const { request } = ports;
  // The guest's sign-in takes 5 seconds, longer than the one second left until WeChat answers, so
  // the two overlap.
  ports.request = async (asked) => {
    if (asked.url.includes('/login_sign.php')) await clock.wait(5);
    return request(asked);
  };
  await tap('快速开始');
  await read('商城');
  // Gives the late answer time to do harm: neither the player nor his `pid` may have changed
  // afterwards.
  await play(10);
  expect([AccountInfo.userId, session.MyUserInfo.pid]).toEqual([userId, pid]);

  // During the game the app may change the player. The login forgets the last one first.
  const players = new Set([userId]);
  for (const changePlayer of [wechatLogin, sendRegisterFast]) {
    vi.mocked(loadScene).mockClear();
    changePlayer();
    // The old hall may still be open, so reading it at once would prove little. 15 seconds cover
    // WeChat's 8 and the 5 of a delayed sign-in.
    await play(15);
    await read('商城');
    players.add(AccountInfo.userId);
    expect(vi.mocked(loadScene).mock.calls).toEqual([['login'], ['hallLayer']]);
  }
  // The first guest and the two changes must give three different players.
  expect(players.size).toBe(3);
});

test('a player who has agreed in WeChat cannot become a guest while he waits, only after a failure', async () => {
  startApp('android');
  // Guest registrations are counted but not sent, so the player stays at the login after each
  // failure.
  const signUp = vi.spyOn(WebHttpHelper, 'requestVisitorLogin').mockImplementation(() => {});
  const { request } = ports;
  let failing = '';
  ports.request = async (asked) => {
    if (/login_wx|userinfo/.test(asked.url)) await clock.wait(3);
    if (failing && asked.url.includes(failing)) throw new Error('no network');
    return request(asked);
  };
  // Each path fails in its own round, because the wrapper reads this variable at every request.
  // '/login_wx.php' is no part of '/login_wx_token.php', so the third round gets past the token.
  for (failing of ['/login_wx_token.php', '/sns/userinfo', '/login_wx.php', '']) {
    loadScene('login');
    await tap('我已阅读并同意');
    wechatLogin();
    // The first answer takes 3 seconds, so the tap after 2 falls into the wait and must not
    // register a guest.
    await play(2);
    await tap('快速开始');
    expect(signUp).not.toHaveBeenCalled();
    await read(failing ? NO_ANSWER : '商城');
    if (!failing) break;
    await tap('快速开始');
    expect(signUp).toHaveBeenCalledOnce();
    signUp.mockClear();
  }
  // The clearing before each test would leave the stub in place, and later guests could not
  // register.
  signUp.mockRestore();
});

test('the picture of a WeChat player whom the platform refuses is not shown for the next one', async () => {
  startApp('android');
  // WeChat names a picture before the platform refuses the player, so there is one that could
  // wrongly stay.
  answerFor('/sns/userinfo', (answer) => ({ ...answer, headimgurl: 'https://pictures/his.png' }));
  answerFor('/login_wx.php', () => ({ code: 5, msg: '账号已冻结' }));
  loadScene('login');
  await play(1);
  wechatLogin();
  await play(2);
  expect(vi.mocked(showTips).mock.calls.flat()).toEqual(['账号已冻结']);
  await tap('我已阅读并同意', '快速开始');
  await read('商城');
  expect(session.WX_HEAD_URL).toBe('');
});

test("a distribution channel's player, who has no token, is signed in by his channel each time, and stays bound", async () => {
  startApp('android');
  const login = vi.fn(() => {
    // Some apps send numbers as texts.
    const result = { status: '2', msg: '登录成功', user_token: 'token', mem_id: '5' };
    clock.after(1, () => shell.HuoSdk!.callback.login(result));
  });
  session.APP_CHANNEL = 'a_194';
  loadScene('login');
  await tap('我已阅读并同意', '快速开始');
  await read('第三方登录失败');
  // The SDK comes late, even after the app has asked for its start.
  PlatformThirdInit();
  // The client has to fill in `callback` before login answers a second later, since the answer is
  // delivered through it.
  shell.HuoSdk = { callback: null!, init() {}, login, logout() {}, pay() {} };
  const players: number[] = [];
  for (let visit = 0; visit < 3; visit++) {
    await tap('快速开始');
    await read('商城');
    players.push(AccountInfo.userId);
    if (visit === 0) {
      session.MyUserInfo.account = 'pilot';
      bus.fire('bingPhone', true);
    }
    // On the first visit the name has just been set. The later visits show that the binding was
    // kept by the server.
    expect(session.MyUserInfo.account).toBe('pilot');
    loadScene('login');
    await read('快速开始');
  }
  expect(players).toEqual(Array(3).fill(players[0]));
  expect(login).toHaveBeenCalledTimes(3);
  // He closes the SDK's window, and signs in as a guest.
  login.mockImplementationOnce(() => {});
  // This tap opens a window that never reports, so the channel's sign-in is still pending when the
  // guest registers.
  await tap('快速开始');
  sendRegisterFast();
  await read('商城');
  players.push(AccountInfo.userId);
  // The SDK itself lets players change the account. Its first report may still belong to that window.
  for (const user_token of ['late', 'another']) {
    shell.HuoSdk.callback.login({ status: 2, msg: '', user_token, mem_id: '6' });
    await play(2);
  }
  await read('商城');
  // The list now holds the channel's player and the guest, and the changed account must be neither
  // of them.
  expect(players).not.toContain(AccountInfo.userId);
});
