/*
 * Pins the engine's random source to fixed shares to check `random`: at 0.99, 0.99 * 15 - 15
 * floors to -1.
 */
import { expect, test } from 'vitest';
import { ports } from '~/engine/ports';
import { random } from './tools';

test('the published random function takes the lowest number and how many there are', () => {
  const drawn = (share: number) => {
    ports.random = () => share;
    return [random(5, 8), random(-15, 15), random()];
  };
  expect([drawn(0), drawn(0.99)]).toEqual([
    [5, -15, 0],
    [12, -1, 0.99],
  ]);
});
