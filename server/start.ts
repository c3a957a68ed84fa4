import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import { settings } from '~/config/settings';
import { clock } from './core/clock';
import { world } from './core/players';
import { rooms } from './core/rooms';
import { type Listening, listenForCommands, listenForRequests } from './core/sockets';
import { game } from './game';
import { closeTables } from './game/seating';
import { hall } from './hall';
import { pages } from './platform';

/** Seconds between two looks at whether the players have changed. */
const STORE_EVERY = 2;

export interface Options {
  /** The address that they serve: this machine only, unless others know it by that. */
  host?: string;
  /** The file that keeps the players over a restart; without one they go with the servers. */
  store?: string;
}

interface PracticeServers {
  hallPort: number;
  webPort: number;
  close(): Promise<void>;
}

/** Starts hall, rooms and web platform on free ports. They share one world, so a process runs one set at a time. */
export async function startServers({ host = 'localhost', store }: Options = {}): Promise<PracticeServers> {
  await loadSchemas();
  const endWorld = openWorld(store);
  const open: Listening[] = [];
  const close = async () => {
    await Promise.all(open.splice(0).map((server) => server.close()));
    closeTables();
    endWorld();
  };
  const listen = async (server: Promise<Listening>) => {
    open.push(await server);
    return open.at(-1)!.port;
  };
  try {
    const webPort = await listen(listenForRequests(host, pages));
    const hallPort = await listen(listenForCommands(host, hall));
    for (const room of rooms) {
      room.serverPort = (await listen(listenForCommands(host, game))) - settings.roomPortOffset;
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
