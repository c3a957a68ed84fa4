/*
 * Runs the client's account requests against a practice platform and hall that are started anew
 * for each test. `enter` signs in up to the hall and returns the player's id on the platform, so
 * two visits can be compared; `tipAfter` and `event` catch how the client reports everything else.
 * Tips and console lines are collected in two arrays shared by all tests. The SMS codes are read
 * from those console lines, and the same lines show whether a password or token was logged.
 */
import { inspect } from 'node:util';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { world } from '#server/core/players';
import { PlatformLoginAcount, PlatformLoginPhone, PlatformPhoneRegCheckCode } from '~/app/outside/entries';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallEvent } from '~/common/define/event_define';
import { HallConnection } from '~/common/net/connections';
import { type FormAnswer, HttpHelper, NO_ANSWER, serviceUrl } from '~/common/net/HttpHelper';
import { type FormFields, signed } from '~/common/net/signing';
import { showTips } from '~/common/ui/screens';
import { newUserInfo, session } from '~/config/state';
import { clock } from '~/engine/clock';
import { bus, type EventName, type Events } from '~/engine/events';
import { ports } from '~/engine/ports';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { WebPlatform } from '~/platform/web/WebPlatform';
import { enterHall, next } from './help/client';
import { practice, until } from './help/practice';

/** All tips that were shown. */
const tips: string[] = [];

// Done once for the whole file, while the servers and the user information are replaced before
// each test.
AccountInfo.init();
WebPlatform.init();

/** All lines written to a console. The practice platform prints its SMS codes there. */
const lines: string[] = [];
/**
 * The last matching line counts, since a phone may get several codes in one test. The code is the
 * last six characters of that line.
 */
const codeTo = (phone: string) => lines.findLast((line) => line.includes(`SMS to ${phone}`))!.slice(-6);

let servers: Awaited<ReturnType<typeof practice>>;
beforeEach(async () => {
  servers = await practice();
  // Emptied in place, because the mocks and helpers keep using the same two arrays.
  tips.length = lines.length = 0;
  vi.mocked(showTips).mockImplementation((tip) => void tips.push(tip));
  session.MyUserInfo = newUserInfo();
  // Objects are written out by `inspect`, so that a secret inside one is found as well.
  for (const method of ['info', 'warn', 'error', 'debug'] as const) {
    vi.spyOn(console, method).mockImplementation(
      (...parts) => void lines.push(parts.map((part) => (typeof part === 'string' ? part : inspect(part))).join(' ')),
    );
  }
});
afterEach(() => {
  vi.restoreAllMocks();
  // The clock is replaced by plain assignment, which `restoreAllMocks` does not undo.
  clock.date = Date.now;
  HallConnection.closeConnect();
  servers.close();
});

/** Signs in from scratch, and returns the player's id on the platform. */
async function enter(signIn: () => void) {
  // Drops the connection of the player before, so that the hall has to be entered again.
  HallConnection.closeConnect();
  const { userID } = (await enterHall(signIn))!;
  return world.players.get(userID)!.pid;
}

/** Sends a request, and returns the next tip. */
async function tipAfter(request: () => void) {
  // Without this an older tip would end the wait at once.
  tips.length = 0;
  request();
  await until(() => tips.length);
  return tips[0];
}

/**
 * Resolves for refusals too, so callers must look at the answer. It skips the client's own
 * handling and shows no tip.
 */
const post = (path: string, fields: FormFields) =>
  new Promise<FormAnswer>((resolve) =>
    HttpHelper.post(serviceUrl(path), signed(fields), (_, answer) => resolve(answer)),
  );

