/*
 * Takes the game from the launcher to the update or the login, with the world outside replaced:
 * `answers` stands for the network, `calls` records restarts, exits and opened addresses, and game
 * time passes only when a test steps the director. Promises need real time besides, so `pass`
 * alternates steps with waiting. For updates, a test plays the app: it keeps the listener it was
 * given and reports events itself. The replaced ports and settings are shared by all modules, so
 * they are put back after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import '~/app/program';
import { services } from '~/app/services';
import type { NativeAssets, UpdateEvent } from '~/common/native/appShell';
import { loadScene } from '~/common/ui/screens';
import { popNormalWindow } from '~/common/ui/tips/popNormalWindow';
import { settings } from '~/config/settings';
import { online, session } from '~/config/state';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { log } from '~/engine/log';
import { ports } from '~/engine/ports';
import { presence } from '~/engine/presence';
import { free, view } from '~/engine/view';
import { Label } from '~/engine/widgets/label';
import { wechat } from '~/platform/sdk/wechat';
import { HotUpdate, isNewer } from '~/platform/update/HotUpdate';
import { WebPlatform } from '~/platform/web/WebPlatform';
import { practice, until } from './help/practice';

/**
 * Answers by the last part of the address. Null or a missing entry makes the request fail as if
 * there were no network.
 */
let answers: Record<string, object | null>;
const calls: string[] = [];
/**
 * A copy made before any test replaces a port. The object `ports` itself must stay the same, since
 * other modules hold it; only its members are exchanged.
 */
const original = { ...ports };
/**
 * A fixed time keeps both starts of an optional update on the same day, whenever the tests run.
 */
const today = new Date(2024, 2, 5).getTime();

// The errors in this file are intended.
log.sink = { debug: () => {}, warn: () => {}, error: () => {} };
beforeEach(() => {
  calls.length = 0;
  answers = {
    'onlineconfig.php': { code: 0, wx_pay: 1, zfb_pay: '0', yi_pay: '1', content: 'notice', game_download: '1' },
  };
  clock.date = () => today;
  Object.assign(ports, {
    restartApp: () => calls.push('restart'),
    endApp: () => calls.push('end'),
    openAddress: (url: string) => calls.push(url),
    request: async ({ url }: { url: string }) => {
      // Takes what follows the last slash: an address that ends in '/patch.php' gives 'patch.php'.
      const answer = answers[url.slice(url.lastIndexOf('/') + 1)];
      if (!answer) throw new Error('no network');
      return { status: 200, text: JSON.stringify(answer) };
    },
  });
});
afterEach(() => {
  Object.assign(ports, original);
  clock.date = Date.now;
  settings.system = 'browser';
  settings.isNative = false;
  globalThis.appShell = undefined;
});

function start(patch: object | null) {
  // The answer must be in place before the step below, in which the launcher may already ask for
  // it.
  answers['patch.php'] = patch;
  loadScene('launcher');
  director.step(0.1);
}
/**
 * The newest message window, or undefined if none is open. Call it again after each step, since a
 * window may have been replaced.
 */
const windowOf = () => director.scene?.getComponentsInChildren(popNormalWindow).at(-1);
/** Runs the game until the check holds. */
const pass = <T>(check: () => T) =>
  until(() => {
    // Each try moves the game by a tenth of a second; between tries, answers that are under way
    // can arrive.
    director.step(0.1);
    return check();
  });
const message = async () => (await pass(windowOf)).m_label.text;

