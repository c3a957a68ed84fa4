/*
 * Signs players in through the login scene and its forms against a practice server, and checks
 * what is saved about their accounts. A sign-in counts as done when the hall's scene is loaded,
 * which the tests read from the recorded calls of loadScene. Game time moves by director.step,
 * while answers of the server are awaited with until, so many tests alternate between the two. The
 * server and its accounts last for the whole run, whereas the saved accounts, the session's user
 * and the count of visits are reset before each test.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { accountOf, admit, byName } from '#server/core/accounts';
import { world } from '#server/core/players';
import { onlineConfig } from '#server/platform/texts';
import { SmsCodeButton } from '~/account/form/SmsCodeButton';
import { realNameAuthenticationLayer } from '~/account/realNameAuthenticationLayer';
import { signOut } from '~/account/signOut';
import { UserInfoDataManager } from '~/account/UserInfoDataManager';
import { Hall } from '~/app/program';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { HallConnection } from '~/common/net/connections';
import { loadScene, openPrefab, type ScreenName } from '~/common/ui/screens';
import { popNormalWindow } from '~/common/ui/tips/popNormalWindow';
import { prefabs_tips } from '~/common/ui/tips/prefabs_tips';
import { settings } from '~/config/settings';
import { newUserInfo, online, session, WECHAT } from '~/config/state';
import type { Component } from '~/engine/component';
import { director } from '~/engine/director';
import { bus } from '~/engine/events';
import { log } from '~/engine/log';
import { ports, type Socket } from '~/engine/ports';
import { presence } from '~/engine/presence';
import { Button } from '~/engine/widgets/button';
import { Label } from '~/engine/widgets/label';
import { Toggle } from '~/engine/widgets/toggle';
import { accountLogin } from '~/login/accountLogin';
import { chooseAccount } from '~/login/chooseAccount';
import { login } from '~/login/login';
import { phoneLogin } from '~/login/phoneLogin';
import { loadOnlineConfig } from '~/platform/web/onlineConfig';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { practice, until } from './help/practice';

/** How often the hall was loaded. */
const visits = () => vi.mocked(loadScene).mock.calls.filter(([name]) => name === 'hallLayer').length;

/**
 * One server serves all the tests, so accounts that a test creates or changes stay that way for
 * those after it.
 */
let servers: Awaited<ReturnType<typeof practice>>;
beforeAll(async () => {
  vi.spyOn(log.sink, 'warn').mockImplementation(() => {});
  servers = await practice();
  await Hall.init();
});
afterAll(() => servers.close());

beforeEach(() => {
  // Forgets the recorded calls but keeps the replaced function, so that visits() starts at zero in
  // each test.
  vi.mocked(loadScene).mockClear();
  session.isFastLogin = true;
  session.MyUserInfo = newUserInfo();
  for (const account of UserInfoDataManager.getUserInfoList()) UserInfoDataManager.removeUserInfo(account);
});

/**
 * Accepts a class whatever its constructor takes, abstract ones included, since it is just used to
 * look up components.
 */
type Kind<T> = abstract new (...args: never[]) => T;
/**
 * Takes the last match, because an older window of the same kind may still be in the scene.
 * Without a scene or a match the result is undefined, which makes it usable as a condition for
 * until.
 */
const shown = <T extends Component>(kind: Kind<T>) => director.scene?.getComponentsInChildren(kind).at(-1);
/** Waits for a text in a tip or a form. */
const untilShown = (word: string) =>
  until(() => director.scene!.getComponentsInChildren(Label).some(({ text }) => text === word));

/**
 * The short step lets the new scene run a frame before a test uses its fields.
 */
function openLogin() {
  loadScene('login');
  director.step(0.1);
  return shown(login)!;
}

/**
 * The prefab may appear later than the call that opens it, so its component is awaited; another
 * frame then passes before the form is used.
 */
async function open<T extends Component>(name: ScreenName, kind: Kind<T>) {
  openLogin();
  openPrefab(name);
  const screen = await until(() => shown(kind));
  director.step(0.1);
  return screen;
}

