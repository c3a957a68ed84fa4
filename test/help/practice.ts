import { runClock } from '#server/headless';
import { type Options, startServers } from '#server/start';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { TO_SERVER } from '~/common/net/commands';
import { encode } from '~/common/net/ProtoBuilder';
import { settings } from '~/config/settings';
import { director } from '~/engine/director';
import './veterans';

/** Seconds that pass in one step. When the machine was busy, game time slows down, so that nothing times out. */
const LONGEST_STEP = 0.05;

/** Starts practice servers, connects the client of this process to them, and runs the clock of both. */
export async function practice(options: Options = {}) {
  const servers = await startServers(options);
  settings.ServerPort = servers.hallPort;
  settings.serverHost = `localhost:${servers.webPort}`;
  settings.customerService = `http://${settings.serverHost}/chat.html`;
  const stopClock = runClock((seconds) => director.step(Math.min(seconds, LONGEST_STEP)));
  return {
    /** After this, only `director.step` moves the time. */
    stopClock,
    async close() {
      await servers.close();
      stopClock();
    },
  };
}

/** Seconds to wait for something. */
export const TIMEOUT = 60;

/** Resolves with the first result that is truthy. If none comes in time, the error contains the code of the check. */
export async function until<T>(check: () => T): Promise<NonNullable<T>> {
  for (const end = performance.now() + TIMEOUT * 1000; performance.now() < end; ) {
    const result = check();
    if (result) return result;
    await new Promise((resolve) => setTimeout(resolve, 5));
  }
  throw new Error(`waited in vain for ${check}`);
}

const DEVICE = { machineID: 'test', appID: 1888, appChannel: '', appVersion: '', oaid: '', aaid: '' };

/** Encoded login messages, for tests that don't use the models. */
export const logins = {
  hall: (session: string) =>
    encode(TO_SERVER[CMD_HALL.LOGIN], { ...DEVICE, session, nickName: '', parentID: 0, shareChannel: '' }),
  game: (session: string) =>
    encode(TO_SERVER[CMD_GAME.LOGIN], { session, machineID: 'test', behaviorFlags: 0, pageTableCount: 60 }),
};
