/*
 * Plays 9000 shots for each of 20 seeds and checks that the lowest balance still exceeds one
 * stake.
 */
import { expect, test } from 'vitest';
import { seeded } from '../../test/help/seeded';
import { payoutOf } from './targets';

test('a new player can fire for half an hour, however unlucky he is', () => {
  const [stake, multiple, shots] = [400, 50, 9000];
  const lowest = Array.from({ length: 20 }, (_, seed) => {
    const draw = seeded(seed + 1);
    const player = { coins: 40_000 };
    let low = player.coins;
    for (let shot = 0; shot < shots; shot++) {
      player.coins -= stake;
      // At 40,000 coins the payout is 250 * 400 / 40,000 = 2.5, so the chance to hit is 2.5 / 50 =
      // 5%.
      if (draw() < payoutOf(player, stake) / multiple) player.coins += stake * multiple;
      low = Math.min(low, player.coins);
    }
    return low;
  });
  expect(Math.min(...lowest)).toBeGreaterThan(stake);
});
