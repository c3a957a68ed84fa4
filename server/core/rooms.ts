import { settings } from '~/config/settings';

/** A room, which listens on a port of its own: the login does not say which room it is for. */
export interface Room {
  nodeID: number;
  serverID: number;
  name: string;
  /** As it is listed; clients add `roomPortOffset`. */
  serverPort: number;
  /** The stakes of a shot that its cannons take. Whoever has no cannon for the smallest is not let in, … */
  minMultiple: number;
  maxMultiple: number;
  /** … unless the room is for VIPs: from this level on they are lent one. */
  minVip: number;
}

const FIRST_PORT = settings.ServerPort + 100 - settings.roomPortOffset;

const room = (index: number, name: string, minMultiple: number, maxMultiple: number, minVip = 0): Room => ({
  nodeID: 1100 + index,
  serverID: 1 + index,
  name,
  serverPort: FIRST_PORT + index,
  minMultiple,
  maxMultiple,
  minVip,
});

export const rooms = [
  room(0, '初级场', 100, 1000),
  room(1, '中级场', 1000, 500_000),
  room(2, '高级场', 10_000, 1_000_000),
  room(3, 'VIP场', 10_000, 1_000_000, 2),
];

/** The port that a room's clients really connect to. */
export const portOf = (room: Room) => room.serverPort + settings.roomPortOffset;

export const roomAt = (port: number) => rooms.find((room) => portOf(room) === port);
