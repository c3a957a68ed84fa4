import { settings } from '~/config/settings';

/** A room. Each listens on its own port, since the login doesn't name the room. */
export interface Room {
  nodeID: number;
  serverID: number;
  name: string;
  /** The port in the list of rooms; clients add `roomPortOffset`. */
  serverPort: number;
  /** The smallest and largest stake of a shot. A player whose cannon can't fire the smallest is refused, … */
  minMultiple: number;
  maxMultiple: number;
  /** … except in a room for VIPs: from this VIP level on, every cannon can fire the smallest. */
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

/** The port on which a room listens. */
export const portOf = (room: Room) => room.serverPort + settings.roomPortOffset;

export const roomAt = (port: number) => rooms.find((room) => portOf(room) === port);
