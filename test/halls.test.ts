import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { seatOf } from '#server/game/table';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { GameConnection } from '~/common/net/connections';
import { game } from '~/config/state';
import { visitRoom } from '~/hall/visit';
import { signIn } from './client';
import { until } from './practice';

/** What the player is told, and where he is led. */
const told = vi.hoisted(() => ({ tips: [] as string[], scenes: [] as string[] }));
vi.mock('~/common/tool/ui', async (original) => ({
  ...(await original<typeof import('~/common/tool/ui')>()),
  showTips: (tip: string) => told.tips.push(tip),
  loadScene: async (name: string) => told.scenes.push(name) > 0,
}));

let client: Awaited<ReturnType<typeof signIn>>;
beforeAll(async () => {
  client = await signIn();
  await until(() => ServerInfo.nodeItemList.length);
});
afterAll(() => {
  GameConnection.closeConnect();
  client.close();
});
beforeEach(() => {
  told.tips = [];
  told.scenes = [];
});

test('a room is loaded once the player has a seat in it, and a refused seat is told', async () => {
  const { player } = client;
  visitRoom(1);
  await until(() => told.tips.length === 2);
  expect([told, seatOf(player)]).toEqual([
    { tips: ['进入游戏中', '坐下失败，请重新点击选座按钮！'], scenes: [] },
    undefined,
  ]);

  player.gunLevel = 1000;
  visitRoom(1);
  await until(() => told.scenes.length);
  expect([told.scenes, game.enterGameType, seatOf(player)?.table.room.nodeID]).toEqual([['gameLayer'], 1, 1101]);
});