test('a failed start shows the reason and offers another try', async () => {
  const forced = { code: 0, is_update: 1, update_state: 2, client_update: 2, web_path: 'https://page' };
  const cases: [patch: object | null, text: string, ok: string][] = [
    [null, '检测更新失败，请检查网络后重试？', 'restart'],
    [{ code: 3, msg: '' }, '检测版本错误,错误码:3', 'restart'],
    [forced, '强制更新', 'https://page'],
  ];
  for (const [patch, text, ok] of cases) {
    start(patch);
    expect(await message()).toBe(text);
    windowOf()!.onClicOk();
    windowOf()!.onClickCancel();
    director.step(0.1);
    // splice(0) also empties the list for the next case. The order shows that the first button
    // acted before the second.
    expect(calls.splice(0)).toEqual([ok, 'end']);
  }

  // An address from outside could contain a program.
  start({ ...forced, web_path: 'javascript:alert(1)' });
  await message();
  windowOf()!.onClicOk();
  expect(calls).toEqual([]);

  // An app that can't be closed from here goes on.
  settings.isNative = true;
  start(forced);
  await message();
  windowOf()!.onClickCancel();
  director.step(0.1);
  // Nothing was called, and the message is still there, so a forced update can't be passed by
  // cancelling.
  expect([calls, windowOf()!.m_label.text]).toEqual([[], '强制更新']);
  settings.isNative = false;

  const { init } = services.WebPlatform;
  // An exception from a service during the start must lead to a message as well, not to a launcher
  // that stands still.
  services.WebPlatform.init = () => {
    throw new Error('broken');
  };
  start({ code: 0 });
  expect(await message()).toContain('加载失败');
  services.WebPlatform.init = init;
});

test('with the practice servers the game starts without a message, even if they answer late', async () => {
  // The count falls after the comparison: with 2 and 1 the first two requests are rejected, and
  // from 0 on they reach the practice servers.
  let late = 2;
  const request: typeof ports.request = (asked) => (late-- > 0 ? Promise.reject() : original.request(asked));
  Object.assign(ports, original, { request });
  const servers = await practice();
  // Emptied so that the wait at the end sees the answer to this start and not one left by an
  // earlier test.
  online.serverMsg = undefined;
  loadScene('launcher');
  await pass(() => director.scene?.name === 'login');
  expect(windowOf()).toBeUndefined();
  // Otherwise its answer would arrive in the next test.
  await until(() => online.serverMsg);
  await servers.close();
});

test('an optional update is offered once a day, then the game starts', async () => {
  settings.system = 'android';
  const optional = { code: 0, is_update: '1', update_state: 1, client_update: 3, version_content: 'new planes' };
  start(optional);
  expect(await message()).toBe('new planes');
  windowOf()!.onClicOk();
  // Without a `web_path` there is no address to open. The window stays, and the next line can
  // still cancel it.
  expect(calls).toEqual([]);
  windowOf()!.onClickCancel();
  const isPlayed = () => director.scene?.name === 'hotUpdate';
  await pass(isPlayed);
  start(optional);
  // Nobody presses a button this time: had the offer come again, the game would stay in the
  // launcher.
  await pass(isPlayed);
  // The settings arrive partly as numbers and partly as strings, such as 1 and '1', and both must
  // be understood.
  expect(online).toMatchObject({ payChannel: 5, isStopService: false, isUpdateCDN: true, stopTips: 'notice' });

  // The platform has switched off the download of files.
  answers['onlineconfig.php'] = { code: 0, game_download: '0' };
  start(optional);
  await pass(() => director.scene?.name !== 'launcher');
  expect(director.scene?.name).toBe('login');
});

test('sign-ins that the app starts during the update go on at the login', async () => {
  settings.system = 'android';
  const signIns = [vi.spyOn(WebPlatform, 'requestQIanTangLogin'), vi.spyOn(wechat, 'wxLogin')];
  // No real sign-in may begin here; only the calls are counted.
  for (const signIn of signIns) signIn.mockImplementation(() => {});
  const begun = () => signIns.map((signIn) => signIn.mock.calls.length);
  start({ code: 0 });
  await pass(() => director.scene?.name === 'hotUpdate');
  Object.assign(session, { APP_CHANNEL: 'a_186' });
  const { PlatformThirdLogin, wechatLogin } = globalThis as unknown as Record<string, () => void>;
  PlatformThirdLogin!();
  wechatLogin!();
  // Both requests came too early and must be kept. After the login has opened, each must have
  // begun exactly once.
  expect(begun()).toEqual([0, 0]);
  await pass(() => director.scene?.name === 'login');
  director.step(0.1);
  expect(begun()).toEqual([1, 1]);
  for (const signIn of signIns) signIn.mockRestore();
});

