/*
 * Runs the login screen against a platform whose answers are held back, and a hall that can be
 * slow or refuse sessions. `answerAfter` wraps `ports.request`: the platform handles a request at
 * once, but the client learns of it later, so tokens can change before an answer arrives. The
 * tests then check which account reaches the hall, which token stays valid and how many players
 * were created. Each test starts on a fresh login scene, and the saved accounts are removed
 * afterwards.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { accountOf, admit, digest } from '#server/core/accounts';
import { world } from '#server/core/players';
import { UserInfoDataManager } from '~/account/UserInfoDataManager';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { mappedBuffer } from '~/common/net/SocketData';
import { loadScene, showTips } from '~/common/ui/screens';
import { session } from '~/config/state';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { ports } from '~/engine/ports';
import { login } from '~/login/login';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { WebPlatform } from '~/platform/web/WebPlatform';
import type { Network } from './help/network';
import { clearAway, connect, play, playUntil, prepare, tap } from './help/visitor';

// Sign-ins whose answers come late, in another order, or after the player has chosen somebody else.

let network: Network;
beforeAll(prepare);
beforeEach(async () => {
  network = connect(1);
  loadScene('login');
  await play(0.5);
  director.scene!.getComponentsInChildren(login)[0]!.m_xieyi.isChecked = true;
});
afterEach(() => {
  vi.restoreAllMocks();
  // Saved accounts would otherwise be offered to the next test's sign-in.
  for (const account of UserInfoDataManager.getUserInfoList()) UserInfoDataManager.removeUserInfo(account);
  clearAway();
});

const isInHall = () => director.scene!.name === 'hallLayer';
const isCovered = () => Boolean(director.scene!.getChild('prefabs_tips'));

/** The platform answers its sign-ins after these seconds, and then accepts only the newest token of each player. */
function answerAfter(...delays: number[]) {
  const { request } = ports;
  ports.request = async (asked) => {
    // The platform acts here, before the wait, so even a sign-in that times out has replaced the
    // player's token.
    const answer = await request(asked);
    if (!/login|register/.test(asked.url)) return answer;
    // Keeps the last token of each player: of three, `splice(0, 2)` removes the two older ones.
    for (const player of world.players.values())
      accountOf(player).tokens.splice(0, accountOf(player).tokens.length - 1);
    // Each sign-in takes the next delay; when none are left, it is answered at once.
    const delay = delays.shift() ?? 0;
    // With a timeout of 10, a delay of 13 would fail after 10 seconds, as a real request does.
    await clock.wait(Math.min(delay, asked.timeout!));
    if (delay > asked.timeout!) throw new Error('timeout');
    return answer;
  };
}

/** Saves a new guest on this device. */
function saveGuest() {
  const player = world.createPlayer();
  const { userId: userID, pid } = player;
  // The token from `admit` is what the platform will accept, so the saved guest can sign in
  // without a password.
  UserInfoDataManager.refreshUserInfo({ userID, pid, loginSign: admit(player, 'here').token });
  return UserInfoDataManager.getSelectUserInfo()!;
}

test('a guest keeps his account if the platform needs long for his new token, and nobody else is signed in meanwhile', async () => {
  const { userID } = saveGuest();
  answerAfter(13);
  await tap('快速开始');
  // One second before the answer is due, the screen must still be covered, or the player could
  // start another sign-in.
  await play(12);
  expect(isCovered()).toBe(true);
  await playUntil('hall', isInHall);
  expect(AccountInfo.userId).toBe(userID);
});

test('a busy hall that needs nine seconds for each login is reached at the second try', async () => {
  // Two trips of 4.5 seconds make the nine.
  network.delay = () => 4.5;
  network.serve = (peer) => {
    // An early sign of life from the hall, well before its login answer.
    peer.send(mappedBuffer(CMD_HALL.HEART_BEAT, new Uint8Array())!);
    return peer;
  };
  for (const isReached of [false, true]) {
    await tap('快速开始');
    await play(0.1);
    await playUntil('end', () => isInHall() || !isCovered(), 30);
    expect(isInHall()).toBe(isReached);
  }
});

