import { attempt } from '~/engine/log';

type Call = (...args: unknown[]) => void;

/** What the app calls by name, and may call before the program is there. */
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

/** Stands in for the program, which later publishes itself under the same names, and keeps the calls for it. */
export function hearEarlyCalls() {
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

/** Makes them, once a scene stands that can show what they lead to. */
export function makeEarlyCalls() {
  for (const call of early.splice(0)) attempt('an early call of the app', call);
}
