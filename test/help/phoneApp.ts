/*
 * Installs a global `appShell` that looks up each native call in a table for Android or iOS. Some
 * methods return their answer at once; others answer later on the game's clock, by running a
 * script that calls the game back, so a test must move the clock to get them. The mood changes
 * both ways of answering. The version of downloaded files lives in `storage`, so it outlasts one
 * simulated app, while the saved pictures and registered scripts belong to a single `simulateApp`
 * call.
 */
import type {
  AndroidMethods,
  AppCallbacks,
  AppShell,
  InstallAttribution,
  IosMethods,
  NativeAssets,
  NativeValue,
} from '~/common/native/appShell';
import { HttpHelper, serviceUrl } from '~/common/net/HttpHelper';
import { settings } from '~/config/settings';
import { session } from '~/config/state';
import { clock } from '~/engine/clock';
import { presence } from '~/engine/presence';
import { storage } from '~/engine/storage';

/** How the native side of an app behaves. */
export const MOODS = ['right', 'slow', 'throwing', 'silent', 'twice'] as const;
export type Mood = (typeof MOODS)[number];

const VERSION = '1.0.8';
/** The version of an update, and where the app stores that it has its files. */
const NEWEST = '1.0.99';
/**
 * As long as this key is absent, the app runs on its own files.
 */
const FILES = 'phoneApp.files';
const MEGABYTE = 2 ** 20;

const nothing = () => {};

/**
 * Runs the game in a simulated phone app, which answers all calls. During a payment the page is hidden, as by another
 * app, and the practice servers receive the payment. Returns all calls to the app.
 */
