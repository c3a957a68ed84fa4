import { beforeAll, expect, test } from 'vitest';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { clock } from '~/engine/clock';
import { play, playUntil, prepare, tap, wait } from '../../../test/help/visitor';
import { backInHall, enterRoom, visitTable } from '../../../test/help/visitTable';

beforeAll(prepare);

test('the time at tables adds up to a gift, and each day has its own', async () => {
  const { room } = await visitTable(81);
  await playUntil('gift', () => RoomInfo.FreeGift);
  await tap('在线礼包', '开始');
  await play(10);
  room.exitGame();
  await backInHall();
  wait(600);
  RoomInfo.FreeGift = null;
  const again = await enterRoom();
  await playUntil('gift', () => RoomInfo.FreeGift);
  expect([10, 11, 12]).toContain(RoomInfo.FreeGift!.onlineTime);

  const { date } = clock;
  clock.date = () => date() + 86_400_000;
  await play(3);
  expect(RoomInfo.FreeGift).toMatchObject({ onlineTime: 0, recvStep: 1 });
  clock.date = date;
  again.exitGame();
  await backInHall();
});
