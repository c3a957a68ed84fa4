/*
 * Fills in the account forms like a user and checks the texts they show, with practice servers
 * answering the requests. `open` puts a screen into a new scene, `fill` types into its edit boxes
 * by position, and `shows` or `untilShown` looks for a label. The servers and their accounts last
 * for the whole file: the account registered in one test is used by later ones, so the order of
 * the tests matters.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { bindPhoneLayer } from '~/account/binding/bindPhoneLayer';
import { PlatFromPhoneLogin } from '~/app/outside/entries';
import { Hall } from '~/app/program';
import { AudioManager } from '~/common/audio/AudioManager';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { openPrefab, type ScreenName } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { newUserInfo, session } from '~/config/state';
import type { Component } from '~/engine/component';
import { director } from '~/engine/director';
import { log } from '~/engine/log';
import { Node } from '~/engine/node';
import { EditBox } from '~/engine/widgets/editBox';
import { Label } from '~/engine/widgets/label';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { practice, until } from './help/practice';
import { tap } from './help/visitor';

let servers: Awaited<ReturnType<typeof practice>>;
/** The practice platform prints its SMS codes there. */
const sms = vi.spyOn(console, 'info').mockImplementation(() => {});
/**
 * The arguments of the latest call are joined to one string, whose last six characters are the
 * code.
 */
const lastCode = () => String(sms.mock.calls.at(-1)).slice(-6);

beforeAll(async () => {
  vi.spyOn(log.sink, 'warn').mockImplementation(() => {});
  servers = await practice();
  await Hall.init();
});
afterAll(() => servers.close());
beforeEach(() => {
  // An empty scene keeps the boxes and labels of earlier tests out of the searches. The user's
  // data is reset except for `pid`, and clearing the spy prevents an old SMS code from being taken
  // for a new one.
  director.runScene(new Node('scene'));
  session.MyUserInfo = { ...newUserInfo(), pid: session.MyUserInfo.pid };
  sms.mockClear();
});

function open<T extends Component>(name: ScreenName): T {
  const screen = openPrefab(name, director.scene) as unknown as T;
  director.step(0.5);
  return screen;
}
const shows = (word: string) =>
  director.scene!.getComponentsInChildren(Label).some(({ node, text }) => node.isLive && text === word);
const untilShown = (word: string) => until(() => shows(word));
/**
 * The boxes of all open screens are returned in the order of the tree. With two forms open, those
 * of the later one come last.
 */
const boxes = () => director.scene!.getComponentsInChildren(EditBox).filter(({ node }) => node.isLive);

/** Types into the edit boxes, from the top. `null` skips one. */
function fill(...texts: (string | null)[]) {
  // Editing is begun and ended as a user would, since the forms check a text when its box is left.
  // What is typed replaces the old text, and boxes beyond the given texts keep theirs.
  for (const [index, text] of texts.entries()) {
    if (text === null) continue;
    const box = boxes()[index]!;
    box.begin();
    box.type(text);
    box.end();
  }
}

// Each inner list is one filling of a new form. A right one merely has to avoid this word; others
// may appear. The limits are tested closely: an account of 5 or 13 characters is wrong and one of
// 6 is right; an identity number with month 13 is wrong, but February 31 passes.
test.each<[form: ScreenName, word: string, wrong: (string | null)[][], right: (string | null)[][]]>([
  ['foundAccount', '账号格式错误', [['sky88'], ['sky_88'], ['sky8888888888']], [['sky888']]],
  [
    'foundAccount',
    '需由字母+数字组合',
    [
      [null, 'abcdef'],
      [null, 'abcdefghijk12'],
    ],
    [[null, 'a b,c1']],
  ],
  ['bindAccount', '密码格式错误', [[null, 'abcdef']], [[null, 'abcde1']]],
  ['foundAccount', '账号密码过于相近', [['sky888', 'sky888']], [['sky889', 'sky888']]],
  ['changePassword', '密码不一致', [['abcde1', 'abcde2']], [['abcde1'], ['abcde1', 'abcde1']]],
  ['changePassword', '手机格式错误', [[null, null, '12800000000']], [[null, null, '13800000000']]],
  [
    'forgetPassword',
    '姓名格式错误',
    [
      [null, '李'],
      [null, '李雷雷雷雷'],
      [null, '李L'],
    ],
    [[null, '李雷']],
  ],
  [
    'forgetPassword',
    '身份证格式错误',
    [
      [null, null, '11010119900101001'],
      [null, null, '110101199013010011'],
      [null, null, '11010119900101001a'],
    ],
    [[null, null, '11010119900231001x']],
  ],
  ['changeName', '昵称格式错误', [['飞'], ['飞飞飞飞飞飞飞'], ['sky1'], ['sky y']], [['云端小飞侠呀'], ['ab']]],
])('%s: "%s"', (form, word, wrong, right) => {
  for (const [texts, isWrong] of [...wrong.map((one) => [one, true]), ...right.map((one) => [one, false])] as const) {
    const { node } = open(form);
    fill(...(texts as (string | null)[]));
    expect([texts, shows(word)]).toEqual([texts, isWrong]);
    node.destroy();
  }
});