test('a guest signs in, and the next time his token does', async () => {
  const pid = await enter(() => WebHttpHelper.requestVisitorLogin());
  // The hall's server must know the session as the same player.
  expect(world.playerOf(session.SessionId)?.pid).toBe(pid);
  expect([session.MyUserInfo.pid, AccountInfo.platformUserId, AccountInfo.bindingInfo]).toEqual([pid, pid, false]);
  expect(session.MyUserInfo).toMatchObject({ phoneNumber: '0', isRealName: true, age: 30 });

  const { loginSign } = session.MyUserInfo;
  // Each of these visits uses the token from the visit before.
  for (let visit = 0; visit < 6; visit++)
    expect(await enter(() => WebHttpHelper.requestQuestLogin(pid, session.MyUserInfo.loginSign))).toBe(pid);
  // New tokens may never reach him.
  const { loginSign: kept } = session.MyUserInfo;
  // Here one token is used seven times, as if the client had lost all newer ones. It must stay
  // valid.
  for (let visit = 0; visit < 7; visit++)
    expect(await enter(() => WebHttpHelper.requestQuestLogin(pid, kept))).toBe(pid);
  // Signing in as a guest without a token makes a new player.
  expect(await enter(() => WebHttpHelper.requestVisitorLogin())).not.toBe(pid);
  expect(await tipAfter(() => WebHttpHelper.requestQuestLogin(pid, '0'))).toBe('登录已失效，请重新登录');
  expect(lines.join()).not.toContain(loginSign);
});

test("the player's id may come as a text", async () => {
  // Taken before the spy is set, otherwise the replacement would call itself.
  const { request } = ports;
  vi.spyOn(ports, 'request').mockImplementation(async (asked) => {
    const { status, text } = await request(asked);
    // Turns "pid":12 into "pid":"12". The session must still hold a number, since `toBe` does not
    // accept the text.
    return { status, text: text.replace(/"pid":(\d+)/, '"pid":"$1"') };
  });
  const pid = await enter(() => WebHttpHelper.requestVisitorLogin());
  expect(session.MyUserInfo.pid).toBe(pid);
});

test('a player keeps his token if the platform sends no new one', async () => {
  const pid = await enter(() => WebHttpHelper.requestVisitorLogin());
  const { loginSign } = session.MyUserInfo;
  const { request } = ports;
  vi.spyOn(ports, 'request').mockImplementation(async (asked) => {
    const { status, text } = await request(asked);
    // Removes the comma after the token too, so that the fields behind it remain valid JSON.
    return { status, text: text.replace(/"loginSign":"\w+",?/, '') };
  });
  expect(await enter(() => WebHttpHelper.requestQuestLogin(pid, loginSign))).toBe(pid);
  expect(session.MyUserInfo.loginSign).toBe(loginSign);
});

test('a session that the hall refuses is renewed without the player', async () => {
  const pid = await enter(() => WebHttpHelper.requestVisitorLogin());
  // The hall does not know this session. The client has to get a new one by itself, and the
  // changed value shows that it did.
  session.SessionId = 'too old';
  AccountInfo.sendLoginRequest('');
  await until(() => session.SessionId !== 'too old');
  expect(world.playerOf(session.SessionId)?.pid).toBe(pid);
});

/**
 * Resolves with the next event of this name and then stops listening. It must be called before the
 * event is sent: either ahead of the request, or right after it without an `await` in between, as
 * the answer arrives later.
 */
const event = <N extends EventName>(name: N) =>
  new Promise<Events[N]>((resolve) => {
    const handle = bus.on(name, (value) => {
      bus.off(handle);
      resolve(value);
    });
  });

/**
 * Asks for an SMS code and reads it from the console. Kind 1 is for binding, 2 for registering or
 * signing in by phone, 3 for recovering a password. The tip is awaited first, because the code is
 * printed before the answer comes.
 */
async function codeFor(phone: string, kind: 1 | 2 | 3) {
  expect(await tipAfter(() => WebHttpHelper.requestBindphoneSms(phone, kind))).toBe('验证码已发送');
  return codeTo(phone);
}

