/*
 * Tests the popup for invitations with a signed-in player on the test server. The claims are tried
 * with double taps, without an answer and with a cut connection, and have to pay exactly once. The
 * other tests read the list of friends, the link with its code, and the messages about saving the
 * picture.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { type Player, VOUCHERS } from '#server/core/players';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { album } from '~/common/native/album';
import { SDKMgr } from '~/common/native/SDKMgr';
import { HallConnection } from '~/common/net/connections';
import { NO_ANSWER } from '~/common/net/HttpHelper';
import { canvas, loadScene, showRewardLayer, showTips } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { session } from '~/config/state';
import { director } from '~/engine/director';
import { ports } from '~/engine/ports';
import type { Network } from '../../../test/help/network';
import { connect, play, playUntil, prepare, signIn } from '../../../test/help/visitor';
import { qrCode } from './qrCode';
import { ShareItem } from './ShareItem';
import { getShareUrl, ShareLayer } from './ShareLayer';

let network: Network;
let player: Player;
let signOut: () => void;
beforeAll(prepare);
beforeEach(() => {
  network = connect(7);
  ({ player, signOut } = signIn());
  // The tests compare all calls of these mocks, so those of an earlier test must be gone.
  vi.mocked(showRewardLayer).mockClear();
  vi.mocked(showTips).mockClear();
});

afterEach(() => signOut());

async function open() {
  loadScene('share');
  director.step(0);
  // Gives the server time to answer with the amounts, which the tests read right away.
  await play(0.3);
  return canvas()!.getComponent(ShareLayer)!;
}
const tips = () => vi.mocked(showTips).mock.calls.map(([text]) => text);

test('vouchers for friends are claimed once, even with a double tap, and stay claimable without an answer', async () => {
  const share = await open();
  const earned = Number(share.validScoreLabel.text);
  const before = player.count(VOUCHERS);
  expect([earned > 0, share.takeBtn.interactable]).toEqual([true, true]);

  // Swallows a single message, so the server never hears of the first claim. Later calls go
  // through as usual.
  const send = vi.spyOn(HallConnection, 'send').mockImplementationOnce(() => {});
  share.takeBtn.click();
  share.takeBtn.click();
  // The second tap sends nothing, because the first claim is still waiting for its answer.
  expect(send).toHaveBeenCalledOnce();
  // Long enough for the claim to give up. The player is told once, and no vouchers have moved.
  await play(6);
  expect([tips(), player.count(VOUCHERS)]).toEqual([[NO_ANSWER], before]);

  // The button works again after the missing answer. This time the server pays, and two taps still
  // bring one reward.
  share.takeBtn.click();
  share.takeBtn.click();
  await playUntil('reward', () => vi.mocked(showRewardLayer).mock.calls.length);
  await play(0.3);
  expect(vi.mocked(showRewardLayer).mock.calls.map(([list]) => list)).toEqual([
    [{ goodsID: VOUCHERS, goodsCount: earned }],
  ]);
  expect(player.count(VOUCHERS)).toBe(before + earned);
  expect([share.validScoreLabel.text, share.totalScoreLabel.text, share.takeBtn.interactable]).toEqual([
    '0',
    String(earned),
    false,
  ]);
  // An error without a text of its own gets the general one, with the code behind it.
  TaskSystemInfo.setShareReward({ code: 5, msg: '', present: 0 });
  expect(tips().at(-1)).toBe('兑换失败 errorcode = 5');
});

test('a claim whose answer is lost with the connection is paid, and not offered again', async () => {
  const share = await open();
  const earned = Number(share.validScoreLabel.text);
  const before = player.count(VOUCHERS);
  share.takeBtn.click();
  await playUntil('vouchers', () => player.count(VOUCHERS) > before);
  // The server has paid by now, but the answer is lost with the links.
  for (const link of network.links) link.cut();
  // Time to connect again and to fetch the new amounts, which turn the button off.
  await play(8);
  expect([player.count(VOUCHERS), share.validScoreLabel.text, share.takeBtn.interactable]).toEqual([
    before + earned,
    '0',
    false,
  ]);
  // Without the answer there is no reward to show, although the vouchers have arrived.
  expect(showRewardLayer).not.toHaveBeenCalled();
});

test('the list shows which invitations count', async () => {
  const share = await open();
  share.showShareList(true);
  const rows = share.shareListNode.getComponentsInChildren(ShareItem);
  expect(rows.map(({ idLabel, statusLabel }) => [idLabel.text, statusLabel.text])).toEqual(
    TaskSystemInfo.ShareInfo!.list.map(({ name, state }) => [name, state ? '有效邀请' : '任务进行中']),
  );
});

test("the link contains the inviter whatever the channel's name, and its code is upright", () => {
  const { APP_CHANNEL } = session;
  const read = () => Object.fromEntries(new URL(getShareUrl()).searchParams);
  expect(read()).toEqual({ channelCode: APP_CHANNEL, userId: String(AccountInfo.userId) });
  // Put into the link as it is, this name would make it read userId 1 and lose the real id behind
  // the #.
  session.SHARE_CHANNEL = 'a&userId=1#';
  expect(read()).toEqual({ channelCode: 'a&userId=1#', userId: String(AccountInfo.userId) });
  // The session is shared with the other tests, so the name is taken back.
  session.SHARE_CHANNEL = '';

  // The first step is the white ground, all others are dark runs of modules.
  const [paper, ...dark] = qrCode(getShareUrl(), 380).map((step) => (step.kind === 'roundRect' ? step : undefined)!);
  // The right and lower edges don't count, as that pixel already belongs to the next module.
  const isDark = (x: number, y: number) =>
    dark.some((one) => x >= one.x && x < one.x + one.w && y >= one.y && y < one.y + one.h);
  expect(paper).toMatchObject({ x: 0, y: 0, w: 380, h: 380 });
  // The large squares of the code are in all corners but the bottom right. Each has a dark line seven modules long.
  const corner = (x: number, y: number) => Array.from({ length: 70 }, (_, at) => isDark(x + at, y)).every(Boolean);
  // Each line covers 70 pixels, from 2 to 71 or from 308 to 377. Seven modules are that long in
  // codes of up to 37 modules, where they end at 7 * 380 / 37, rounded to 72. A link that needs a
  // larger code fails here.
  expect([corner(2, 2), corner(308, 2), corner(2, 377), corner(308, 377)]).toEqual([true, true, true, false]);
});

test('a picture that could not be saved is not reported as saved', async () => {
  const share = await open();
  // Outside the app the call ends early, and the player gets no message.
  share.saveSharePic();
  expect(tips()).toEqual([]);
  const before = { ...settings };
  Object.assign(settings, { isNative: true, system: 'android' });
  ports.takePicture = async () => new Blob(['png']);
  const call = vi.fn();
  // Each entry has the app's version, the path of the written file, and the result that the phone
  // reports. In order: an app that is too old, a file that can't be written, an album that
  // refuses, a success, and a phone that never reports.
  for (const [version, path, result] of [
    ['1.0.5', '/app/share_pic.png', 0],
    ['1.0.6', undefined, 0],
    ['1.0.6', '/app/share_pic.png', -1],
    ['1.0.6', '/app/share_pic.png', 0],
    ['1.0.6', '/app/share_pic.png', undefined],
  ] as const) {
    SDKMgr.appVersion = version;
    // Without a path the writing fails, as on a full phone.
    globalThis.appShell = { call, saveFile: async () => path ?? Promise.reject(new Error('no room')) };
    const before = tips().length;
    share.saveSharePic();
    await play(1);
    // No message appears before the phone has saved it.
    if (path && version !== '1.0.5') expect(tips().length).toBe(before);
    // Plays the phone's part by reporting the result. Without one, three seconds pass until the
    // player is told that none came.
    if (result !== undefined) album.saveCallback(result);
    else await play(3);
  }
  // Restored before the last checks, so that a failure there doesn't leave the app's settings to
  // other tests.
  Object.assign(settings, before);
  globalThis.appShell = undefined;
  // Four messages for five entries, since the old app says nothing.
  expect(tips()).toEqual(['保存相册失败', '保存相册失败', '保存相册成功', '未收到保存结果，请到相册中查看！']);
  // Only three entries reach the album: the old app stops before writing, and the second has no
  // file to hand over.
  expect(call.mock.calls.map(([, method, args]) => [method, ...args])).toEqual(
    Array(3).fill(['saveTextureToLocal', '/app/share_pic.png']),
  );
});