test('a guest signs in, and his next visit signs him in by itself', async () => {
  const first = openLogin();
  first.onClickGuestLogin();
  // Without the tick at the agreement a click must lead to this message and to no sign-in.
  await untilShown('请勾选用户协议！');
  first.m_xieyi.toggle();
  first.onClickGuestLogin();
  await until(() => visits() === 1);
  const { userId } = AccountInfo;
  expect(ports.store.getItem('userInfo0')).toContain(`"userID":${userId}`);
  // The record in the plain store names the user but must not contain his token, which is kept in
  // the store for secrets.
  expect(ports.store.getItem('userInfo0')).not.toContain(session.MyUserInfo.loginSign);

  // Reads the accounts from storage again, as a newly started page would.
  UserInfoDataManager.init();
  const second = openLogin();
  expect(second.m_accountLabel.text).toBe(`ID_${userId}`);
  // Cleared so that the comparison further down proves a new sign-in and doesn't just find the old
  // number.
  AccountInfo.userId = 0;
  // A page that nobody sees doesn't sign in: the player may be playing on another device.
  presence.hide();
  for (let second = 0; second < 7; second++) director.step(1);
  presence.show();
  // Five steps show 5s down to 1s, and the sixth signs in. The seven hidden seconds would have
  // been enough for that, so a countdown that ran on would fail at the first step.
  for (const left of [5, 4, 3, 2, 1]) {
    director.step(1);
    expect(second.m_timeLabel.text).toBe(`${left}s`);
  }
  director.step(1);
  await until(() => visits() === 2);
  expect(AccountInfo.userId).toBe(userId);

  signOut();
  director.step(0.1);
  const back = shown(login)!;
  // After a sign-out on purpose the saved account must not start the countdown again, or the
  // player would be back in the hall at once.
  director.step(1);
  expect([back.m_timeLabel.node.active, HallConnection.isConnected()]).toEqual([false, false]);
});

test('a player who turns to the customer service finds it in his browser, and is not signed in meanwhile', () => {
  // A saved account is what starts the countdown, so without one this test would prove nothing.
  UserInfoDataManager.refreshUserInfo({ userID: 5, pid: 5, loginSign: 'token' });
  const opened = vi.spyOn(ports, 'openAddress');
  const signIn = vi.spyOn(WebHttpHelper, 'requestQuestLogin');
  const scene = openLogin();
  director.step(1);
  scene.onClickKefu();
  // Seven more steps go beyond the six that a countdown needs, so it must have been stopped by the
  // click.
  for (let second = 0; second < 7; second++) director.step(1);
  expect([opened.mock.calls, signIn.mock.calls]).toEqual([[[settings.customerService]], []]);
  // No hook in these tests restores spies, so those that would disturb others are restored by
  // hand.
  for (const spy of [opened, signIn]) spy.mockRestore();
});

test('an answer to a binding that arrives after the player has left saves no account', () => {
  bus.fire('bingPhone', true);
  expect(UserInfoDataManager.getUserInfoList()).toEqual([]);
});

test.each([
  [
    "a platform that doesn't answer",
    '服务器没有响应，请检查网络后重试！',
    () => vi.spyOn(settings, 'serverHost', 'get').mockReturnValue('localhost:1'),
  ],
  [
    'an unreachable hall',
    '服务器连接失败，请检测网络！',
    () => vi.spyOn(settings, 'ServerPort', 'get').mockReturnValue(1),
  ],
  ['a refused session', '登录已失效，请重新登录', () => vi.spyOn(world, 'playerOf').mockReturnValue(undefined)],
])('%s shows a message, and the next attempt works', async (_, word, fail) => {
  // The fault is put in place after the scene has opened, so it hits the sign-in and not the start
  // of the scene.
  const scene = openLogin();
  scene.m_xieyi.toggle();
  const fault = fail();
  scene.onClickGuestLogin();
  await untilShown(word);
  director.step(0.1);
  // The message may be on the screen, but no tip may keep its m_bgLayer active once the attempt
  // has failed.
  expect(director.scene!.getComponentsInChildren(prefabs_tips).some(({ m_bgLayer }) => m_bgLayer.active)).toBe(false);
  fault.mockRestore();
  scene.onClickGuestLogin();
  await until(() => visits() === 1);
});

