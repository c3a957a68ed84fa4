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

// The currencies, as the servers call them.
export const COINS = GOODS_TYPE_COIN;
export const GEMS = GOODS_TYPE_GEM;
export const VOUCHERS = GOODS_TYPE_GIFT;

/** What a new player begins with: little enough for his first gifts to count. */
export const beginning = {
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

/** One player, as all servers know him. What only one feature needs is a part of its own: see `partOf`. */
export class Player {
  nickName = '';
  faceID = 0;
  gender = 0;
  /** The VIP level. */
  memberOrder = 0;
  /** The highest multiple that his cannon takes. */
  gunLevel = beginning.gunLevel;
  /** Every festival and offer is open to him, in any month: for trying out. */
  seesAll = beginning.seesAll;
  skinID = 1;
  goods = new Map(beginning.goods);
  /** Plain records, as they go into the file. */
  parts: Record<string, object> = {};
  /** The connections that he has open now. */
  hall: Client | null = null;
  game: Client | null = null;

  constructor(readonly userId: number) {}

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

/** Adds goods, or takes them with a negative count. What the player does not have is refused, and nothing changes. */
export function give(player: Player, goodsId: number, count: number): boolean {
  const left = player.count(goodsId) + count;
  if (!Number.isSafeInteger(left) || left < 0) return false;
  player.goods.set(goodsId, left);
  return true;
}

/**
 * A feature's own part of each player, stored with him: `const tasks = partOf('tasks', () => ({ done: [] as number[] }))`,
 * then `tasks(player).done`. Only what JSON can hold.
 */
export function partOf<T extends object>(name: string, defaults: () => T): (player: Player) => T {
  const parts = new WeakMap<Player, T>();
  return (player) => {
    let part = parts.get(player);
    if (!part) {
      // Members that the feature got since the player was stored begin with their defaults.
      part = Object.assign(defaults(), player.parts[name]);
      parts.set(player, part);
      player.parts[name] = part;
    }
    return part;
  };
}

/** Nobody can guess it: for sessions and everything else that proves who somebody is. */
export const newToken = () => randomBytes(16).toString('hex');

const FIRST_ID = 10001;

/** All players, and who is signed in. Sessions live in memory only, so a restart asks everybody to sign in again. */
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

  /** Signs a player in: the hall and the rooms take nobody without such a session. */
  openSession(player: Player): string {
    const session = newToken();
    this.sessions.set(session, player);
    return session;
  }

  playerOf(session: string): Player | undefined {
    return this.sessions.get(session);
  }

  /** Begins anew, with the players of a stored text. */
  load(text: string) {
    this.players.clear();
    this.sessions.clear();
    this.nextId = FIRST_ID;
    for (const { userId, goods, ...kept } of JSON.parse(text)) {
      this.nextId = Math.max(this.nextId, userId + 1);
      this.players.set(userId, Object.assign(new Player(userId), kept, { goods: new Map(goods) }));
    }
  }

  store() {
    return JSON.stringify([...this.players.values()]);
  }
}
export const world = new World();
