/*
 * Runs the real SDKMgr and adapters against a fake native side and checks which calls reach it.
 * The start helper resets the shared settings, session and SDKMgr fields, installs an appShell
 * that records each call as text, and then initialises the SDKs. Tests compare that record and the
 * resulting state, and a hook afterwards puts the browser settings back.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { getMethodSignature } from '~/common/native/native';
import { SDKMgr } from '~/common/native/SDKMgr';
import { settings } from '~/config/settings';
import { session } from '~/config/state';
import { log } from '~/engine/log';
import { adapters } from './adapters';

const calls: string[] = [];

/** Starts the SDKs anew: with answers in an Android app, without in a browser. */
function start(answers?: Record<string, string | undefined>) {
  // Emptied in place, because the fake shell and the tests share this one array.
  calls.length = 0;
  settings.system = answers ? 'android' : 'browser';
  settings.isNative = answers !== undefined;
  globalThis.appShell = {
    call(className, method, args, signature) {
      // Only the last part of the class path is kept and the signature follows without a space, as
      // in "gism onGamePay 101 0(II)V".
      calls.push([className.slice(className.lastIndexOf('/') + 1), method, ...args].join(' ') + signature);
      // A method without a listed answer gives an empty text, which is why deviceId is '' in the
      // channel cases.
      return answers?.[method] ?? '';
    },
  };
  // These values outlive a start, so they are cleared to let each case get its own. APP_ID is
  // reset as well because a channel such as new_1999 changes it.
  Object.assign(SDKMgr, { appVersion: undefined, deviceId: undefined, channel: undefined });
  Object.assign(session, { APP_ID: 1888, APP_CHANNEL: 'qb01' });
  SDKMgr.init(adapters);
}
afterEach(() => {
  globalThis.appShell = undefined;
  Object.assign(settings, { system: 'browser', isNative: false });
});

test('signatures follow from the arguments', () => {
  // The value of a number decides its type: 3 is whole and becomes I, 2.5 becomes F.
  expect(getMethodSignature('V', 'text', true, 3, 2.5)).toBe('(Ljava/lang/String;ZIF)V');
  expect(getMethodSignature('S')).toBe('()Ljava/lang/String;');
});

test('a browser has an id of its own, made once, and calls nothing native', () => {
  start();
  const { deviceId } = SDKMgr;
  expect(deviceId).toMatch(/^fffff\d{13}$/);
  // The second start clears SDKMgr.deviceId, so the equal id below can't come from that field.
  start();
  expect([SDKMgr.deviceId, session.imei, SDKMgr.appVersion, session.APP_ID]).toEqual([
    deviceId,
    deviceId,
    '1.0.0',
    1888,
  ]);
  expect(calls).toEqual([]);
});

test('the game goes on if the native side throws, answers nothing or is missing, and logs the call that failed', () => {
  const errors = vi.spyOn(log.sink, 'error').mockImplementation(() => {});
  const warned = vi.spyOn(log.sink, 'warn').mockImplementation(() => {});
  Object.assign(settings, { system: 'android', isNative: true });
  const call = vi.fn().mockImplementationOnce(() => {
    throw new Error('no such method');
  });
  // The first shell throws once, for the version, and then returns undefined for getOaid. The
  // other two can't be called at all, yet their four requests add just one warning.
  for (const appShell of [{ call }, {}, undefined]) {
    globalThis.appShell = appShell;
    SDKMgr.appVersion = undefined;
    expect([SDKMgr.getAppVersion(), adapters.Oaid.getOaid()]).toEqual(['1.0.0', '']);
  }
  expect(errors.mock.calls.map(([what]) => what)).toEqual([expect.stringContaining('getAppVersionName')]);
  expect(warned.mock.calls.flat()).toEqual([
    expect.stringContaining('getOaid'),
    expect.stringContaining('no native side'),
  ]);
  vi.restoreAllMocks();
});

// At 1.0.2 the channel is taken whole. In the later versions the number after the last underscore
// becomes APP_ID, so a_194_1999 gives a_194 and 1999, and an answer without a number gives "test".
// 1.0.10 must count as later than 1.0.2, though as text it would sort before it.
test.each([
  ['1.0.2', 'old', 'old', 1888],
  ['1.0.10', 'new_1999', 'new', 1999],
  ['1.0.3', 'new', 'test', 1888],
  ['1.0.3', 'a_194_1999', 'a_194', 1999],
  ['1.0.3', undefined, 'test', 1888],
])('app %s that answers %s comes from channel %s', (getAppVersionName, getChannel, channel, appId) => {
  start({ getAppVersionName, getChannel });
  expect([session.APP_CHANNEL, session.APP_ID, SDKMgr.deviceId]).toEqual([channel, appId, '']);
  // The adapters begin with wechat, whose init registers this callback first; changing either
  // order fails here.
  expect(calls[0]).toBe(
    "ToolUtil registerCall wxLoginCallback SDKMgr.getSDK('wechat').loginCallback(Ljava/lang/String;Ljava/lang/String;)V",
  );
});

test.each([
  ['kuaishou1', ['Monitor initSDK 10000 planegame', 'Monitor onPay 0.5']],
  ['uc1', ['gism onCreat visitor', 'gism onGamePay 101 0(II)V']],
  ['toutiao1', ['RangersAppInfo onCreat visitor', 'RangersAppInfo onGamePay 101 0.5(Ljava/lang/String;F)V']],
  ['baidu1', ['BaiduHelper baiduLogAction PURCHASE purchase_money 50']],
  ['qb01', []],
])('players of channel %s are reported to no SDK but its own', (channel, expected) => {
  // The suffix keeps the channel from becoming "test", and 1.0.7 is the lowest version that still
  // reports to Baidu.
  start({ getAppVersionName: '1.0.7', getChannel: `${channel}_1888` });
  adapters.GismSDK.createGame('visitor');
  adapters.RangersAppInfo.createGame('visitor');
  adapters.monitor.onPay(0.5);
  adapters.GismSDK.payGame(101, 0.5);
  adapters.RangersAppInfo.payGame(101, 0.5);
  adapters.BaiduHelper.logAction('PURCHASE', 'purchase_money', 50);
  const reports = calls.filter((call) => !/^(ToolUtil|AppActivity)/.test(call));
  // The lists must match in length and order, so one report to a foreign SDK fails the case. For
  // uc the price 0.5 is cut to 0.
  expect(reports).toEqual(expected.map((report) => expect.stringContaining(report)));
});