test.each([false, true])(
  'a session that the hall refuses is replaced once, without a message; by the same one: %s',
  async (isSame) => {
    const scene = openLogin();
    scene.m_xieyi.toggle();
    // One lookup fails and the next works, so the hall refuses the first session and accepts the
    // second, even where both have the same id.
    vi.spyOn(world, 'playerOf').mockReturnValueOnce(undefined);
    const { openSession } = world;
    let session = '';
    const sessions = vi.spyOn(world, 'openSession').mockImplementation((player) => {
      // Opens a session on the first call. After that the same id is returned if isSame is true,
      // and a new one otherwise. Code that reacts just to a change of the id would hang in the
      // first case.
      if (!session || !isSame) session = openSession.call(world, player);
      return session;
    });
    scene.onClickGuestLogin();
    await until(() => visits() === 1);
    // One session for the sign-in and one to replace it. More would mean that the client keeps
    // asking after a refusal.
    expect(sessions).toHaveBeenCalledTimes(2);
    sessions.mockRestore();
  },
);

test('after a connection lost at the login the next attempt works, even with the same session', async () => {
  const scene = openLogin();
  scene.m_xieyi.toggle();
  const { openSession } = world;
  let session = '';
  const sessions = vi.spyOn(world, 'openSession').mockImplementation((player) => {
    // Opens a session once and hands out the same id from then on, so the second attempt can't be
    // told from the first by its session.
    session ||= openSession.call(world, player);
    return session;
  });
  // The connection is lost at the very moment at which the login should be sent, so no answer can
  // arrive.
  vi.spyOn(AccountInfo, 'sendSimulatorLoginRequest').mockImplementationOnce(() => HallConnection.lose());
  scene.onClickGuestLogin();
  await untilShown('服务器连接失败，请检测网络！');
  scene.onClickGuestLogin();
  await until(() => visits() === 1);
  sessions.mockRestore();
});

test('a hall that opens a connection and then stays silent is given up, and the next attempt works', async () => {
  const scene = openLogin();
  scene.m_xieyi.toggle();
  const silent: Socket = { onopen: null, onmessage: null, onerror: null, onclose: null, send() {}, close() {} };
  vi.spyOn(ports, 'openSocket').mockReturnValueOnce(silent);
  scene.onClickGuestLogin();
  // The client has to attach its handler first; then the test opens the socket by hand, and
  // nothing ever comes through it.
  await until(() => silent.onopen);
  silent.onopen!();
  // Nine seconds are enough for the client to give up a hall that doesn't answer.
  for (let seconds = 0; seconds < 9; seconds++) director.step(1);
  await untilShown('游戏连接超时，请重新登录！');
  scene.onClickGuestLogin();
  await until(() => visits() === 1);
});

