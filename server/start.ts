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

interface Ports {
  hallPort: number;
  webPort: number;
  roomPorts: number[];
}

/** A server without a port here takes a free one. */
export interface Options extends Partial<Ports> {
  /** The host name to listen on. The default is reachable from this machine only. */
  host?: string;
  /** The file that stores the players. Without one they are lost when the servers stop. */
  store?: string;
}

interface PracticeServers extends Ports {
  close(): Promise<void>;
}

/** Starts hall, rooms and web platform. They share global data: only one set can run in a process. */
export async function startServers({ host = 'localhost', store, ...given }: Options = {}): Promise<PracticeServers> {
  loadSchemas();
  world.load('[]');
  const storePlayers = store ? openPlayers(store) : () => {};
  const open: Listening[] = [];
  const close = async () => {
    await Promise.all(open.splice(0).map((server) => server.close()));
    closeTables();
    await storePlayers();
  };
  // 0 stands for any free port. One that was given may be taken by another program.
  const listen = async (start: (port: number) => Promise<Listening>, wanted = 0) => {
    open.push(await start(wanted).catch(() => start(0)));
    return open.at(-1)!.port;
  };
  try {
    const webPort = await listen((port) => listenForRequests(host, port, pages), given.webPort);
    const hallPort = await listen((port) => listenForCommands(host, port, hall), given.hallPort);
    for (const [index, room] of rooms.entries()) {
      const port = await listen((wanted) => listenForCommands(host, wanted, game), given.roomPorts?.[index]);
      room.serverPort = port - settings.roomPortOffset;
    }
    return { hallPort, webPort, roomPorts: rooms.map(portOf), close };
  } catch (error) {
    await close();
    throw error;
  }
}