test('a registration names what is missing, keeps the texts when it is refused, and signs in', async () => {
  open('foundAccount');
  const send = () => tap('注册');
  // Each round adds one entry and keeps the earlier ones, so the words also show the order of the
  // checks. The bad name and the unequal passwords are reported only after nothing is missing and
  // the box is ticked.
  for (const [texts, word] of [
    [[], '账号不能为空'],
    [['test'], '密码不能为空'],
    [['test', 'abcde1', 'abcde2'], '手机号不能为空'],
    [[null, null, null, '13811116666'], '验证码不能为空'],
    [[null, null, null, null, '1'], '请勾选用户协议！'],
  ] as const) {
    fill(...texts);
    await send();
    await untilShown(word);
  }
  await tap('我已阅读并同意');
  await send();
  await untilShown('请正确填写信息');
  fill('pilot1', null, 'abcde1');
  await send();
  await untilShown('验证码错误或已过期');
  // The wrong code is noticed by the server, and its refusal must leave all five texts in place.
  expect(boxes().map(({ text }) => text)).toEqual(['pilot1', 'abcde1', 'abcde1', '13811116666', '1']);

  // Nothing is expected to listen on this port, so the request fails as it would without a
  // network. The real address must be back before the SMS is requested.
  const host = vi.spyOn(settings, 'serverHost', 'get').mockReturnValue('localhost:1');
  await send();
  await untilShown('服务器没有响应，请检查网络后重试！');
  host.mockRestore();
  await tap('发送验证码');
  await untilShown('验证码已发送');
  fill(null, null, null, null, lastCode());
  await send();
  await until(() => session.MyUserInfo.account === 'pilot1');
  expect(session.MyUserInfo.loginType).toBe(3);
});

test('a lost password is replaced in two steps, after a proof of identity', async () => {
  // Needs the account from the registration test. A real name is stored for it first, because the
  // form compares its entries with that.
  WebHttpHelper.requestAccountLogin('pilot1', 'abcde1');
  await until(() => session.MyUserInfo.account === 'pilot1');
  await new Promise<void>((done) => WebHttpHelper.requestRealName('李雷', '11010119900101001x', done));

  open('accountLogin');
  await tap('忘记密码');
  director.step(0.5);
  // The login form stays open below with its two boxes, so those of the new form start at index 2.
  // The array keeps pointing at them when further windows open.
  const form = boxes().slice(2);
  for (const [index, text] of ['pilot1', '韩梅梅', '11010119900101001x', '13811116666'].entries())
    form[index]!.text = text;
  await tap('发送验证码');
  await untilShown('验证码已发送');
  form[4]!.text = lastCode();
  const host = vi.spyOn(settings, 'serverHost', 'get').mockReturnValue('localhost:1');
  await tap('下一步');
  await untilShown('服务器没有响应，请检查网络后重试！');
  expect(shows('联系客服')).toBe(false);
  host.mockRestore();
  await tap('下一步');
  await untilShown('信息不符，请联系客服');
  await tap('close');
  director.step(0.5);
  expect(shows('信息不符，请联系客服')).toBe(false);
  // Only the name is corrected. The SMS code is the same as before, so a refused proof of identity
  // must not use it up.
  form[1]!.text = '李雷';
  await tap('下一步');
  await untilShown('设置新密码');
  const [password, again] = boxes().slice(-2);
  password!.text = again!.text = 'abcde2';
  await tap('确定');
  await untilShown('密码修改成功');
  await until(() => boxes().length === 2);
  fill('pilot1', 'abcde2');
  // Set to 0 so that the wait below ends with this new login and not with the id left from the
  // first one.
  AccountInfo.platformUserId = 0;
  await tap('登录');
  await until(() => AccountInfo.platformUserId);
});

test('Tab leads round the boxes of a form and never sends it, Enter sends it from the last one', () => {
  open('accountLogin');
  const written = () => boxes().findIndex(({ isEditing }) => isEditing);
  // The box is looked up before `end`, because afterwards none is being edited. With two boxes,
  // forward leads from 0 to 1 and round to 0, and back from 0 to 1.
  const tab = (isBack: boolean) => {
    const box = boxes()[written()]!;
    box.end();
    box.onTab?.(isBack);
    return written();
  };
  boxes()[0]!.begin();
  expect([tab(false), tab(false), tab(true)]).toEqual([1, 0, 1]);
  expect(shows('账号不能为空')).toBe(false);
  boxes()[1]!.onEnter?.();
  expect(shows('账号不能为空')).toBe(true);
});

test('a bound phone proves who gives the account a name; its number is typed if only the hall knows of it', () => {
  AccountInfo.bindingInfo = true;
  // A complete number is shown masked and needs no box, which leaves four. The others add a fifth
  // box in which the number is typed.
  for (const [phoneNumber, lines] of [
    ['13811116666', 4],
    ['0', 5],
    // No code can be sent to these.
    ['139****0002', 5],
    ['+8613811116666', 5],
  ] as const) {
    session.MyUserInfo.phoneNumber = phoneNumber;
    const { node } = open('bindAccount');
    expect([boxes().length, shows('138****6666')]).toEqual([lines, lines === 4]);
    node.destroy();
  }
  AccountInfo.bindingInfo = false;
});

test('a phone that belongs to another account is reported once, by a popup', async () => {
  const form = open<bindPhoneLayer>('bindPhoneLayer');
  // This number was bound to the account registered above. The popup reports it, so the form's own
  // line must stay empty.
  fill('13811116666', '1');
  await tap('立即绑定');
  await untilShown('切换账号');
  expect(form.m_word.text).toBe('');
});

test('the phone form has a sound when it closes, and host pages may pass more than its request needs', () => {
  const playEffect = vi.spyOn(AudioManager, 'playEffect');
  open<bindPhoneLayer>('bindPhoneLayer').onClickClose();
  expect(playEffect).toHaveBeenLastCalledWith('audio/closed');
  const signIn = vi.spyOn(WebHttpHelper, 'requestPhoneLogin').mockImplementation(() => {});
  // The cast allows a third argument, which must be dropped and not handed on to the request.
  (PlatFromPhoneLogin as (...args: unknown[]) => void)('13800000000', '123456', 1);
  expect(signIn.mock.calls).toEqual([['13800000000', '123456']]);
  for (const spy of [playEffect, signIn]) spy.mockRestore();
});
