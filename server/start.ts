import { loadSchemas } from '~/common/net/ProtoBuilder';
import { settings } from '~/config/settings';
import { world } from './core/players';
import { openPlayers } from './core/playersFile';
import { portOf, rooms } from './core/rooms';
import { type Listening, listenForCommands, listenForRequests } from './core/sockets';
import { game } from './game';
import { closeTables } from './game/seating';
import { hall } from './hall';
import { pages } from './platform';

export interface Options {
  /** The host name to listen on. The default is reachable from this machine only. */
  host?: string;
  /** The file that stores the players. Without one they are lost when the servers stop. */
  store?: string;
}

interface PracticeServers {
  hallPort: number;
  webPort: number;
  roomPorts: number[];
  close(): Promise<void>;
}

/** Starts hall, rooms and web platform on free ports. They share global data: only one set can run in a process. */
export async function startServers({ host = 'localhost', store }: Options = {}): Promise<PracticeServers> {
  loadSchemas();
  world.load('[]');
  const storePlayers = store ? openPlayers(store) : () => {};
  const open: Listening[] = [];
  const close = async () => {
    await Promise.all(open.splice(0).map((server) => server.close()));
    closeTables();
    await storePlayers();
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
    return { hallPort, webPort, roomPorts: rooms.map(portOf), close };
  } catch (error) {
    await close();
    throw error;
  }
}