test('an account is created, recovered and given new passwords, and no password is stored or logged', async () => {
  const phone = '13811112222';
  const register = await codeFor(phone, 2);
  // The account name contains the separators of a form. It must arrive as one name and not as a
  // second `pid` field.
  const pid = await enter(() => WebHttpHelper.requestCreateAccount('pilot&pid=1', 'first pass', phone, register));
  expect([session.MyUserInfo.account, AccountInfo.bindingInfo]).toEqual(['pilot&pid=1', true]);

  // Returns a function, so that both `tipAfter` and `enter` can start the request themselves.
  const signInWith = (password: string) => () => WebHttpHelper.requestAccountLogin('pilot&pid=1', password);
  expect(await tipAfter(signInWith('wrong'))).toBe('账号或密码错误');
  expect(await enter(signInWith('first pass'))).toBe(pid);
  // Stores the name and number that the recovery below is compared with.
  await new Promise<void>((proven) => WebHttpHelper.requestRealName('张三', '110105199001011234', proven));

  const change = await codeFor(phone, 3);
  // Type 2 changes the password by phone and code, without an account name. Type 1, used further
  // down, relies on an identity that was proven just before.
  WebHttpHelper.requestForgetAccount('', 'second pass', phone, change, 2);
  expect(await event('NewPassword')).toMatchObject({ type: 2 });
  expect(await enter(signInWith('second pass'))).toBe(pid);

  const proof = await codeFor(phone, 3);
  // The wrong name is refused but does not use up the code: the next request succeeds with the
  // same `proof`.
  WebHttpHelper.requestFindpwd('pilot&pid=1', '李四', phone, proof, '110105199001011234');
  expect(await event('errsetPassWord')).toMatchObject({ type: 1 });
  WebHttpHelper.requestFindpwd('pilot&pid=1', '张三', phone, proof, '110105199001011234');
  await event('setPassWord');
  WebHttpHelper.requestForgetAccount('pilot&pid=1', 'third pass', '', '', 1);
  expect(await event('NewPassword')).toMatchObject({ type: 1 });
  // One proof allows one change, so the second try has to prove the identity again.
  expect(await tipAfter(() => WebHttpHelper.requestForgetAccount('pilot&pid=1', 'again', '', '', 1))).toBe(
    '请重新验证身份',
  );
  expect(await enter(signInWith('third pass'))).toBe(pid);
  // Searches the console, the session and the server's stored data. The depth is raised because
  // `inspect` stops after two levels by default.
  expect(`${lines}${inspect(session, { depth: 9 })}${world.store()}`).not.toMatch(/(first|second|third) pass/);
});

test('a guest adds a phone and an account name, and a phone belongs to one account', async () => {
  await enter(() => WebHttpHelper.requestAccountLogin('test', 'test1234'));
  const pid = await enter(() => WebHttpHelper.requestVisitorLogin());
  const taken = '13800000000';
  for (const [path, kind] of [
    ['/bind_phone.php', 1],
    ['/bind_account.php', 1],
    ['/register.php', 2],
  ] as const) {
    // Each form has a fresh code of the right kind, so the code is not what it is refused for.
    const form = { pid, phone: taken, phone_code: await codeFor(taken, kind), account: 'second' };
    expect([path, (await post(path, { ...form, pwd: 'x', confirm_pwd: 'x' })).code === 0]).toEqual([path, false]);
  }
  const bound = event('bindPhoneFailed');
  WebHttpHelper.requestBindPhone(taken, '1');
  expect(await bound).toBe(-2);

  const phone = '13811113333';
  // Starts waiting before the code is requested. `event` can be called after the request, because
  // nothing is awaited between the two.
  const binding = next(AccountInfo, 'bindingInfo');
  WebHttpHelper.requestBindPhone(phone, await codeFor(phone, 1));
  expect([await event('bingPhone'), await binding]).toEqual([true, true]);
  expect([session.MyUserInfo.phoneNumber, AccountInfo.bindingInfo]).toEqual([phone, true]);

  WebHttpHelper.requestBindAccount('guest', 'secret', phone, await codeFor(phone, 1));
  // Despite its name this event also reports success: type 2 means that the account name was
  // bound, as the sign-in below proves. Type 1 is a failed recovery.
  expect(await event('errsetPassWord')).toMatchObject({ type: 2 });
  expect(await enter(() => WebHttpHelper.requestAccountLogin('guest', 'secret'))).toBe(pid);
  // He has never given his name and number, so the password is recovered by any, but only with his own phone.
  for (const [to, answer] of [
    [taken, 'errsetPassWord'],
    [phone, 'setPassWord'],
  ] as const) {
    WebHttpHelper.requestFindpwd('guest', '张三', to, await codeFor(to, 3), '110105199001011234');
    expect(await event(answer)).toBeTruthy();
  }
  // A code works once. The first sign-in uses it up, and the second is refused with the same code.
  const code = await codeFor(phone, 2);
  const signIn = () => WebHttpHelper.requestPhoneLogin(phone, code);
  expect([await enter(signIn), await tipAfter(signIn)]).toEqual([pid, '验证码错误或已过期']);
});

