import { settings } from '~/config/settings';

/** A room, which listens on a port of its own: the login does not say which room it is for. */
export interface Room {
  nodeID: number;
  serverID: number;
  name: string;
  /** As it is listed; clients add `roomPortOffset`. */
  serverPort: number;
}

const FIRST_PORT = settings.ServerPort + 100 - settings.roomPortOffset;

export const rooms: Room[] = ['初级场', '中级场', '高级场', 'VIP场'].map((name, index) => ({
  nodeID: 1100 + index,
  serverID: 1 + index,
  name,
  serverPort: FIRST_PORT + index,
}));

/** The port that a room's clients really connect to. */
export const portOf = (room: Room) => room.serverPort + settings.roomPortOffset;

export const roomAt = (port: number) => rooms.find((room) => portOf(room) === port);
