import { attempt } from '~/engine/log';

type Call = (...args: unknown[]) => void;

/** The functions that the app may call before there is a login scene. */
interface Outside {
  AppleCallBack: Call;
  PlatformThirdInit: Call;
  PlatformThirdLogin: Call;
  PlatformThirdLogout: Call;
  wechatLogin: Call;
  SDKMgr: { getSDK(name: string): Record<string, Call> };
}
const outside = globalThis as unknown as Outside;

const early: (() => void)[] = [];
const later =
  (call: Call): Call =>
  (...args) =>
    early.push(() => call(...args));

/** The program's own functions, while others stand in for them. */
let program: Partial<Outside> = {};

/**
 * Publishes functions that only store the calls. Called when the page starts, and again when the program has published
 * its own: until the login scene opens, nothing can show a result or go on with a sign-in.
 */
export function storeEarlyCalls() {
  const { AppleCallBack, PlatformThirdInit, PlatformThirdLogin, PlatformThirdLogout, wechatLogin, SDKMgr } = outside;
  program = { AppleCallBack, PlatformThirdInit, PlatformThirdLogin, PlatformThirdLogout, wechatLogin, SDKMgr };
  const sdk = (name: string) =>
    new Proxy({}, { get: (_, method: string) => later((...args) => outside.SDKMgr.getSDK(name)[method]?.(...args)) });
  Object.assign(outside, {
    AppleCallBack: later((...args) => outside.AppleCallBack(...args)),
    PlatformThirdInit: later(() => outside.PlatformThirdInit()),
    PlatformThirdLogin: later(() => outside.PlatformThirdLogin()),
    PlatformThirdLogout: later(() => outside.PlatformThirdLogout()),
    wechatLogin: later(() => outside.wechatLogin()),
    SDKMgr: { getSDK: sdk },
  });
}

/** Makes the stored calls. From then on the app calls the program itself. */
export function makeEarlyCalls() {
  Object.assign(outside, program);
  for (const call of early.splice(0)) attempt('an early call of the app', call);
}