export function simulateApp(system: 'android' | 'ios', mood: Mood = 'right', inviter = 0) {
  const calls: [method: string, ...args: NativeValue[]][] = [];
  // Paths that `saveFile` has written; `putIntoAlbum` reports success only for these.
  const saved = new Set<string>();
  /** The callbacks, by the names that the native side uses. Android receives its own names first. */
  const scripts = new Map<string, string>([
    ['AppleCallBack', 'AppleCallBack'],
    ['saveTextureCallback', "SDKMgr.getSDK('album').saveCallback"],
  ]);

  // Seconds per step. A download of five steps ends after 2.5 seconds, or after 40 when slow.
  const delay = mood === 'slow' ? 8 : 0.5;
  const later = (run: () => void, steps = 1) => {
    if (mood === 'silent') return;
    clock.after(steps * delay, run);
    if (mood === 'twice') clock.after(steps * delay + 0.1, run);
  };
  /** Calls the game back. Android passes all arguments as texts. */
  const callBack = <Name extends keyof AppCallbacks>(name: Name, ...args: Parameters<AppCallbacks[Name]>) =>
    later(() => new Function('args', `${scripts.get(name)}(...args)`)(system === 'android' ? args.map(String) : args));

  // The payment goes out after one delay and the page returns after two. These timers bypass
  // `later`, so the mood 'twice' still pays once, and only the callback in `onPaid` repeats. A
  // silent app doesn't even hide the page.
  const pay = (pid: string | null, payId: string | null, onPaid = nothing) => {
    if (mood === 'silent') return;
    presence.hide();
    clock.after(delay, () => HttpHelper.post(serviceUrl('/paid.php'), { pid: pid ?? '', payId: payId ?? '' }, onPaid));
    clock.after(2 * delay, () => presence.show());
  };
  // The order is a query string: 'pid=3&payId=7' gives '3' and '7'. A missing field becomes an
  // empty text in `pay`.
  const payOrder = (order: string, onPaid?: () => void) => {
    const fields = new URLSearchParams(order);
    pay(fields.get('pid'), fields.get('payId'), onPaid);
  };
  const putIntoAlbum = (path: string) => callBack('saveTextureCallback', saved.has(path) ? 0 : -1);

  const android: AndroidMethods = {
    'com/example/app/AppActivity': {
      getAppVersionName: () => VERSION,
      getChannel: () => 'qb01_1888',
      wxInit: nothing,
      aliPay: (order) => payOrder(order, () => callBack('ALiPayCallback', 9000)),
      authV2: () => callBack('authCallback', '2088000000000000'),
      saveTextureToLocal: putIntoAlbum,
      openqiyuKF: nothing,
      loginOutKf: nothing,
      consultService: nothing,
    },
    'com/example/app/ToolUtil': {
      // `callBack` looks the script up only when the answer is due, so the latest registration
      // counts.
      registerCall: (name, script) => void scripts.set(name, script),
      getDeviceId: () => 'phone',
      getChannel: () => 'qb01',
      vibrate: nothing,
      setClipboard: nothing,
      getClipboard: () => '',
      jumpWechatAndCopy: nothing,
    },
    'com/example/app/wechat/WeChat': {
      wxLogin: () => callBack('wxLoginCallback', 0),
      getCode: () => 'code of the player',
      // Here the query string is inside JSON; in `miniAppPay` it follows the last '?' of the page.
      // Neither passes `onPaid`, so the game only sees its page come back.
      wechatPay: (order) => payOrder(JSON.parse(order).prepayid),
      miniAppPay: (page) => payOrder(page.replace(/.*\?/, '')),
    },
    'com/example/app/ttapi/TTGameRewardVideo': {
      initLoad: nothing,
      showRewardVideoAd: () => callBack('rewardCallback', 1),
    },
    'com/example/app/OaidHelper': { getOaid: () => 'oaid', getVaid: () => 'vaid', getAaid: () => 'aaid' },
    'com/example/app/Monitor': { initSDK: nothing, userRegister: nothing, onPay: nothing, onOrderPayed: nothing },
    'com/example/app/GISMSDK/gism': { initSDK: nothing, onStartApp: nothing, onExitApp: nothing, onCreat: nothing },
    'com/example/game/GISMSDK/gism': { onGamePay: nothing },
    'com/example/app/RangersApp/RangersAppInfo': { onCreat: nothing, onGamePay: nothing },
    'com/example/app/BaiduHelper': { baiduLogAction: nothing },
  };
  // The product carries the payment's id: 'payitem_7' gives '7'.
  const ios: IosMethods = {
    AppController: { getAppVersionName: () => VERSION, 'saveTextureToLocal:': putIntoAlbum },
    IAPManager: {
      'testShow:andPID:': (product, pid) =>
        pay(pid, product.replace('payitem_', ''), () => callBack('AppleCallBack', 14, '购买成功')),
    },
  };
  // Holds one system's classes only, so a call to a class of the other system throws.
  const classes: Record<string, Record<string, (...args: never[]) => unknown>> = system === 'android'
    ? { ...android }
    : { ...ios };

  const filesVersion = () => storage.get(FILES) ?? session.appJsVersion;
  const assets: NativeAssets = {
    writablePath: '/data/',
    searchPaths: JSON.parse(storage.get('HotUpdateSearchPaths') ?? '["/app/"]'),
    loadManifest: (folder) => ({
      version: filesVersion(),
      searchPaths: [storage.get(FILES) ? `${folder}/` : '/app/'],
    }),
    check: (isNewer, onEvent) =>
      later(() => onEvent({ kind: isNewer(filesVersion(), NEWEST) ? 'newVersion' : 'upToDate' })),
    // Progress comes at steps 1 to 4. The new version is stored only at step 5, just before
    // 'finished', so a check in the meantime still finds the old one.
    download(_, onEvent) {
      for (const part of [1, 2, 3, 4])
        later(
          () => onEvent({ kind: 'progress', ratio: part / 4, bytes: part * MEGABYTE, totalBytes: 4 * MEGABYTE }),
          part,
        );
      later(() => {
        storage.set(FILES, NEWEST);
        onEvent({ kind: 'finished' });
      }, 5);
    },
    removeFolder: () => storage.remove(FILES),
  };
  const attribution: InstallAttribution = {
    init: nothing,
    registerWakeUpHandler: nothing,
    // Inviter 5 gives '{"userId":5}', and 0 gives an empty text.
    getInstall: (_, handler) => later(() => handler({ bindData: inviter ? JSON.stringify({ userId: inviter }) : '' })),
  };

  // Methods throw when called, not when read, and plain values such as `writablePath` stay
  // readable. `assets` and `attribution` need their own proxy, because the shell's proxy hands
  // objects out unchanged.
  const moody = <T extends object>(part: T) =>
    mood !== 'throwing'
      ? part
      : new Proxy(part, {
          get(target, key) {
            const member: unknown = Reflect.get(target, key);
            if (typeof member !== 'function') return member;
            return () => {
              throw new Error('the native side is in a bad mood');
            };
          },
        });
  const shell: AppShell = {
    call(className, method, args) {
      // Recorded before the method runs, and without the class name.
      calls.push([method, ...args]);
      const answer = classes[className]![method]!(...(args as never[]));
      // A silent app still runs the method, so `registerCall` keeps its effect; only the answer is
      // lost.
      return mood === 'silent' ? undefined : answer;
    },
    assets: moody(assets),
    attribution: moody(attribution),
    // In a silent app the promise stays pending, although the path is already in `saved`.
    saveFile: (name) =>
      new Promise((resolve) => {
        saved.add(`/data/${name}`);
        later(() => resolve(`/data/${name}`));
      }),
    openAddress: (url) => void calls.push(['openAddress', url]),
    endApp: () => void calls.push(['endApp']),
  };
  Object.assign(settings, { system, isNative: true });
  globalThis.appShell = moody(shell);
  return calls;
}
