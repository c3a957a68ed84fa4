/*
 * Shoots a thousand times over a real client connection and compares the coins that the player has
 * counted with those that the server lists. Both cases share one client and one player, and run in
 * real time, unlike tests that move a clock by hand.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { ask, openClient } from './help/client';
import { until } from './help/practice';
import { TablePlayer } from './help/tablePlayer';

let client: Awaited<ReturnType<typeof openClient>>;
let player: TablePlayer;
beforeAll(async () => {
  client = await openClient();
  player = new TablePlayer(0.02);
  player.enter();
});
afterAll(() => {
  player.leave();
  return client.close();
});

/** Fires in bursts, and cuts the connection this many times. Returns the client's count and the server's. */
async function shootThousand(cuts: number) {
  // A copy of the number so far, because the player is shared and still has the losses of the case
  // before.
  const { losses } = player;
  await until(() => player.sky.length);
  for (let burst = 0; burst < 100; burst++) {
    await until(() => player.isPlaying && client.player.game);
    for (let shot = 0; shot < 10; shot++) player.shoot();
    await new Promise((resolve) => setTimeout(resolve, 2));
    // Closes the connection right after a burst, when answers to its shots may still be due.
    if (burst < cuts) client.player.game!.close();
  }
  await until(() => player.losses - losses === cuts && player.isPlaying);
  // Asks for a fresh list, so that the comparison doesn't use an older one.
  await ask(GameGoodsInfo, 'goodsListInfo', () => GameGoodsInfo.sendGoodslistInfoRequest());
  return player;
}

test.each([0, 20])('after a thousand shots and %i lost connections the coins are right', async (cuts) => {
  const { counted, listed } = await shootThousand(cuts);
  expect(counted).toBe(listed);
  expect(player.wins).toBeGreaterThan(0);
});
