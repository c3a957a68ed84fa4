import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import { settings } from '~/config/settings';
import { clock } from './core/clock';
import { world } from './core/players';
import { portOf, rooms } from './core/rooms';
import { type Listening, listenForCommands, listenForRequests } from './core/sockets';
import { game } from './game';
import { closeTables } from './game/seating';
import { hall } from './hall';
import { pages } from './platform';

/** Seconds between two looks at whether the players have changed. */
const STORE_EVERY = 2;

export interface Options {
  /** Takes any free ports in place of the installation's. */
  freePorts?: boolean;
  /** The file that keeps the players over a restart; without one they go with the servers. */
  store?: string;
}

interface PracticeServers {
  hallPort: number;
  webPort: number;
  close(): Promise<void>;
}

/** Starts hall, rooms and web platform. They share one world, so a process runs one set of them at a time. */
export async function startServers({ freePorts = false, store }: Options = {}): Promise<PracticeServers> {
  await loadSchemas();
  const endWorld = openWorld(store);
  const open: Listening[] = [];
  const close = async () => {
    await Promise.all(open.splice(0).map((server) => server.close()));
    closeTables();
    endWorld();
  };
  const portFor = (port: number) => (freePorts ? 0 : port);
  const listen = async (server: Promise<Listening>) => {
    open.push(await server);
    return open.at(-1)!.port;
  };
  try {
    const webPort = await listen(listenForRequests(portFor(Number(settings.serverHost.split(':')[1])), pages));
    const hallPort = await listen(listenForCommands(portFor(settings.ServerPort), hall));
    for (const room of rooms) {
      room.serverPort = (await listen(listenForCommands(portFor(portOf(room)), game))) - settings.roomPortOffset;
    }
    return { hallPort, webPort, close };
  } catch (error) {
    await close();
    throw error;
  }
}

/** Reads the players from their file and writes them back whenever they have changed. Gives what ends that. */
function openWorld(file?: string) {
  let stored = file && existsSync(file) ? readFileSync(file, 'utf8') : '[]';
  world.load(stored);
  const store = () => {
    if (!file) return;
    const text = world.store();
    if (text === stored) return;
    mkdirSync(dirname(file), { recursive: true });
    // Written beside and moved over, so that an end at any moment leaves a whole file.
    writeFileSync(`${file}.new`, text);
    renameSync(`${file}.new`, file);
    stored = text;
  };
  const timer = clock.every(STORE_EVERY, store);
  return () => {
    timer.cancel();
    store();
  };
}