test('a success is confirmed even if the platform sends no text with it', async () => {
  // Every request gets this bare answer, so the codes below need not be real, and the tips can
  // only be the client's own words.
  vi.spyOn(ports, 'request').mockResolvedValue({ status: 200, text: '{"code":0}' });
  const phone = '13811114444';
  const words: string[] = [];
  for (const request of [
    () => WebHttpHelper.requestBindphoneSms(phone, 1),
    () => WebHttpHelper.requestBindPhone(phone, '1'),
    () => WebHttpHelper.requestBindAccount('pilot', 'secret', phone, '1'),
    () => WebHttpHelper.requestForgetAccount('', 'secret', phone, '1', 2),
  ])
    words.push(await tipAfter(request));
  expect(words).toEqual(['验证码已发送', '绑定成功', '绑定成功', '密码修改成功']);
});

/**
 * Lets the next request reach the platform and take effect, but throws its answer away. Later
 * requests work normally again.
 */
function loseAnswer() {
  const { request } = ports;
  vi.spyOn(ports, 'request').mockImplementationOnce(async (asked) => {
    await request(asked);
    throw new Error('no network');
  });
}

test('a binding whose answer was lost is found at the next try', async () => {
  await enter(() => WebHttpHelper.requestVisitorLogin());
  const phone = '13811114444';
  for (const [bind, done] of [
    [(code: string) => WebHttpHelper.requestBindPhone(phone, code), 'bingPhone'],
    [(code: string) => WebHttpHelper.requestBindAccount('lost', 'secret', phone, code), 'errsetPassWord'],
  ] as const) {
    const code = await codeFor(phone, 1);
    // Must come after `codeFor`, whose own request would otherwise be the one that loses its
    // answer.
    loseAnswer();
    expect(await tipAfter(() => bind(code))).toBe(NO_ANSWER);
    const bound = event(done);
    // The same code is sent again. The platform has already bound the phone or account and must
    // report success instead of a used code.
    bind(code);
    expect(await bound).toBeTruthy();
  }
  expect(session.MyUserInfo).toMatchObject({ account: 'lost', phoneNumber: phone });
});

test('a phone that was bound without an answer is known once any other form was sent', async () => {
  await enter(() => WebHttpHelper.requestVisitorLogin());
  const phone = '13811117777';
  const code = await codeFor(phone, 1);
  loseAnswer();
  await tipAfter(() => WebHttpHelper.requestBindPhone(phone, code));
  // At first the hall tells the client about the binding.
  await until(() => AccountInfo.bindingInfo);
  // Not every hall reports it.
  AccountInfo.bindingInfo = false;
  // The code is wrong and the form is refused, yet the client must learn from the answer that the
  // phone is bound.
  await tipAfter(() => WebHttpHelper.requestBindAccount('pilot', 'secret', phone, 'wrong'));
  expect(AccountInfo.bindingInfo).toBe(true);
});

test("the practice platform refuses requests for somebody else's account", async () => {
  const pid = await enter(() => WebHttpHelper.requestAccountLogin('test', 'test1234'));
  const phone = '13800000000';
  // A valid code, but for binding. The cases below also try it for changing a password and for
  // signing in, where it must not count.
  const code = await codeFor(phone, 1);
  const { pid: stranger, userId } = world.createPlayer();
  // Forms with a wrong or empty token, without proof, or for a player who is not signed in. The
  // name `__proto__` is included because plain JavaScript objects already have a property of that
  // name.
  const cases: [path: string, fields: FormFields][] = [
    ['/login_sign.php', { pid, loginSign: phone }],
    ['/login_sign.php', { pid, loginSign: '' }],
    ['/login_wx.php', { openid: 'o123', unionid: 'u123' }],
    ['/change_pwd.php', { account: 'test', pwd: 'x', type: 1 }],
    ['/change_pwd.php', { pid, phone, phone_code: code, pwd: 'x', type: 2 }],
    ['/bind_phone.php', { pid: stranger, phone: '13811114444', phone_code: await codeFor('13811114444', 1) }],
    ['/idcardverify.php', { pid: stranger, name: '张三', card_no: '110105199001011234' }],
    ['/check_card.php', { userId, type: 3 }],
    ['/pay_wx.php', { pid: stranger, payId: 101 }],
    ['/gift_package.php', { userId, code: 'SKY666' }],
    ['/login.php', { phone, phone_code: code }],
    ['/login.php', {}],
    ['/register.php', { account: '__proto__', pwd: 'x', phone: '', phone_code: '' }],
  ];
  for (const [path, fields] of cases) {
    const { code, isSuccess } = await post(path, fields);
    // The services report success in two ways, by `code` or by `isSuccess`, and neither may
    // appear. The path is compared as well, so that a failure names its case.
    expect([path, code === 0 || isSuccess === true]).toEqual([path, false]);
  }
  // Goes around `signed`, which would replace the wrong signature.
  const unsigned = new Promise<FormAnswer>((resolve) =>
    HttpHelper.post(serviceUrl('/login.php'), { account: 'test', pwd: 'x', sign: 'x' }, (_, answer) => resolve(answer)),
  );
  expect((await unsigned).msg).toBe('签名错误');

  const late = await codeFor(phone, 2);
  // Moves the clock six minutes ahead, so a code of the right kind is refused only for its age.
  clock.date = () => Date.now() + 6 * 60_000;
  expect((await post('/login.php', { phone, phone_code: late })).code).toBe(1);
});

