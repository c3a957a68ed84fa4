import { beforeAll, expect, test } from 'vitest';
import { prepare } from '../help/visitor';
import { playSession } from './session';

beforeAll(prepare);

// `npm run simulate -- --seeds 1000` plays many more, and names those that fail.
test.each([1, 2, 3, 4, 5])('a session at a rough table ends well: seed %i', async (seed) => {
  expect((await playSession(seed)).shots).toBeGreaterThan(0);
});