test('a guest who is refused can try again or start a new account, and keeps the old one', async () => {
  UserInfoDataManager.refreshUserInfo({ userID: 5, pid: 5, loginSign: 'expired' });
  const scene = openLogin();
  // A saved account stands for an agreement given earlier, so the box is ticked from the start.
  expect(scene.m_xieyi.isChecked).toBe(true);
  // First the platform can't be reached at all. This must end in a message about the network and
  // not in the question of what to do with the account.
  const platform = vi.spyOn(settings, 'serverHost', 'get').mockReturnValue('localhost:1');
  scene.onClickGuestLogin();
  await untilShown('服务器没有响应，请检查网络后重试！');
  platform.mockRestore();
  scene.onClickGuestLogin();
  // Set after the click, so the calls counted are those made from the window and not the first
  // sign-in.
  const refused = vi.spyOn(WebHttpHelper, 'requestQuestLogin');
  (await until(() => shown(popNormalWindow))).onClicOk();
  expect(refused.mock.calls.map(([pid]) => pid)).toEqual([5]);
  // The window that was confirmed has to make room for the one of the next refusal, so a valid one
  // is awaited before it is used.
  await until(() => shown(popNormalWindow)?.isValid);
  // A page that can't store tokens would no longer know him after a restart.
  const restart = vi.spyOn(ports, 'restartApp').mockImplementation(() => {});
  ports.keepsSecrets = false;
  shown(popNormalWindow)!.onClicOk();
  // Set back right after the click, since the choice between a retry and a restart is made during
  // it. The counts show a second request and no restart.
  ports.keepsSecrets = true;
  expect([restart.mock.calls.length, refused.mock.calls.length]).toEqual([0, 2]);
  await until(() => shown(popNormalWindow)?.isValid);
  // Another window may have a newer token, which only a start reads.
  shown(popNormalWindow)!.onClicOk();
  // With a store for tokens the same button restarts the page and asks the platform no further.
  // The restart is replaced by an empty function, so the scene stays usable below.
  expect([restart.mock.calls.length, refused.mock.calls.length, visits()]).toEqual([1, 2, 0]);
  scene.onClickGuestLogin();
  (await until(() => shown(popNormalWindow))).onClickCancel();
  await until(() => visits() === 1);
  // Cancelling has started a new account next to the refused one, which must not be lost.
  expect(UserInfoDataManager.getUserInfoList().map(({ userID }) => userID)).toEqual([5, AccountInfo.userId]);
});

test('a sign-in that knows no picture leaves the one that the hall has', async () => {
  const player = world.createPlayer();
  const { userId: userID, pid } = player;
  UserInfoDataManager.refreshUserInfo({ userID, pid, loginSign: admit(player, 'here').token });
  const scene = openLogin();
  // Left by a form that was refused.
  session.MyUserInfo.loginType = WECHAT;
  settings.system = 'android';
  const sent = vi.spyOn(AccountInfo, 'sendSetPlatformFaceRequest');
  scene.onClickGuestLogin();
  await until(() => visits() === 1);
  // Put back before the check, because settings are shared and a failure would leave the system
  // changed.
  settings.system = 'browser';
  expect(sent).not.toHaveBeenCalled();
});

test('a guest whom the hall refuses keeps his account, even if the platform accepts each token only once', async () => {
  const player = world.createPlayer();
  const { userId: userID, pid } = player;
  UserInfoDataManager.refreshUserInfo({ userID, pid, loginSign: admit(player, 'here').token });
  const scene = openLogin();
  // Runs while the platform signs the player in: it drops all his tokens but the last and returns
  // a session that the hall refuses. The saved token may be worthless from then on, so the new one
  // has to be kept although the sign-in fails.
  const admitted = vi.spyOn(world, 'openSession').mockImplementation(() => {
    accountOf(player).tokens.splice(0, accountOf(player).tokens.length - 1);
    return 'unknown to the hall';
  });
  scene.onClickGuestLogin();
  await untilShown('登录已失效，请重新登录');
  admitted.mockRestore();
  scene.onClickGuestLogin();
  await until(() => visits() === 1);
  // The same number shows that he got in with his old account and not with a new one.
  expect(AccountInfo.userId).toBe(userID);
});