test.each([
  ['first', 1, 5],
  ['last', 9, 1],
])('the account chosen last is signed in, if the other is answered %s', async (_, ...delays) => {
  // Both requests leave together, and the delays are taken in that order: 1 and 5 answer the first
  // account first, 9 and 1 answer it last.
  const [first, last] = [saveGuest(), saveGuest()];
  answerAfter(...delays);
  for (const { pid, loginSign } of [first, last]) WebHttpHelper.requestQuestLogin(pid, loginSign);
  await play(12);
  expect([isInHall(), AccountInfo.userId]).toEqual([true, last.userID]);
  // The platform has replaced the other's token, too.
  expect(accountOf(world.byPid(first.pid)!).tokens).toEqual([digest(first.loginSign)]);
});

test('a password also renews the token of a saved account, and a refused player leaves no name behind', async () => {
  const signInAs = (name: string) => WebHttpHelper.requestAccountLogin(name, 'test1234');
  signInAs('test');
  await playUntil('hall', isInHall);
  const { userId } = AccountInfo;
  loadScene('login');
  await play(0.5);
  // The hall now knows no session, so sign-ins succeed at the platform and are then refused.
  const known = vi.spyOn(world, 'playerOf').mockReturnValue(undefined);
  const names = vi.spyOn(AccountInfo, 'sendSimulatorLoginRequest');
  // Of two answers in the wrong order, the token of the later sign-in counts.
  answerAfter(3);
  signInAs('test');
  // By another form.
  session.MyUserInfo.loginType = 1;
  signInAs('test');
  await play(4);
  signInAs('rich');
  await play(1);
  expect(new Set(names.mock.calls.flat())).toEqual(new Set(['test', 'rich']));
  known.mockRestore();
  // The form's guest button uses the saved account. Reaching the same user shows that the newer
  // token was saved and that `rich` was not.
  await tap('快速开始');
  await playUntil('hall', isInHall);
  expect(AccountInfo.userId).toBe(userId);
});

test('a form that is sent again before its answer counts once, and signs the player in', async () => {
  const { size } = world.players;
  answerAfter(12);
  // The requests go out at 0 and 7 seconds and the answer comes at 12, within the 14 played. A
  // second request that got through would create a second player.
  for (let tries = 0; tries < 2; tries++) {
    WebHttpHelper.requestVisitorLogin();
    await play(7);
  }
  expect([isInHall(), world.players.size]).toEqual([true, size + 1]);
});

test.each([0, 0.4, 0.8])('a channel may sign its player in again after %s seconds', async (pause) => {
  answerAfter(0.5, 0.5);
  network.delay = () => 0.3;
  // The hall knows only the newest session.
  const { openSession, playerOf } = world;
  let newest = '';
  vi.spyOn(world, 'openSession').mockImplementation((player) => {
    // Called with `world` as `this`, because the method was taken off its object.
    newest = openSession.call(world, player);
    return newest;
  });
  vi.spyOn(world, 'playerOf').mockImplementation((session) =>
    session === newest ? playerOf.call(world, session) : undefined,
  );
  WebPlatform.requestQIanTangLogin('token');
  // 0 and 0.4 are shorter than the 0.5 seconds for which the platform's answer is held, 0.8 is
  // longer.
  await play(pause);
  WebPlatform.requestQIanTangLogin('token');
  await playUntil('hall', isInHall);
});

test('a channel that reports an expired token, then a fresh one, signs its player in', async () => {
  answerAfter(0.5, 0.5);
  // Tips from earlier tests would make the last check fail.
  vi.mocked(showTips).mockClear();
  const { request } = ports;
  ports.request = async (asked) => {
    const answer = await request(asked);
    // The address is tested first, so just the bodies of this channel are decoded from base64.
    const isExpired = asked.url.includes('/qidianyule/') && atob(asked.body!).includes('expired');
    return isExpired ? { status: 200, text: '{"isSuccess":false}' } : answer;
  };
  for (const token of ['expired', 'fresh']) WebPlatform.requestQiDianLogin(token, 'player');
  await playUntil('hall', isInHall);
  expect(showTips).not.toBeCalled();
});
