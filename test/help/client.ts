import { world } from '#server/core/players';
import type { Options } from '#server/start';
import { services } from '~/app/services';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallConnection } from '~/common/net/connections';
import { BindTool, type Fields, type Model } from '~/engine/observable';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';
import { practice, TIMEOUT, until } from './practice';

/** Resolves with the next value of the field. A promise that never resolves doesn't keep the process alive. */
export function next<T extends Model, K extends keyof Fields<T> & string>(model: T, field: K) {
  return new Promise<Fields<T>[K]>((resolve) => {
    const handle = BindTool.bind(model, field, ({ value }) => {
      BindTool.unbind(handle);
      resolve(value);
    });
  });
}

/** Sends a request, and resolves with the value that its answer sets. Rejects after `TIMEOUT` seconds. */
export function ask<T extends Model, K extends keyof Fields<T> & string>(model: T, field: K, send: () => void) {
  const answer = next(model, field);
  const silence = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error(`no answer set "${field}"`)), TIMEOUT * 1000).unref();
  });
  send();
  return Promise.race([answer, silence]);
}

/** Signs in on the platform, as a new guest by default, and then in the hall. Resolves with the account. */
export async function enterHall(signIn = () => WebHttpHelper.requestVisitorLogin()) {
  signIn();
  await until(() => HallConnection.isConnected());
  return ask(AccountInfo, 'userInfoAccount', () => AccountInfo.sendSimulatorLoginRequest(''));
}

/** A client in the hall, as a new guest, with its own practice servers, real sockets and real time. */
export async function openClient(options?: Options) {
  const servers = await practice(options);
  for (const service of Object.values(services)) service.init();
  await enterHall();
  return {
    player: world.players.get(AccountInfo.userId)!,
    close() {
      HallConnection.closeConnect();
      servers.close();
    },
  };
}