test('a player whose name is not verified must verify it first', async () => {
  const form = await open('accountLogin', accountLogin);
  form.m_accountEditBox.text = 'newcomer';
  form.m_passwordEditBox.text = 'wrong';
  form.onClickSubmit();
  await untilShown('账号或密码错误');
  form.m_passwordEditBox.text = 'test1234';
  form.onClickSubmit();

  const check = await until(() => shown(realNameAuthenticationLayer));
  // Without a close button there is no way around the form.
  expect(check.closeBtnNode.active).toBe(false);
  // The hall may send its rooms again.
  ServerInfo.setNodeItemList(ServerInfo.nodeItemList);
  // A second list of rooms must not put a second form on top of the first.
  expect(director.scene!.getComponentsInChildren(realNameAuthenticationLayer)).toHaveLength(1);
  const year = new Date().getFullYear();
  // Each row breaks one rule. The name in the second contains a space, the card in the third has
  // 30 February as its date of birth, and that in the fourth has 17 characters instead of 18.
  const cases = [
    ['', '', '请输入姓名'],
    ['李 雷', '110101199001010011', '姓名必须为中文'],
    ['李雷', '110101199002300011', '身份证格式有误'],
    ['李雷', '11010119900101001', '身份证格式有误'],
  ];
  for (const [name, card, word] of cases) {
    check.m_name_edit.text = name!;
    check.m_id_edit.text = card!;
    check.onClickSubmit();
    await untilShown(word!);
  }
  check.m_name_edit.text = '阿·李';
  // The birthday is 1 January, so the age is the difference of the years on whatever day the test
  // runs: 17 here and 18 further down. The last character may be a small x.
  check.m_id_edit.text = `110101${year - 17}0101001x`;
  check.onClickSubmit();
  const warning = await until(() => shown(popNormalWindow));
  expect(warning.m_label.text).toContain('未满18周岁');
  warning.onClickCancel();
  check.m_id_edit.text = `110101${year - 18}0101001x`;
  check.onClickSubmit();
  await until(() => visits() === 1);
  expect(session.MyUserInfo).toMatchObject({ isRealName: true, age: 18 });
});

test('a proof of the name whose answer was lost counts at the next try, with the age on that card', async () => {
  openLogin();
  const player = world.createPlayer();
  accountOf(player).isRealName = false;
  Object.assign(session.MyUserInfo, { pid: player.pid, loginSign: admit(player, 'here').token });
  await new Promise((renewed) => WebHttpHelper.requestSession(renewed));
  const { request } = ports;
  // The first proof reaches the platform, which accepts it, but its answer is thrown away. Later
  // proofs are told that the account is already verified, and other requests pass unchanged.
  const platform = vi.spyOn(ports, 'request').mockImplementation(async (asked) => {
    if (!asked.url.includes('/idcardverify.php')) return request(asked);
    if (accountOf(player).isRealName) return { status: 200, text: '{"code":1,"msg":"该账号已实名认证"}' };
    await request(asked);
    throw new Error('no network');
  });
  UIManager.showRealName(() => {});
  const form = await until(() => shown(realNameAuthenticationLayer));
  form.m_name_edit.text = '李雷';
  const year = new Date().getFullYear();
  // The first round ends when the platform has the proof and the button works again, the second
  // when the form has closed.
  for (const [age, isDone] of [
    [20, () => accountOf(player).isRealName && !form.m_submit.isDeaf],
    [40, () => !form.isValid],
  ] as const) {
    form.m_id_edit.text = `110101${year - age}0101001x`;
    form.onClickSubmit();
    await until(isDone);
  }
  // The age must come from the card that the platform accepted, 20, and not from the second card,
  // which would give 40.
  expect(session.MyUserInfo).toMatchObject({ isRealName: true, age: 20 });
  platform.mockRestore();
});

test('a player whom the platform knows without a token can close the form for his name after a lost answer', async () => {
  openLogin();
  UIManager.showRealName(() => {});
  const form = await until(() => shown(realNameAuthenticationLayer));
  form.m_name_edit.text = '李雷';
  form.m_id_edit.text = '11010119900101001x';
  vi.spyOn(ports, 'request').mockRejectedValueOnce(new Error('no network'));
  form.onClickSubmit();
  // While the answer is open the form can't be closed. After the loss it must be, since without a
  // token the player has no other way to go on.
  expect(form.closeBtnNode.active).toBe(false);
  await until(() => form.closeBtnNode.active);
});

test('a minor is refused at every visit', async () => {
  // Changes the account on the server itself, where it stays changed for the rest of the run.
  accountOf(byName('test')!).age = 17;
  // The second visit shows that the first refusal left nothing behind that would let him in.
  for (let visit = 0; visit < 2; visit++) {
    const form = await open('accountLogin', accountLogin);
    form.m_accountEditBox.text = 'test';
    form.m_passwordEditBox.text = 'test1234';
    form.onClickSubmit();
    const refusal = await until(() => shown(popNormalWindow));
    expect([refusal.m_label.text, visits()]).toEqual([expect.stringContaining('未满18周岁'), 0]);
  }
});

