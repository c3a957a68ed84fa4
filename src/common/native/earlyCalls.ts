import { attempt } from '~/engine/log';

type Call = (...args: unknown[]) => void;

/** The functions that the app may call before the program has loaded. */
interface Outside {
  AppleCallBack: Call;
  PlatformThirdInit: Call;
  PlatformThirdLogin: Call;
  PlatformThirdLogout: Call;
  SDKMgr: { getSDK(name: string): Record<string, Call> };
}
const outside = globalThis as unknown as Outside;

const early: (() => void)[] = [];
const later =
  (call: Call): Call =>
  (...args) =>
    early.push(() => call(...args));

/** Publishes functions that only store the calls. The program replaces them by its own as soon as it runs. */
export function storeEarlyCalls() {
  const sdk = (name: string) =>
    new Proxy({}, { get: (_, method: string) => later((...args) => outside.SDKMgr.getSDK(name)[method]?.(...args)) });
  Object.assign(outside, {
    AppleCallBack: later((...args) => outside.AppleCallBack(...args)),
    PlatformThirdInit: later(() => outside.PlatformThirdInit()),
    PlatformThirdLogin: later(() => outside.PlatformThirdLogin()),
    PlatformThirdLogout: later(() => outside.PlatformThirdLogout()),
    SDKMgr: { getSDK: sdk },
  });
}

/** Makes the stored calls, once there is a scene that can show their results. */
export function makeEarlyCalls() {
  for (const call of early.splice(0)) attempt('an early call of the app', call);
}
