import { createHash, scryptSync } from 'node:crypto';
import { md5 } from 'js-md5';
import { enrich } from './enrich';
import { newToken, type Player, partOf, world } from './players';
import { startOfDay } from './time';
import { ALL_STEPS, tutorial } from './tutorial';

interface Account {
  name: string;
  phone: string;
  /** Salted hashes: of the password's digest, and of the name and number on the identity card. */
  password: string;
  identity: string;
  isRealName: boolean;
  age: number;
  /** Hashes of the tokens that sign the player in without a password, newest last. */
  tokens: string[];
  /** Hash of the id that WeChat or a distribution channel gives the player. */
  outside: string;
  /** When the day of his last sign-in began, in seconds. */
  lastDay: number;
}

/** The web platform's data about a player. Guests count as verified, so that they can try everything. */
export const accountOf = partOf(
  'account',
  (): Account => ({
    name: '',
    phone: '',
    password: '',
    identity: '',
    isRealName: true,
    age: 30,
    tokens: [],
    outside: '',
    lastDay: 0,
  }),
);

/**
 * Accounts that always exist, all with the password "test1234". `newcomer` must still verify his name, `rich` has
 * plenty of everything, `festive` sees every festival and offer in any month.
 */
const READY: Record<string, Partial<Account>> = {
  test: { phone: '13800000000' },
  newcomer: { phone: '13900000000', isRealName: false },
  rich: { phone: '13700000000' },
  festive: { phone: '13600000000' },
};
const READY_PASSWORD = 'test1234';

const MAX_TOKENS = 5;

export const digest = (secret: string) => createHash('sha256').update(secret).digest('hex');
const withSalt = (secret: string, salt: string) => `${salt}:${scryptSync(secret, salt, 32).toString('hex')}`;

/** Salted and slow to compute, for secrets that can be guessed. */
export const hashSecret = (secret: string) => withSalt(secret, newToken());
export const matchesHash = (secret: string, sealed: string) =>
  sealed !== '' && withSalt(secret, sealed.split(':', 1)[0]!) === sealed;

function find(is: (account: Account) => boolean): Player | undefined {
  for (const player of world.players.values()) if (is(accountOf(player))) return player;
  return undefined;
}

export const byPhone = (phone: string) => find((account) => account.phone !== '' && account.phone === phone);

export function byName(name: string): Player | undefined {
  if (!name) return undefined;
  const known = find((account) => account.name === name);
  if (known || !Object.hasOwn(READY, name)) return known;
  const player = create({ name, password: hashSecret(md5(READY_PASSWORD)), ...READY[name] });
  if (name === 'rich') enrich(player);
  if (name === 'festive') {
    player.seesAll = true;
    // Festivals only greet players who have finished the tutorial.
    tutorial(player).steps = ALL_STEPS;
  }
  return player;
}

/** The player whom WeChat or a channel has signed in. The first sign-in creates him. */
export function byOutside(proof: string): Player {
  const outside = digest(proof);
  return find((account) => account.outside === outside) ?? create({ outside });
}

export function create(known: Partial<Account> = {}): Player {
  const player = world.createPlayer();
  Object.assign(accountOf(player), known);
  return player;
}

/** The addresses from which each player has signed in. Only these may change his account. */
const addresses = new WeakMap<Player, Set<string>>();

/** Opens a session, and creates a token for the next sign-in. */
export function admit(player: Player, from: string) {
  const known = addresses.get(player) ?? new Set();
  addresses.set(player, known.add(from));
  const token = newToken();
  const account = accountOf(player);
  account.tokens = [...account.tokens, digest(token)].slice(-MAX_TOKENS);
  account.lastDay = startOfDay();
  return { session: world.openSession(player), token };
}

/**
 * Whether the token signs the player in. It then counts as his newest: the answer, which contains another one, may not
 * reach him.
 */
export function acceptToken(player: Player, token: string): boolean {
  const account = accountOf(player);
  const used = digest(token);
  if (!account.tokens.includes(used)) return false;
  account.tokens = [...account.tokens.filter((one) => one !== used), used];
  return true;
}

/** The player whom a form names by one of his ids, if he has signed in from this address. */
export function playerHere({ pid, userId }: Record<string, string>, from: string): Player | undefined {
  const player = pid ? world.byPid(Number(pid)) : world.players.get(Number(userId));
  return player && addresses.get(player)?.has(from) ? player : undefined;
}