test('the player chooses one of his accounts, and removes one', async () => {
  // Saves two accounts and keeps the number of the first, which is the one that must be signed in
  // at the end.
  const [first] = [1, 2].map(() => {
    const player = world.createPlayer();
    const { userId: userID, pid } = player;
    const { token: loginSign } = admit(player, 'here');
    UserInfoDataManager.refreshUserInfo({ userID, pid, loginSign });
    return userID;
  });
  const chooser = await open('chooseAccount', chooseAccount);
  // Looks the rows up at each call, since a deletion changes the list.
  const rows = () => chooser.m_list.getComponentsInChildren(Toggle);
  // Nothing has been chosen yet, so the click may show a message and nothing else.
  chooser.onClickLogin();
  await untilShown('请选择账号之后登录！');
  rows()[1]!.toggle();
  const deleteButtons = () => rows().map(({ node }) => node.getComponentsInChildren(Button).length);
  expect(deleteButtons()).toEqual([1, 1]);
  const [named, guest] = UserInfoDataManager.getUserInfoList();
  // With an account name the player can sign in again after a deletion, so the window says that
  // nothing is lost. For the guest it has to say that the account can't be recovered.
  named!.account = 'pilot';
  chooser.onDeleteAccount(named!);
  const window = await until(() => shown(popNormalWindow));
  expect(window.m_label.text).toContain('不会丢失');
  window.onClickCancel();
  chooser.onDeleteAccount(guest!);
  // Waits for the wording and not just for a window, because the cancelled one may still be found.
  await until(() => shown(popNormalWindow)?.m_label.text.includes('不可找回'));
  shown(popNormalWindow)!.onClicOk();
  // The last account stays.
  expect(deleteButtons()).toEqual([0]);
  chooser.onDeleteAccount(UserInfoDataManager.getUserInfoList()[0]!);
  await untilShown('必须保留一个账户');
  chooser.onClickLogin();
  // The deletion has left no row chosen, so the login must not silently take the account that
  // remains.
  expect(visits()).toBe(0);
  rows()[0]!.toggle();
  chooser.onClickLogin();
  await until(() => visits() === 1);
  expect(AccountInfo.userId).toBe(first);
});

test('a phone signs in with its SMS code, which is sent once a minute', async () => {
  // The code is read from what is written to the console, so the spy has to be there before it is
  // requested. It also keeps the line out of the output.
  const sms = vi.spyOn(console, 'info').mockImplementation(() => {});
  const form = await open('phoneLogin', phoneLogin);
  const sender = shown(SmsCodeButton)!;
  const button = sender.getComponent(Button)!;
  // In turn: an empty number, one with ten digits, and one with eleven whose beginning isn't
  // accepted. A refused number must not start the pause, or the next click would do nothing.
  for (const [phone, word] of [
    ['', '手机号码不能为空！'],
    ['1380000000', '请输入11位手机号码！'],
    ['12800000000', '请输入有效的手机号码！'],
  ]) {
    form.m_phoneEditBox.text = phone!;
    button.click();
    await untilShown(word!);
  }
  form.m_phoneEditBox.text = '13700000000';
  button.click();
  expect(button.interactable).toBe(false);
  const [line] = await until(() => sms.mock.calls[0]);
  // 59 s are too few and 59 + 1 = 60 s are enough, which fixes the length of the pause to the
  // second.
  director.step(59);
  expect(button.interactable).toBe(false);
  director.step(1);
  expect(button.interactable).toBe(true);
  // The code is the last six characters of the written line.
  form.m_codeEditBox.text = String(line).slice(-6);
  form.onClickSubmit();
  await until(() => visits() === 1);
  expect(session.MyUserInfo).toMatchObject({ phoneNumber: '13700000000', loginType: 1 });
});

