import { isAndroid, settings } from '~/config/settings';
import { session } from '~/config/state';
import { clock } from '~/engine/clock';
import { storage } from '~/engine/storage';
import { compareVersion } from '../tool/format';
import type { AppCallbacks } from './appShell';
import { methodsOf, PlatformHelper } from './native';

/** Calls one SDK. Some have to be started. */
type Adapter = { init?(): void; [member: string]: unknown };

/** The adapters by name. They are declared where they are made. */
// biome-ignore lint/suspicious/noEmptyInterface: filled from above
export interface SDKs {}

/**
 * The native side's SDKs by name, and what the app reports about this installation. It doesn't import the adapters, so
 * that models, too, can call them.
 */
export const SDKMgr = {
  /** Fetched once, then kept. */
  appVersion: undefined as string | undefined,
  deviceId: undefined as string | undefined,
  channel: undefined as string | undefined,

  sdk_map: {} as Partial<SDKs>,

  callToolMethod: methodsOf('com/example/app/ToolUtil'),
  callShellMethod: methodsOf('com/example/app/AppActivity'),

  /** Starts the adapters, then reads version, device id and channel. */
  init(adapters: SDKs) {
    this.sdk_map = adapters;
    for (const adapter of Object.values<Adapter>(adapters)) adapter.init?.();
    this.getAppVersion();
    this.getDeviceId();
    this.getChannel();
  },

  getSDK<N extends keyof SDKs>(name: N): SDKs[N] | undefined {
    return this.sdk_map[name];
  },

  /** Tells the app which method of an adapter to call for one of its callbacks. */
  onRegisterCallback<A extends keyof SDKs>(name: keyof AppCallbacks, adapter: A, method: keyof SDKs[A] & string) {
    this.callToolMethod('registerCall', 'V', name, `SDKMgr.getSDK('${adapter}').${method}`);
  },

  getAppVersion(): string {
    this.appVersion ??=
      this.callShellMethod('getAppVersionName', 'S') ||
      PlatformHelper.callClassMethod('AppController', 'getAppVersionName', 'S') ||
      '1.0.0';
    return this.appVersion;
  },

  /** Outside of Android, a device without an id gets one that is made once and stored. */
  getDeviceId(): string {
    this.deviceId ??= this.callToolMethod('getDeviceId', 'S');
    if (!this.deviceId && !isAndroid()) {
      this.deviceId = storage.get('machineId') || `fffff${clock.date()}`;
      storage.set('machineId', this.deviceId);
    }
    session.imei = this.deviceId;
    return this.deviceId;
  },

  /** The distribution channel. From app version 1.0.3 on, the app's id follows it, as in "a_194_1888". */
  getChannel(): string {
    if (this.channel === undefined) {
      if (compareVersion('1.0.2', this.getAppVersion())) this.channel = this.callToolMethod('getChannel', 'S');
      else {
        const [, channel = '', appId] = /(.+)_(.*)/.exec(this.callShellMethod('getChannel', 'S')) ?? [];
        this.channel = channel;
        session.APP_ID = Number(appId) || 1888;
      }
    }
    if (this.channel) session.APP_CHANNEL = this.channel;
    else if (settings.IS_DEVELOPMENT) session.APP_CHANNEL = 'test';
    this.getSDK('monitor')?.initSDK();
    return this.channel;
  },
};
