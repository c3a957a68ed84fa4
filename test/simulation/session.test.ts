import { beforeAll, expect, test } from 'vitest';
import { prepare } from '../help/visitor';
import { playSession } from './session';

beforeAll(prepare);

// `npm run simulate -- --seeds 1000` plays many more, and lists those that fail.
test.each([1, 2, 3, 4, 5])('a session with a bad network ends well: seed %i', async (seed) => {
  expect((await playSession(seed)).shots).toBeGreaterThan(0);
});