test('a stopped service shows a message, and so does its return', async () => {
  const word = '报告机长，本次更新已完成，需重启游戏才能体验哦';
  const scene = openLogin();
  // The switches arrive after the scene has opened.
  onlineConfig.state = 1;
  await loadOnlineConfig();
  // The controls must vanish from a scene that is already open, not just from the next one.
  expect([scene.m_controls.active, online.isStopService]).toEqual([false, true]);
  await until(() => shown(popNormalWindow));

  // The hall has announced the stop, but the platform doesn't know of it yet.
  onlineConfig.state = 0;
  await loadOnlineConfig();
  online.isStopService = true;
  openLogin();
  const polls = vi.spyOn(ports, 'request');
  // Moves time on until another request goes out, waits for its result and gives the scene one
  // more frame. It returns whether the message about the return is shown.
  const poll = async () => {
    const { length } = polls.mock.calls;
    await until(() => {
      director.step(1);
      return polls.mock.calls.length > length;
    });
    await until(() => polls.mock.settledResults.at(-1)?.type !== 'incomplete');
    director.step(0.1);
    return director.scene!.getComponentsInChildren(Label).some(({ text }) => text === word);
  };
  // The platform still says that the service runs, but it has never reported the stop. Taking this
  // for the return would send the player back too early.
  expect(await poll()).toBe(false);
  onlineConfig.state = 1;
  expect(await poll()).toBe(false);
  // A failed request says nothing about the service, so it must not count as the return either.
  polls.mockRejectedValueOnce(new Error('no network'));
  expect(await poll()).toBe(false);
  // The platform has now reported first the stop and then the normal state, and this change is
  // what brings the message.
  onlineConfig.state = 0;
  await poll();
  await untilShown(word);
  online.isStopService = false;
});

test('the next player sees no data of the last one', () => {
  const before = SignInfo.intoSignInfo;
  // Puts the sign-in data into a state that sets the mark, so there is something that opening the
  // login has to clear.
  SignInfo.setIntoSignInfo({ ...before, recvState: 0, loginNum: 5 });
  expect(UIManager.getTipsMark(UIManager.SIGN_TIP_MARK)).toBe(true);
  openLogin();
  expect([SignInfo.intoSignInfo, UIManager.getTipsMark(UIManager.SIGN_TIP_MARK)]).toEqual([before, false]);
});

test('a guest who signed in before the tokens could be read is found at the next start', async () => {
  const { secrets } = ports;
  let open = () => {};
  // Hands the resolve function out of the promise, so the test decides when the secrets become
  // readable.
  const secretsOpening = new Promise<void>((resolve) => {
    open = resolve;
  });
  // For now the secrets can't be read: reading gives null and writing does nothing.
  Object.assign(ports, { secrets: { getItem: () => null, setItem() {} }, keepsSecrets: false, secretsOpening });
  UserInfoDataManager.init();
  const guest = { userID: 7, name: 'G', loginSign: 'token' };
  session.MyUserInfo.loginSign = guest.loginSign;
  Object.assign(AccountInfo, { userId: guest.userID, nickName: guest.name });
  // Called without an argument, it takes the account from the session and from AccountInfo, which
  // were filled just before.
  UserInfoDataManager.refreshUserInfo();
  // The working store has to be back before open() is called, because what has waited for the
  // promise will write to it.
  Object.assign(ports, { secrets, keepsSecrets: true });
  open();
  // Callbacks registered on the promise earlier run before this line continues, so a token that
  // was held back can be written first.
  await secretsOpening;
  UserInfoDataManager.init();
  expect(UserInfoDataManager.getSelectUserInfo()).toMatchObject(guest);
  UserInfoDataManager.removeUserInfo(UserInfoDataManager.getSelectUserInfo()!);
});