test('the start waits no longer than a second for the platform to say whether newer files are wanted', async () => {
  settings.system = 'android';
  const { request } = ports;
  // A promise that never settles: neither an answer nor an error can end the wait, only the time
  // limit.
  ports.request = (asked) => (asked.url.endsWith('onlineconfig.php') ? new Promise(() => {}) : request(asked));
  // Earlier tests have set this. A value left over could hide that the answer is missing.
  online.isUpdateCDN = undefined;
  start({ code: 0 });
  const texts = () => director.scene!.getComponentsInChildren(Label).map(({ text }) => text);
  await pass(() => texts().includes('正在检查版本信息'));
  director.step(1);
  await until(() => {
    // Steps of no length let the scene change without game time passing, so the single second
    // above must have been enough.
    director.step(0);
    return director.scene?.name === 'hotUpdate';
  });
});

test('the start waits for the tokens of saved accounts, but not for ever; time asleep does not count', async () => {
  let open = () => {};
  for (const isLate of [false, true]) {
    // The function given to a promise runs at once, so `open` belongs to this round's promise from
    // here on.
    ports.secretsOpening = new Promise((resolve) => {
      open = resolve;
    });
    start({ code: 0 });
    const texts = () => director.scene!.getComponentsInChildren(Label).map(({ text }) => text);
    await pass(() => texts().includes('正在读取账号信息...'));
    // If the 60 seconds asleep counted, the limit would be long past. The 9 seconds awake that
    // follow are still within it.
    presence.sleep(60);
    director.step(9);
    // Lets pending promises run first; otherwise a scene change already on its way would go
    // unnoticed.
    await new Promise((resolve) => setTimeout(resolve));
    expect(director.scene?.name).toBe('launcher');
    // In the late round the promise is never resolved, so that only the time limit can open the
    // login.
    if (isLate) director.step(1);
    else open();
    await pass(() => director.scene?.name === 'login');
  }
});

test('the login opens as soon as the window has a size, as high as the window then is', async () => {
  let open = () => {};
  ports.windowOpening = new Promise((resolve) => {
    open = resolve;
  });
  start({ code: 0 });
  // Two seconds of game time, with a pause for promises in each frame: the launcher must wait for
  // the window.
  for (let frame = 0; frame < 20; frame++) {
    director.step(0.1);
    await new Promise((resolve) => setTimeout(resolve));
  }
  expect(director.scene?.name).toBe('launcher');
  Object.assign(free, { width: 390, height: 844 });
  open();
  await pass(() => director.scene?.name === 'login');
  // The width is scaled to 1080, so the height becomes 844 × 1080 / 390 = 2337.2, without the
  // fraction.
  expect(view.height).toBe(2337);
  Object.assign(free, { width: 1080, height: 1920 });
});

