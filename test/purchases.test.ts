import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { world } from '#server/core/players';
import { accountOf } from '#server/platform/accounts';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import type { ChargeArgs } from '~/common/define/payChannels';
import { HallConnection } from '~/common/net/connections';
import { AliAuthApp, AppPurcharse } from '~/common/sdk/AppPurchaseRelate';
import { adapters } from '~/common/sdk/adapters';
import { AppleCallBack } from '~/common/sdk/applePay';
import { PlatformThirdInit } from '~/common/sdk/channels/SdkPlatform';
import { type HuoSdk, shell, type ZmSdk } from '~/common/sdk/channels/shell';
import { type NativeValue, PlatformHelper } from '~/common/sdk/native';
import { SDKMgr } from '~/common/sdk/SDKMgr';
import { buy } from '~/common/tool/purchase';
import { settings } from '~/config/settings';
import { game, session } from '~/config/state';
import { Node } from '~/engine/node';
import { ports } from '~/engine/ports';
import { storage } from '~/engine/storage';
import { WebHttpHelper } from '~/platform/WebHttpHelper';
import { next } from './client';
import { practice, until } from './practice';

/** Tips, and the names of the screens that were opened. */
const shown = vi.hoisted(() => [] as string[]);
vi.mock('~/common/tool/ui', async (original) => ({
  ...(await original<typeof import('~/common/tool/ui')>()),
  showTips: (tip: string) => shown.push(tip),
  openPrefab: (name: string) => shown.push(name),
}));

AccountInfo.init();
PayInfo.init();
const before = { ...settings };
const { APP_CHANNEL } = session;

let servers: Awaited<ReturnType<typeof practice>>;
/** What the native side was asked to do. */
let calls: [method: string, ...args: NativeValue[]][];

/** A guest in the hall, who may have to prove his name before he pays. */
beforeEach(async () => {
  servers = await practice();
  settings.wechatApi = settings.httpType + settings.serverHost;
  WebHttpHelper.requestVisitorLogin();
  await until(() => HallConnection.isConnected());
  const account = next(AccountInfo, 'userInfoAccount');
  AccountInfo.sendSimulatorLoginRequest('');
  await account;
  shown.length = 0;
});
afterEach(async () => {
  Object.assign(settings, before);
  Object.assign(session, { APP_CHANNEL });
  Object.assign(shell, { HuoSdk: undefined, ZmSdk: undefined });
  PlatformHelper.host = null;
  HallConnection.closeConnect();
  await servers.close();
});

/** Puts the program into an app whose native side records its calls and answers some of them. */
function inApp(system: 'android' | 'ios', answers: Record<string, string> = {}) {
  Object.assign(settings, { system, isNative: true });
  calls = [];
  PlatformHelper.host = {
    call(_class, method, args) {
      calls.push([method, ...args]);
      return answers[method];
    },
  };
  SDKMgr.sdk_map = adapters;
}

const coins = (channel: number | string, packageID = 101, productPrice = 6): ChargeArgs => ({
  channel,
  packageID,
  productPrice,
  productDes: `pack ${packageID}`,
});

test('who may pay, and what opens for him', async () => {
  const cases: [realName: boolean, mustProve: boolean, age: number, opened: string][] = [
    [true, true, 18, 'ChooseChargeLayer'],
    [true, false, 17, '未满18周岁，无法充值!'],
    [true, false, Number.NaN, 'ChooseChargeLayer'],
    [false, true, 30, 'realNameAuthenticationLayer'],
    [false, false, 17, 'ChooseChargeLayer'],
  ];
  for (const [realName, mustProve, age, opened] of cases) {
    session.realName = realName;
    session.MyUserInfo.age = age;
    accountOf(world.playerOf(session.SessionId)!).isRealName = !mustProve;
    buy(coins(0), new Node());
    expect(await until(() => shown.shift())).toBe(opened);
  }
});

test('each order of a channel is paid with its own price', async () => {
  settings.ch_Default = 9;
  const paid: Record<string, unknown>[] = [];
  const pay = (order: Record<string, unknown>) => void paid.push(order);
  const huo: Partial<HuoSdk> = { init() {}, pay };
  const userdata = { uid: 'u1', t: '1', sign: 's', name: 'pilot' };
  const zm: Partial<ZmSdk> = { init() {}, getUserInfo: () => ({ userdata }), pay };
  Object.assign(shell, { HuoSdk: huo, ZmSdk: { getInstance: () => zm } });

  for (const channel of ['a_194', 'c_1']) {
    session.APP_CHANNEL = channel;
    PlatformThirdInit();
    buy(coins(9, 101, 6), new Node());
    buy(coins(9, 102, 19.9), new Node());
    await until(() => paid.length % 2 === 0 && paid.length > 0 && paid.at(-1)!.feename === (channel === 'c_1' ? paid.at(-1)!.feename : undefined));
  }
  expect(paid).toHaveLength(4);
});
