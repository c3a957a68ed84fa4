import { FishType, isBoss, isSmall, isSpecial, kindOf, type SpecialType, TARGETS } from '~/common/define/targets';
import routes from '~/resources/feiji/game/path/bezierpoints.json';
import type { Player } from '../core/players';

/** The share of all stakes that is paid back to the players. */
export const PAYOUT = 0.95;
/** Players who can pay for fewer shots than this get more back, the poorer the more: bad luck ends nobody's game. */
const FEW_SHOTS = 250;
const MAX_PAYOUT = 3;
export const payoutOf = ({ coins }: Pick<Player, 'coins'>, stake: number) =>
  Math.min(MAX_PAYOUT, Math.max(PAYOUT, (FEW_SHOTS * stake) / coins));

/**
 * What the special targets are worth, and how often they come. `multiple` is paid for the catch; the weapon or game
 * that it starts may win up to `more` on top. `waves` is the number of such targets in 330 waves, which take about
 * eight minutes.
 */
export const WORTH: Record<SpecialType, { waves: number; multiple: number; more: number }> = {
  [FishType.FISH_ZHADAN]: { waves: 3, multiple: 20, more: 40 },
  [FishType.FISH_FROZEN]: { waves: 3, multiple: 20, more: 0 },
  [FishType.FISH_DAZHADAN]: { waves: 3, multiple: 50, more: 150 },
  [FishType.FISH_MONKEY]: { waves: 1, multiple: 10, more: 20 },
  [FishType.FISH_METEOR]: { waves: 1, multiple: 20, more: 40 },
  [FishType.FISH_MONEYTREE]: { waves: 1, multiple: 20, more: 60 },
  [FishType.FISH_CAISHEN]: { waves: 2, multiple: 300, more: 0 },
  [FishType.FISH_SUPPLYCRATE]: { waves: 2, multiple: 20, more: 50 },
};

export const isOrdinary = (type: number) => !isSpecial(type);
export const multipleOf = (type: number) =>
  isSpecial(type) ? WORTH[type].multiple : (TARGETS[kindOf(type)]?.[1] ?? 35);
/** The multiple that it may win on top of its own. */
export const bonusOf = (type: number) => (isSpecial(type) ? WORTH[type].more : 0);

/** Design units a second. Small targets are fast, so that those of one file don't overlap; strong ones are slow. */
export function speedOf(type: number) {
  if (isSmall(type)) return 270;
  return isOrdinary(type) ? 243 - 3 * type : 140;
}

/** About half the size of its picture. */
export function radiusOf(type: number) {
  if (isSmall(type)) return 55;
  return isBoss(type) ? 190 : 100;
}

interface Point {
  x: number;
  y: number;
}
export interface Route {
  id: number;
  points: Point[];
}
const between = (from: number, to: number): Route[] => routes.filter(({ id }) => id >= from && id < to);

/** The routes, by the targets that use them. From 1008 on, each odd route mirrors the even one before it. */
export const ROUTES = {
  short: between(1000, 2000),
  winding: between(2000, 2030),
  gliding: between(2030, 3000),
  grand: between(3000, 20000),
};
/** Design units between two points of a route. */
const ROUTE_STEP = 10;
/** The position of a target on its route; `undefined` after the end. */
export const placeOn = ({ points }: Route, type: number, seconds: number): Point | undefined =>
  points[Math.max(0, Math.floor((seconds * speedOf(type)) / ROUTE_STEP))];
