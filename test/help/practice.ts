import { runClock } from '#server/headless';
import { type Options, startServers } from '#server/start';
import { encode } from '~/common/net/ProtoBuilder';
import { settings } from '~/config/settings';
import { director } from '~/engine/director';

/** Starts practice servers on free ports, points the client of this process to them and lets time run for both. */
export async function practice(options: Options = {}) {
  const servers = await startServers({ freePorts: true, ...options });
  settings.ServerPort = servers.hallPort;
  settings.serverHost = settings.updateHost = `localhost:${servers.webPort}`;
  const stopClock = runClock((seconds) => director.step(seconds));
  return {
    async close() {
      await servers.close();
      stopClock();
    },
  };
}

/** Resolves as soon as the check holds; a test that waits in vain ends by its time limit. */
export async function until<T>(check: () => T): Promise<NonNullable<T>> {
  for (;;) {
    const result = check();
    if (result) return result;
    await new Promise((resolve) => setTimeout(resolve, 5));
  }
}

const DEVICE = { machineID: 'test', appID: 1888, appChannel: '', appVersion: '', oaid: '', aaid: '' };

/** The login messages as they are sent, for tests that have no use for the models. */
export const logins = {
  hall: (session: string) =>
    encode('loginServer.login.c2s.Login', { ...DEVICE, session, nickName: '', parentID: 0, shareChannel: '' }),
  game: (session: string) =>
    encode('gameServer.login.c2s.Login', { session, machineID: 'test', behaviorFlags: 0, pageTableCount: 60 }),
};
