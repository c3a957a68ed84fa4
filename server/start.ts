import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import { settings } from '~/config/settings';
import { clock } from '~/engine/clock';
import { world } from './core/players';
import { type Listening, listenForCommands, listenForRequests } from './core/sockets';
import { game } from './game';
import { portOf, rooms } from './game/rooms';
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

export interface PracticeServers {
  hallPort: number;
  webPort: number;
  close(): void;
}

/** Starts hall, rooms and web platform. They share one world, so a process runs one set of them at a time. */
export async function startServers({ freePorts = false, store }: Options = {}): Promise<PracticeServers> {
  await loadSchemas();
  const open: Listening[] = [];
  const close = () => {
    for (const server of open.splice(0)) server.close();
  };
  const keep = async (server: Promise<Listening>) => {
    open.push(await server);
    return open.at(-1)!.port;
  };
  const portFor = (port: number) => (freePorts ? 0 : port);
  try {
    const webPort = await keep(listenForRequests(portFor(Number(settings.serverHost.split(':')[1])), pages));
    const hallPort = await keep(listenForCommands(portFor(settings.ServerPort), (...client) => hall.accept(...client)));
    for (const room of rooms) {
      const port = await keep(listenForCommands(portFor(portOf(room)), (...client) => game.accept(...client)));
      room.serverPort = port - settings.roomPortOffset;
    }
    const stopStoring = store ? keepPlayers(store) : () => world.load();
    return {
      hallPort,
      webPort,
      close() {
        close();
        stopStoring();
      },
    };
  } catch (error) {
    close();
    throw error;
  }
}

/** Reads the players from their file and writes them back whenever they have changed. */
function keepPlayers(file: string) {
  let stored = existsSync(file) ? readFileSync(file, 'utf8') : '[]';
  world.load(stored);
  mkdirSync(dirname(file), { recursive: true });
  const store = () => {
    const text = world.store();
    if (text === stored) return;
    // Written beside and moved over, so that an end at any moment leaves a whole file.
    writeFileSync(`${file}.new`, text);
    renameSync(`${file}.new`, file);
    stored = text;
  };
  const timer = clock.every(STORE_EVERY, store);
  return () => {
    timer.cancel();
    store();
    world.load();
  };
}
