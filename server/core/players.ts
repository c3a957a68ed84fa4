import { randomBytes } from 'node:crypto';
import {
  GOODS_TYPE_COIN,
  GOODS_TYPE_GEM,
  GOODS_TYPE_GIFT,
  GOODS_TYPE_LOCK,
  GOODS_TYPE_SCATTER,
  GOODS_TYPE_WILD,
} from '~/common/define/goods';
import type { Client } from './client';

// Short names of the currencies.
export const COINS = GOODS_TYPE_COIN;
export const GEMS = GOODS_TYPE_GEM;
export const VOUCHERS = GOODS_TYPE_GIFT;

/** What a new player starts with: so little that his first gifts matter. */
export const newPlayerDefaults = {
  gunLevel: 100,
  seesAll: false,
  goods: [
    [COINS, 40_000],
    [GEMS, 100],
    [GOODS_TYPE_WILD, 2],
    [GOODS_TYPE_LOCK, 2],
    [GOODS_TYPE_SCATTER, 2],
  ] as [number, number][],
};

/** The id by which players know each other: it names the receiver of a gift. */
export const gameIdOf = (userId: number) => userId + 6_600_000;

/** A player, shared by all servers. Data that only one feature needs is kept with `partOf`. */
export class Player {
  nickName = '';
  faceID = 0;
  gender = 0;
  /** The VIP level. */
  memberOrder = 0;
  /** The highest multiple that his cannon can fire. */
  gunLevel = newPlayerDefaults.gunLevel;
  /** For testing: every festival and offer is open to him in any month. */
  seesAll = newPlayerDefaults.seesAll;
  skinID = 1;
  goods = new Map(newPlayerDefaults.goods);
  /** The data of the features, by name, as stored in the file. */
  parts: Record<string, object> = {};
  /** His open connections. */
  hall: Client | null = null;
  game: Client | null = null;

  /** `userId` is his id in the hall and the rooms, `pid` the one of his account on the web platform. */
  constructor(
    readonly userId: number,
    readonly pid = userId + 900_000,
  ) {}

  get gameId() {
    return gameIdOf(this.userId);
  }

  get coins() {
    return this.count(COINS);
  }

  count(goodsId: number) {
    return this.goods.get(goodsId) ?? 0;
  }

  toJSON() {
    const { hall, game, goods, ...kept } = this;
    return { ...kept, goods: [...goods] };
  }
}

/** Adds goods, or takes them with a negative count. If the player has too few, nothing changes and it returns false. */
export function give(player: Player, goodsId: number, count: number): boolean {
  const left = player.count(goodsId) + count;
  if (!Number.isSafeInteger(left) || left < 0) return false;
  player.goods.set(goodsId, left);
  return true;
}

/**
 * Data that one feature keeps for each player, stored with him. It must fit into JSON. After
 * `const tasks = partOf('tasks', () => ({ done: 0 }))` the feature reads and changes `tasks(player).done`.
 */
export function partOf<T extends object>(name: string, defaults: () => T): (player: Player) => T {
  const parts = new WeakMap<Player, T>();
  return (player) => {
    let part = parts.get(player);
    if (!part) {
      // Fields that were added since the player was stored start with their defaults.
      part = Object.assign(defaults(), player.parts[name]);
      parts.set(player, part);
      player.parts[name] = part;
    }
    return part;
  };
}

/** A random token that nobody can guess, for sessions and other proofs of identity. */
export const newToken = () => randomBytes(16).toString('hex');

const FIRST_ID = 10001;

/** All players, and their sessions. Sessions are kept in memory only, so everybody signs in again after a restart. */
class World {
  readonly players = new Map<number, Player>();
  private readonly sessions = new Map<string, Player>();
  private nextId = FIRST_ID;

  createPlayer(): Player {
    const player = new Player(this.nextId++);
    player.nickName = `ID_${player.userId}`;
    this.players.set(player.userId, player);
    return player;
  }

  byPid(pid: number): Player | undefined {
    return [...this.players.values()].find((player) => player.pid === pid);
  }

  byGameId(gameId: number): Player | undefined {
    return [...this.players.values()].find((player) => player.gameId === gameId);
  }

  /** Signs a player in. The hall and the rooms accept only players with a session. */
  openSession(player: Player): string {
    const session = newToken();
    this.sessions.set(session, player);
    return session;
  }

  playerOf(session: string): Player | undefined {
    return this.sessions.get(session);
  }

  /** Replaces all players by those of a stored text. */
  load(text: string) {
    this.players.clear();
    this.sessions.clear();
    this.nextId = FIRST_ID;
    // Older files have one id for everything. Devices know these players by it.
    for (const { userId, pid = userId, goods, ...kept } of JSON.parse(text)) {
      this.nextId = Math.max(this.nextId, userId + 1);
      this.players.set(userId, Object.assign(new Player(userId, pid), kept, { goods: new Map(goods) }));
    }
  }

  store() {
    return JSON.stringify([...this.players.values()]);
  }
}
export const world = new World();