test('five accounts are saved, and the last used one is selected', () => {
  // Reads storage anew and returns the names in the order of their places and the name of the
  // selected account. The checks thus see what a restart would see.
  const seen = () => {
    UserInfoDataManager.init();
    return [
      UserInfoDataManager.getUserInfoList()
        .map(({ name }) => name)
        .join(''),
      UserInfoDataManager.getSelectUserInfo()?.name,
    ];
  };
  // Derives the numbers from the letter: 'A' has code 65, which gives userID 65 and pid 1065. The
  // token is the letter itself, so it is easy to find in the stores.
  const use = (name: string, more = {}) =>
    UserInfoDataManager.refreshUserInfo({
      userID: name.charCodeAt(0),
      pid: 1000 + name.charCodeAt(0),
      name,
      loginSign: name,
      ...more,
    });
  expect(seen()).toEqual(['', undefined]);
  for (const name of 'ABCDEF') use(name, { vip: 3, isRealName: true });
  // The sixth account, F, finds no free place. It replaces nobody, and E stays selected.
  expect(seen()).toEqual(['ABCDE', 'E']);
  // Pages of older versions read the token like this.
  expect(ports.secrets.getItem('userInfo0')).toBe('A');
  use('B');
  expect(seen()).toEqual(['ABCDE', 'B']);
  const known = UserInfoDataManager.getUserInfoList()[1]!;
  // Using B again without these fields keeps the known vip, but takes the verified name back to
  // false.
  expect(known).toMatchObject({ vip: 3, isRealName: false });
  UserInfoDataManager.removeUserInfo(known);
  // The place of B is emptied together with its token. The others keep theirs, so there is now a
  // gap at 1.
  expect([...seen(), ports.secrets.getItem('userInfo1')]).toEqual(['ACDE', 'E', null]);

  // An account without its token can't sign in again. A record from before tokens were stored apart still has its own.
  ports.secrets.removeItem('userInfo0');
  // A and C lose their tokens. The record written next gives C one of its own, so A disappears and
  // C stays.
  ports.secrets.removeItem('userInfo2');
  ports.store.setItem(
    'userInfo2',
    JSON.stringify({ userID: 67, name: 'C', loginSign: 'C', accountpassword: 'secret' }),
  );
  // One whose record is damaged still signs in with his token.
  ports.store.setItem('userInfo3', '{damaged');
  expect(seen()).toEqual(['CE', 'E']);
  // The damaged record has lost the name, which is why D is missing in the joined text. Its token,
  // userID 68 and pid 1068 are still found.
  expect(UserInfoDataManager.getUserInfoList()[1]).toMatchObject({ userID: 68, pid: 1068, loginSign: 'D' });
  use('D');
  expect(seen()).toEqual(['CDE', 'D']);
  UserInfoDataManager.removeUserInfo(UserInfoDataManager.getSelectUserInfo()!);
  // If the device can't read its secrets this time, their accounts keep their places.
  ports.keepsSecrets = false;
  const { secrets } = ports;
  // The record of E at place 4 is compared later, when four more accounts have looked for a place.
  const stored = ports.store.getItem('userInfo4');
  ports.secrets = { getItem: () => null, setItem() {}, removeItem() {} };
  // C can still be read, because its token lies in its own record and not among the secrets.
  expect(seen()).toEqual(['C', 'C']);
  for (const name of 'GHIJ') use(name);
  expect(ports.store.getItem('userInfo4')).toBe(stored);
  Object.assign(ports, { secrets, keepsSecrets: true });
  use('C');
  // Using C once with working secrets moves its token out of the record and drops the old password
  // with it.
  expect(ports.store.getItem('userInfo2')).not.toMatch(/loginSign|secret/);
  expect(seen()).toEqual(['CE', 'C']);

  // Another window has saved an account meanwhile.
  ports.store.setItem('userInfo1', JSON.stringify({ name: 'X', userID: 1 }));
  ports.secrets.setItem('userInfo1', 'X');
  // X holds place 1, C place 2 and E place 4, so Y and Z fill the gaps at 0 and 3. Places taken by
  // the other window have to be seen before writing.
  for (const name of 'YZ') use(name);
  expect(seen()).toEqual(['YXCZE', 'Z']);
  // It has replaced one: whoever deletes that one here keeps the new one.
  const [replaced] = UserInfoDataManager.getUserInfoList();
  ports.store.setItem('userInfo0', JSON.stringify({ name: 'V', userID: 2 }));
  ports.secrets.setItem('userInfo0', 'V');
  // The list here still has Y at place 0, while storage already holds V there. The deletion must
  // compare the two and leave V alone.
  UserInfoDataManager.removeUserInfo(replaced!);
  expect(seen()).toEqual(['VXCZE', 'E']);
});
