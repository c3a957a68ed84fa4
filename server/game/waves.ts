import { TARGETS } from '~/common/define/targets';
import { between, pick, random } from '~/common/tool/random';
import type { Sighting } from './sky';
import { placeOn, ROUTES, type Route, radiusOf, speedOf, WORTH } from './targets';

/** Targets of one type on one route. Several fly in a file, so close together that only small ones fit. */
export interface Flight {
  type: number;
  count: number;
  route: Route;
  /** Seconds after the first flight of its wave. */
  wait?: number;
}

/** Seconds between the first target of a file and this one. */
export const waitOf = (member: number) => member && (member + 1) / 2;

/** Distance between large targets, in design units. */
const LARGE = 280;
/** Seconds between two files that cross, so that their targets alternate. */
const ALTERNATION = 0.25;
const DRAWS = 6;

const times = <T>(count: number, one: T): T[] => Array.from({ length: count }, () => one);

const small = () => between(1, 10);
const anyRoute = () => pick(random() < 0.5 ? ROUTES.short : ROUTES.winding);

const oneByOne = (type: number, count: number, route: Route): Flight[] =>
  Array.from({ length: count }, (_, place) => ({ type, count: 1, route, wait: (place * LARGE) / speedOf(type) }));

/** The kinds of waves, and how often each comes. Higher types are worth more. */
const WAVES: [weight: number, draw: () => Flight[]][] = [
  // A file of small ones.
  [36, () => [{ type: small(), count: between(4, 8), route: anyRoute() }]],
  // Two files that meet: every second winding route mirrors the one before.
  [
    15,
    () => {
      const left = 2 * between(0, ROUTES.winding.length / 2 - 1);
      const [type, count] = [small(), between(3, 5)];
      return [0, 1].map((side) => ({ type, count, route: ROUTES.winding[left + side]!, wait: side * ALTERNATION }));
    },
  ],
  [28, () => oneByOne(between(11, 17), between(2, 4), anyRoute())],
  [14, () => oneByOne(between(18, 23), between(1, 2), anyRoute())],
  // A strong one that follows its faster escort.
  [
    8,
    () => {
      const route = pick(ROUTES.winding);
      return [
        { type: small(), count: between(3, 5), route },
        { type: between(22, 28), count: 1, route, wait: 3.5 },
      ];
    },
  ],
  [1, () => [{ type: between(29, TARGETS.length), count: 1, route: pick(ROUTES.grand) }]],
];
const special = (type: number) => () => [{ type, count: 1, route: pick(ROUTES.gliding) }];
/** Each ordinary wave is listed three times its weight, since some special targets are rarer than a weight of 1. */
const BAG = [
  ...WAVES.flatMap(([weight, draw]) => times(3 * weight, draw)),
  ...Object.entries(WORTH).flatMap(([type, { waves }]) => times(waves, special(Number(type)))),
];

/** What will be on the screen this many seconds from now. */
interface Outlook {
  seconds: number;
  seen: Sighting[];
}

/** How many other targets a target of this wave touches on average. */
function crowding(wave: Flight[], soon: Outlook[]) {
  let [touches, moments] = [0, 0];
  for (const { seconds, seen } of soon) {
    for (const { type, count, route, wait = 0 } of wave) {
      for (let member = 0; member < count; member++) {
        const place = placeOn(route, type, seconds - wait - waitOf(member));
        if (!place) continue;
        moments++;
        touches += seen.filter(
          ({ target, x, y }) => Math.hypot(x - place.x, y - place.y) < radiusOf(type) + radiusOf(target.type),
        ).length;
      }
    }
  }
  return touches / moments;
}

/** Draws several waves of one kind, and returns the one that overlaps least with the targets in the sky. */
export function drawWave(soon: Outlook[]): Flight[] {
  const draw = pick(BAG);
  const waves = Array.from({ length: DRAWS }, draw).map((wave) => ({ wave, crowd: crowding(wave, soon) }));
  return waves.reduce((best, next) => (next.crowd < best.crowd ? next : best)).wave;
}
