/*
 * Advances the clock by hand over a sky without watchers and samples its visible targets, to bound
 * how often it looks empty, crowded or clumped. Seeded random numbers make the runs repeatable.
 * Formations are checked directly from their places, without a sky.
 */
import { beforeAll, expect, test } from 'vitest';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import { clock } from '~/engine/clock';
import { ports } from '~/engine/ports';
import { pictureOf } from '~/engine/resources';
import { targetPicture } from '~/game/world/fishTypes';
import { seeded } from '../../test/help/seeded';
import { FORMATIONS } from './formations';
import { Sky } from './sky';

interface Shown {
  type: number;
  x: number;
  y: number;
}

beforeAll(loadSchemas);

/** The distance of two targets: below 1 their pictures touch, near 0 one hides the other. */
function apart(one: Shown, other: Shown) {
  const [a, b] = [one, other].map(({ type }) => pictureOf(targetPicture(type))!);
  // Each axis is measured in half the sum of both sizes: two pictures 100 wide, 50 apart on a
  // level, give 2 * 50 / 200 = 0.5.
  return Math.hypot((2 * (one.x - other.x)) / (a!.width + b!.width), (2 * (one.y - other.y)) / (a!.height + b!.height));
}

/** The targets that another one covers by half. */
const clumped = (all: Shown[]) => all.filter((one) => all.some((other) => other !== one && apart(one, other) < 0.5));

test.each(FORMATIONS)('in formation $sceneKind no target hides another', ({ types, place }) => {
  expect(clumped(types.map((type, index) => ({ type, ...place(index, 0)! })))).toEqual([]);
});

test('the sky is hardly ever empty, crowded or clumped', () => {
  ports.random = seeded(1);
  const sky = new Sky(() => []);
  sky.open();
  const looks = Array.from({ length: 1200 }, () => {
    // 1200 steps of half a second make ten minutes, in which three formations come.
    clock.advance(0.5);
    const seen = sky.inSight().map(({ target: { type }, x, y }) => ({ type, x, y }));
    return { count: seen.length, clumped: clumped(seen).length / (seen.length || 1) };
  });
  const share = (is: (look: (typeof looks)[number]) => boolean) => looks.filter(is).length / looks.length;
  expect(share(({ count }) => count < 5)).toBeLessThan(0.05);
  expect(share(({ count }) => count > 50)).toBeLessThan(0.05);
  expect(share((look) => look.clumped > 0.3)).toBeLessThan(0.2);
  sky.close();
});

test('a player who joins while a formation enters soon has targets, though he sees none of the formation', () => {
  ports.random = seeded(3);
  const sky = new Sky(() => []);
  sky.open();
  const looks: number[] = [];
  for (let formation = 0; formation < 10; formation++) {
    // Formations come every 180 seconds: 184 is 4 after the first, and 160 plus the 5 + 15 seconds
    // of each round keep that offset.
    clock.advance(formation ? 160 : 184);
    sky.open();
    const joined = clock.now;
    clock.advance(5);
    for (let look = 0; look < 15; look++) {
      clock.advance(1);
      // Formation targets start 3 seconds after they are sent, 1 before the join, so this leaves
      // them out.
      looks.push(sky.inSight().filter(({ target }) => target.start > joined).length);
    }
  }
  expect(looks.filter((count) => count < 5).length / looks.length).toBeLessThan(0.05);
  sky.close();
});