test('channels, phone numbers and gift codes use the service requests', async () => {
  await enter(() => WebHttpHelper.requestAccountLogin('test', 'test1234'));
  const byChannel = (token: string) => () => WebPlatform.requestQIanTangLogin(token);
  const channelPlayer = await enter(byChannel('one'));
  // Nothing is left of the player before him.
  expect(session.MyUserInfo).toMatchObject({ pid: channelPlayer, account: '', loginSign: '', isRealName: false });
  expect(await enter(byChannel('one'))).toBe(channelPlayer);
  // Listens before the request is sent, because the tip is awaited first and the event could have
  // passed by then.
  const failed = event(HallEvent.LOGIN_FAIL);
  expect(await tipAfter(byChannel(''))).toBe('登录失败');
  await failed;

  const phone = '13811115555';
  expect(await tipAfter(() => PlatformPhoneRegCheckCode(phone))).toBe('验证码已经发往您的手机,请查收');
  // For a new phone this creates an account with the phone number as its name, which the sign-in
  // by password below uses.
  const pid = await enter(() => PlatformLoginPhone(phone, codeTo(phone), 'a pass'));
  expect([pid === channelPlayer, session.MyUserInfo.phoneNumber, AccountInfo.bindingInfo]).toEqual([
    false,
    phone,
    true,
  ]);
  expect(await tipAfter(() => PlatformLoginAcount(phone, 'wrong'))).toBe('账号或密码错误');
  expect(await enter(() => PlatformLoginAcount(phone, 'a pass'))).toBe(pid);
  await tipAfter(() => PlatformPhoneRegCheckCode(phone));
  // Again a fresh code, but the phone has an account by now, so it cannot be registered twice.
  expect(await tipAfter(() => PlatformLoginPhone(phone, codeTo(phone), 'x'))).toBe('账号或手机号已被使用');

  const redeem = () => WebPlatform.requestGiftPackage(AccountInfo.userId, 'SKY666');
  // The elements are evaluated in order: the second request starts only after the first has shown
  // its tip.
  expect([await tipAfter(redeem), await tipAfter(redeem)]).toEqual(['礼品码兑换成功', '已经领取过了']);
});

test('the text of an unreadable answer is never shown or logged, and a lost one is reported to its sender', async () => {
  const { request } = ports;
  const results: unknown[] = [];
  const send = () =>
    HttpHelper.get(
      serviceUrl('/x?session=secret'),
      (ok, { msg }) => results.push(ok, msg),
      () => results.push('lost'),
    );
  // Statuses from 200 to 300 count as an answer, even if its text is unreadable. 199 and 301 count
  // as lost, just like a failed request.
  for (const [status, text] of [
    [200, 'secret'],
    [300, '{"msg":"fine"}'],
    [301, '{}'],
    [199, '{}'],
  ] as const) {
    ports.request = async () => ({ status, text });
    send();
  }
  ports.request = () => Promise.reject(new Error('secret'));
  send();
  // Two answers add two entries each, and three lost requests one each: 4 + 3 = 7.
  await until(() => results.length === 7);
  // Set back by hand, since the function was assigned and not spied on.
  ports.request = request;
  expect(results).toEqual([false, '服务器返回的数据无法识别', true, 'fine', 'lost', 'lost', 'lost']);
  // The word is in the address, in an answer and in an error, so none of the three may be logged.
  expect(lines.join()).not.toContain('secret');
});
