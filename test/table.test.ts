import { afterAll, beforeAll, expect, test } from 'vitest';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { ask, signIn } from './client';
import { until } from './practice';
import { TablePlayer } from './tablePlayer';

let client: Awaited<ReturnType<typeof signIn>>;
let player: TablePlayer;
beforeAll(async () => {
  client = await signIn();
  player = new TablePlayer(0.02);
  player.enter();
});
afterAll(() => {
  player.leave();
  return client.close();
});

/** Fires in bursts; between them the messages travel and the given thing happens. */
async function shootThousand(between = (_burst: number) => {}) {
  for (let burst = 0; burst < 100; burst++) {
    await until(() => player.isPlaying);
    for (let shot = 0; shot < 10; shot++) player.shoot();
    await new Promise((resolve) => setTimeout(resolve, 2));
    between(burst);
  }
  await until(() => player.isPlaying);
}

const takeStock = () => ask(GameGoodsInfo, 'goodsListInfo', () => GameGoodsInfo.sendGoodslistInfoRequest());

test('after a thousand shots the player has what he began with, less the stakes, plus the wins', async () => {
  await shootThousand();
  await takeStock();
  expect(player.counted).toBe(player.coins);
  expect(player.wins).toBeGreaterThan(0);
});

test('so he has after another thousand and twenty lost connections', async () => {
  await shootThousand((burst) => {
    if (burst % 5 === 0) client.player.game?.close();
  });
  await takeStock();
  expect(player.counted).toBe(player.coins);
  expect(player.losses).toBe(20);
});