test('newer files are downloaded once, put first and used after a restart', async () => {
  // Versions are compared number by number: as text, '1.0.9' would come after '1.0.10'. If all
  // common parts are equal, the longer one is newer.
  expect([isNewer('1.0.9', '1.0.10'), isNewer('1.0.10', '1.0.9'), isNewer('1.0', '1.0.0')]).toEqual([
    true,
    false,
    true,
  ]);

  // The listener that the game gave last, first to the check and then to the download. It is set
  // only once the scene has begun a check.
  let report!: (event: UpdateEvent) => void;
  const assets: NativeAssets = {
    writablePath: '/data/',
    searchPaths: ['/data/remote-asset/', '/app/'],
    loadManifest: (folder) => ({ version: '1.0.9', searchPaths: [`${folder}/`] }),
    check: (isWorthIt, onEvent) => {
      expect(isWorthIt('1.0.9', '1.0.10')).toBe(true);
      report = onEvent;
    },
    download: vi.fn((_, onEvent) => {
      report = onEvent;
    }),
    removeFolder: vi.fn(),
  };
  globalThis.appShell = { assets };
  settings.isNative = true;
  loadScene('hotUpdate');
  director.step(0.1);
  const scene = director.scene!.getComponentsInChildren(HotUpdate)[0]!;

  report({ kind: 'noRemoteManifest' });
  expect(await message()).toBe('加载Manifest文件失败');
  windowOf()!.onClicOk();
  report({ kind: 'newVersion' });
  // A download that stands still shows an error, until it goes on.
  director.step(9);
  // This report brings no bytes, so the download still stands still. The two waits add up to 10.1
  // seconds.
  report({ kind: 'progress', bytes: 0, totalBytes: 28 * 2 ** 20 });
  director.step(1.1);
  expect(await message()).toBe('更新失败');
  report({ kind: 'progress', ratio: 0.999, bytes: 3.4 * 2 ** 20, totalBytes: 28 * 2 ** 20 });
  // 99.9 percent is rounded up, and a megabyte is 2 ** 20 bytes here.
  expect([scene.percentLabel.text, scene.byte.text]).toEqual(['100%', '3.4MB / 28.0MB']);
  director.step(0.1);
  expect(windowOf()).toBeUndefined();
  report({ kind: 'finished' });
  // A repeated report must not cause a second restart.
  report({ kind: 'finished' });
  expect(calls).toEqual(['restart']);
  expect(assets.searchPaths).toEqual(['/data/remote-asset/', '/app/']);

  // The app has not installed the new files: the game starts with the old ones.
  loadScene('hotUpdate');
  director.step(0.1);
  report({ kind: 'newVersion' });
  director.step(0.1);
  // The count covers both visits. A second download of the same version would lead to another
  // restart, and so on without end.
  expect([director.scene?.name, vi.mocked(assets.download).mock.calls.length]).toEqual(['login', 1]);
});

test('a download that ends after the player has left it is used from the next start on, without endless restarts', () => {
  const folder = '/data/remote-asset/';
  let report!: (event: UpdateEvent) => void;
  // The folder that the app's manifest names. `loadManifest` reads it at each call, so a test can
  // switch to the downloaded files in between.
  let inUse = '/app/';
  const assets: NativeAssets = {
    writablePath: '/data/',
    searchPaths: ['/data/remote-asset/1.0.8/', '/app/'],
    loadManifest: () => ({ version: '1.0.9', searchPaths: [inUse] }),
    check: (_, onEvent) => {
      report = onEvent;
    },
    download: () => {},
    removeFolder: () => {},
  };
  globalThis.appShell = { assets };
  settings.isNative = true;
  /** What the game does after a report of the app, and where the app then looks for its files. */
  const begin = (kind: 'upToDate' | 'finished') => {
    loadScene('hotUpdate');
    director.step(0.1);
    report({ kind });
    director.step(0.1);
    // The last call if there was one, otherwise the scene reached: 'restart' or 'login'. Emptying
    // the list keeps one start from counting in the next.
    return [calls.splice(0).pop() ?? director.scene?.name, ...assets.searchPaths];
  };
  // A newer app was installed, then a download ended unseen.
  expect(begin('upToDate')).toEqual(['restart', '/app/']);
  // The same report now finds the paths as they should be, so the game goes on instead of
  // restarting again.
  expect(begin('upToDate')).toEqual(['login', '/app/']);
  inUse = folder;
  expect(begin('upToDate')).toEqual(['restart', folder, '/app/']);
  expect(begin('upToDate')).toEqual(['login', folder, '/app/']);
  // This app puts its own folder first at each start.
  assets.searchPaths.unshift('/app/');
  // From '/app/', folder, '/app/' the paths become folder, '/app/': put in order and without the
  // duplicate, but with no further restart.
  expect(begin('upToDate')).toEqual(['login', folder, '/app/']);
  // The app has forgotten the folders, since the store is full.
  ports.store = { getItem: () => null, setItem: () => {}, removeItem: () => {} };
  assets.searchPaths = ['/app/'];
  // With a store that keeps nothing, a restart would lead to this same state again. The paths are
  // corrected and the game goes on to the login.
  expect(begin('upToDate')).toEqual(['login', folder, '/app/']);
  // The player has chosen to try again, and the download ends during the check.
  expect(begin('finished')).toEqual(['restart', folder, '/app/']);
});
