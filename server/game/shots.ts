import { CMD_FISH } from '~/common/define/CMD_FISH';
import { GOODS_TYPE_STRONG, type GoodsCount, WORD_CARDS } from '~/common/define/goods';
import { FishType, isGame, isSmall, kindOf } from '~/common/define/targets';
import { between, random } from '~/common/tool/random';
import { push } from '../core/answers';
import { isCelebrated } from '../core/festivals';
import { trade } from '../core/goods';
import { COINS, give, type Player, partOf, VOUCHERS } from '../core/players';
import { count } from '../core/statistics';
import { countPlane } from './fifthPlane';
import type { Target } from './sky';
import type { Seat } from './table';
import { bonusOf, isOrdinary, multipleOf, payoutOf } from './targets';

/** More bullets than a client ever has in the air. Older ones can't hit anything any more. */
const MAX_BULLETS = 64;
/** Large targets leave a strengthening stone. */
const STONE: GoodsCount = { goodsID: GOODS_TYPE_STRONG, goodsCount: 1 };
/** One of the four supplies in a crate explodes by itself and leaves vouchers. */
const ENVELOPE_BOMB = 4;
const ENVELOPE_BOMB_VOUCHERS = 50;
/** During the festival of its words, a target of at least this multiple may leave a word card. */
const WORD_MULTIPLE = 15;
const WORD_CHANCE = 0.05;
/** The share of each stake that also charges the phoenix and the wingmen. */
const ENERGY = 0.05;
const MAX_ENERGY = 2_000_000_000;

/** The energy of the skins' special weapons, in coins. */
export const energy = partOf('energy', () => ({ phoenix: 0, wingman: 0 }));

/** Whether the seat may fire this stake. In a room for VIPs, every cannon can fire the smallest one. */
export function isAllowed({ table, player }: Seat, stake: number): boolean {
  const { minMultiple } = table.room;
  return stake >= minMultiple && stake <= Math.max(minMultiple, player.gunLevel);
}

/** Takes the stake of a shot. Returns false, without a shot, if the player can't pay or the stake is not allowed. */
export function fire(seat: Seat, bulletID: number, stake: number): boolean {
  const { player, bullets } = seat;
  if (!isAllowed(seat, stake) || !give(player, COINS, -stake)) return false;
  bullets.delete(bulletID);
  bullets.set(bulletID, stake);
  if (bullets.size > MAX_BULLETS) bullets.delete(bullets.keys().next().value!);
  const pools = energy(player);
  pools.phoenix = Math.min(pools.phoenix + stake * ENERGY, MAX_ENERGY);
  pools.wingman = Math.min(pools.wingman + stake * ENERGY, MAX_ENERGY);
  return true;
}

/** Decides what a bullet catches among the targets that it hit. A bullet hits once, and a target is caught once. */
export function openNet(seat: Seat, bulletID: number, ids: number[]) {
  const stake = seat.bullets.get(bulletID);
  if (!stake) return;
  seat.bullets.delete(bulletID);
  const hit = alive(seat, ids);
  for (const target of hit) {
    const worth = multipleOf(target.type) + bonusOf(target.type);
    if (random() < payoutOf(seat.player, stake) / worth / hit.length) win(seat, target, stake);
  }
}

export function alive({ table: { sky } }: Seat, ids: number[]): Target[] {
  return [...new Set(ids)].map((id) => sky.get(id)).filter((target) => target !== undefined);
}

/** Pays a catch and sends it to the table. `supply` is the content of a crate, 1 to 4. */
export function win(seat: Seat, target: Target, stake: number, supply = between(1, 4)) {
  const { table, player, prizes } = seat;
  const { id, type } = target;
  const multiple = type === FishType.FISH_CAISHEN ? between(100, 500) : multipleOf(type);
  const goods = !isSmall(type) && isOrdinary(type) ? [STONE] : [];
  const fireSupply = type === FishType.FISH_SUPPLYCRATE ? supply : 0;
  const fishPresent = fireSupply === ENVELOPE_BOMB ? ENVELOPE_BOMB_VOUCHERS : 0;
  give(player, COINS, stake * multiple);
  count(player, 'kills');
  countPlane(player);
  count(player, 'coins', stake * multiple);
  count(player, 'race', stake * multiple);
  if (type === FishType.FISH_CAISHEN) count(player, 'mammon', stake * multiple);
  give(player, VOUCHERS, fishPresent);
  pushCatch(seat, target, { fishScore: stake * multiple, fishMulti: multiple, goods, fireSupply, fishPresent });
  if (goods.length) trade(player, goods);
  if (type === FishType.FISH_FROZEN) table.sky.freeze();
  else if (bonusOf(type) && !fishPresent) prizes.set(id, { id, type, stake, supply });
}

interface Catch {
  fishScore: number;
  fishMulti: number;
  /** The weapon that caught it; none for an ordinary shot. */
  fishKind?: number;
  goods?: GoodsCount[];
  fireSupply?: number;
  fishPresent?: number;
}

/** Gives the catcher a word card, by chance. Returns the number of its word, or 0. */
function findWord(player: Player, multiple: number): number {
  if (multiple < WORD_MULTIPLE || !isCelebrated(player, 'doubleFestival') || random() >= WORD_CHANCE) return 0;
  const word = between(1, WORD_CARDS.length);
  trade(player, [{ goodsID: WORD_CARDS[word - 1]!, goodsCount: 1 }]);
  return word;
}

/** Removes a target and sends the table who caught it. The catcher may also get a word card. */
export function pushCatch(
  seat: Seat,
  { id, type }: Pick<Target, 'id' | 'type'>,
  { goods, ...won }: Catch,
  to = seat.table.players,
) {
  const { table, chair, player } = seat;
  table.sky.take(id);
  const { phoenix, wingman } = energy(player);
  const caught = {
    chairID: chair,
    fishID: id,
    fishKind: kindOf(type),
    catchFishGoodsItem: goods,
    baojiNum: false,
    CionScore: player.coins,
    phoenixPool: Math.floor(phoenix),
    midautumnPool: Math.floor(wingman),
    ...won,
  };
  const wordNum = findWord(player, won.fishMulti);
  // A client shows each word as if its own player had got it, so only the catcher's receives it.
  push(wordNum ? table.others(seat) : to, CMD_FISH.CATCH_FISH, caught);
  if (wordNum) push(player, CMD_FISH.CATCH_FISH, { ...caught, wordNum });
}

/** Explodes a bomb: all ordinary targets that it reaches die, and pay up to the bomb's worth. */
export function explodeBomb(seat: Seat, bombID: number, ids: number[]) {
  const { table, chair, player, prizes } = seat;
  const bomb = prizes.get(bombID);
  if (!bomb || isGame(bomb.type)) return;
  prizes.delete(bombID);
  const reaches = ({ type }: Target) => isOrdinary(type) && (bomb.type === FishType.FISH_DAZHADAN || isSmall(type));
  const swept = alive(seat, ids).filter(reaches);
  if (!swept.length) return;
  const worth = swept.reduce((sum, { type }) => sum + multipleOf(type), 0);
  const fishMulti = Math.min(worth, bonusOf(bomb.type));
  const fishScore = fishMulti * bomb.stake;
  give(player, COINS, fishScore);
  for (const { id } of swept) table.sky.take(id);
  const fishIDList = swept.map(({ id }) => id);
  const result = { chairID: chair, sweepID: bombID, fishScore, fishMulti, fishIDList };
  push(table.players, CMD_FISH.CATCH_SWEEP_FISH, result);
}
