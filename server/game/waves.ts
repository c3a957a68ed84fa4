import { random } from '~/common/tool/random';
import { BOMB, FREEZE, LIGHTNING, ROUTES, type Route } from './targets';

/** Targets of one kind in a file on one route. */
export interface Flight {
  kind: number;
  count: number;
  route: Route;
}

const pick = <T>(list: T[]): T => list[random(0, list.length)]!;
/** A whole number from the first to the last. */
const from = (first: number, last: number) => random(first, last - first + 1);

const small = () => from(0, 9);
const anyRoute = () => pick(random() < 0.5 ? ROUTES.short : ROUTES.winding);

/** What may come next, and how often. Kinds rise in worth. */
const WAVES: [weight: number, draw: () => Flight[]][] = [
  // A file of small ones.
  [36, () => [{ kind: small(), count: from(4, 8), route: anyRoute() }]],
  // Two files that meet: every second winding route is the mirror image of the one before.
  [
    15,
    () => {
      const left = 2 * random(0, ROUTES.winding.length / 2);
      const [kind, count] = [small(), from(3, 5)];
      return [left, left + 1].map((side) => ({ kind, count, route: ROUTES.winding[side]! }));
    },
  ],
  [28, () => [{ kind: from(10, 16), count: from(2, 4), route: anyRoute() }]],
  [14, () => [{ kind: from(17, 22), count: from(1, 2), route: anyRoute() }]],
  // A strong one and its escort.
  [
    8,
    () => {
      const route = pick(ROUTES.winding);
      return [
        { kind: from(21, 27), count: 1, route },
        { kind: small(), count: from(3, 5), route },
      ];
    },
  ],
  [3, () => [{ kind: pick([LIGHTNING, FREEZE, BOMB]), count: 1, route: pick(ROUTES.gliding) }]],
  [1, () => [{ kind: from(28, 30), count: 1, route: pick(ROUTES.grand) }]],
];
const BAG = WAVES.flatMap(([weight, draw]) => Array.from({ length: weight }, () => draw));

export const drawWave = (): Flight[] => pick(BAG)();
