import { TARGETS } from '~/common/define/targets';
import routes from '~/resources/feiji/game/path/bezierpoints.json';

/** The share of all stakes that comes back to the players. */
export const PAYOUT = 0.95;

export const LIGHTNING = 101;
export const FREEZE = 102;
export const BOMB = 103;
export const MONKEY = 111;
export const METEOR = 112;
export const MONEY_TREE = 113;
export const REELS = 114;
export const SUPPLY = 115;

/**
 * The others pay something themselves, and what they set off may win up to so much more. Of 330 waves, which take
 * eight minutes, so many bring one.
 */
export const SPECIALS: Record<number, { waves: number; multiple: number; more: number }> = {
  [LIGHTNING]: { waves: 3, multiple: 20, more: 40 },
  [FREEZE]: { waves: 3, multiple: 20, more: 0 },
  [BOMB]: { waves: 3, multiple: 50, more: 150 },
  [MONKEY]: { waves: 3, multiple: 10, more: 20 },
  [METEOR]: { waves: 4, multiple: 20, more: 40 },
  [MONEY_TREE]: { waves: 3, multiple: 20, more: 60 },
  [REELS]: { waves: 2, multiple: 300, more: 0 },
  [SUPPLY]: { waves: 5, multiple: 20, more: 50 },
};

export const isOrdinary = (kind: number) => kind < LIGHTNING;
export const multipleOf = (kind: number) => SPECIALS[kind]?.multiple ?? TARGETS[kind]?.[1] ?? 35;
/** What it may win beyond its own multiple. */
export const bonusOf = (kind: number) => SPECIALS[kind]?.more ?? 0;

/** Kinds below this are small: they fly in files, and lightning reaches them. */
export const FIRST_LARGE = 10;
const FIRST_GIANT = 28;
/** Design units a second. The small need room between the members of a file; the strong take their time. */
export function speedOf(kind: number) {
  if (kind < FIRST_LARGE) return 270;
  return isOrdinary(kind) ? 240 - 3 * kind : 140;
}

/** About half of what its picture measures. */
export function radiusOf(kind: number) {
  if (kind < FIRST_LARGE) return 55;
  return kind >= FIRST_GIANT && isOrdinary(kind) ? 190 : 100;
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

/** The routes by what flies them. From 1008 on, each even one has its mirror image behind it. */
export const ROUTES = {
  short: between(1000, 2000),
  winding: between(2000, 2030),
  gliding: between(2030, 3000),
  grand: between(3000, 20000),
};
/** Design units between two points of a route. */
const ROUTE_STEP = 10;
/** Where a target is on its route; nowhere once that has ended. */
export const placeOn = ({ points }: Route, kind: number, seconds: number): Point | undefined =>
  points[Math.max(0, Math.floor((seconds * speedOf(kind)) / ROUTE_STEP))];
