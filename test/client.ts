/*
 * Runs the client's data models against practice servers, without any screens. signIn starts the
 * servers, initialises the models, connects and waits for the account. Tests then use `ask` to
 * send a request and get the value that its answer publishes on a model.
 */
import { world } from '#server/core/players';
import type { Options } from '#server/start';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { bountyDataManager } from '~/common/datamodel/hall/bountyDataManager';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { GuideInfo } from '~/common/datamodel/hall/GuideInfo';
import { HallActivityInfo } from '~/common/datamodel/hall/HallActivityInfo';
import { HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { HallFortUpgradeInfo } from '~/common/datamodel/hall/HallFortUpgradeInfo';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { HallTaskInfo } from '~/common/datamodel/hall/HallTaskInfo';
import { InvitationInfo } from '~/common/datamodel/hall/InvitationInfo';
import { KefuInfo } from '~/common/datamodel/hall/KefuInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { HallConnection } from '~/common/net/connections';
import { settings } from '~/config/settings';
import { session } from '~/config/state';
import { BindTool, type Fields, type Target } from '~/engine/observable';
import { practice, until } from './practice';

const MODELS = [
  AccountInfo,
  HallActivityInfo,
  HallFortUpgradeInfo,
  HallGoodsInfo,
  HallTaskInfo,
  InvitationInfo,
  PayInfo,
  TaskSystemInfo,
  ServerInfo,
  KefuInfo,
  HallExternInfo,
  GuideInfo,
  GoodsInfoDataCache,
  bountyDataManager,
];

/** Resolves with what the field is set to next; nothing that waits in vain keeps a test from ending. */
export function next<T extends Target, K extends keyof Fields<T> & string>(model: T, field: K) {
  // The listener removes itself at the first value, so later changes of the field do not reach it.
  return new Promise<Fields<T>[K]>((resolve) => {
    const handle = BindTool.bind(model, field, ({ value }) => {
      BindTool.unbind(handle);
      resolve(value);
    });
  });
}

/** Sends a request and resolves with what its answer publishes. */
export function ask<T extends Target, K extends keyof Fields<T> & string>(model: T, field: K, send: () => void) {
  // Listens before sending, so that even an answer that arrives at once is not missed.
  const answer = next(model, field);
  send();
  return answer;
}

/** The real client on practice servers of its own, with a new player in the hall. */
export async function signIn(options?: Options) {
  const servers = await practice(options);
  // The models are set up before the connection opens, so they are ready for the first message.
  for (const model of MODELS) model.init();
  const player = world.createPlayer();
  // The session is opened directly in the server's world, which spares the test the sign-in at the
  // platform.
  session.SessionId = world.openSession(player);
  HallConnection.connectServer('localhost', settings.ServerPort);
  await until(() => HallConnection.isConnected());
  // Waits until the account is published, so callers get a client that already knows its player.
  await ask(AccountInfo, 'userInfoAccount', () => AccountInfo.sendSimulatorLoginRequest(''));
  return {
    player,
    // The client hangs up first, so it does not see its servers vanish during a connection.
    close() {
      HallConnection.closeConnect();
      servers.close();
    },
  };
}
