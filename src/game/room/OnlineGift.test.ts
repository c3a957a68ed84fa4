/*
 * Plays whole visits to a table against a server and checks the seconds and the step in
 * `RoomInfo.FreeGift`. The cases cover leaving the table, a new day, a refused claim and a lost
 * seat.
 */
import { beforeAll, expect, test } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { canvas } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { find } from '../../../test/help/find';
import { play, playUntil, prepare, tap, wait } from '../../../test/help/visitor';
import { backInHall, cutGame, enterRoom, visitTable } from '../../../test/help/visitTable';

beforeAll(prepare);

test('the time at tables adds up to a gift, and each day has its own', async () => {
  const { room } = await visitTable(81);
  await playUntil('gift', () => RoomInfo.FreeGift);
  await tap('在线礼包', '开始');
  await play(10);
  room.exitGame();
  await backInHall();
  wait(600);
  // Clearing the record makes `playUntil` below wait for a new answer instead of finding the old
  // progress.
  RoomInfo.FreeGift = null;
  const again = await enterRoom();
  await playUntil('gift', () => RoomInfo.FreeGift);
  // Only the ten seconds at the first table may count, not the 600 in the hall. The range allows
  // for a tick more or less.
  expect([10, 11, 12]).toContain(RoomInfo.FreeGift!.onlineTime);

  const { date } = clock;
  clock.date = () => date() + 86_400_000;
  await play(3);
  expect(RoomInfo.FreeGift).toMatchObject({ onlineTime: 0, recvStep: 1 });
  // The clock is shared, so the real date has to return before other tests use it.
  clock.date = date;
  again.exitGame();
  await backInHall();
});

test('a gift that the server refuses at midnight is no longer offered', async () => {
  const { leave } = await visitTable(83);
  await playUntil('gift', () => RoomInfo.FreeGift);
  await tap('在线礼包', '开始');
  // For the server, a new day has begun.
  RoomInfo.setFreeGift({ ...RoomInfo.FreeGift!, onlineTime: 9999 });
  await tap('领取');
  await play(1);
  expect([find('可领取'), RoomInfo.FreeGift!.onlineTime < 60]).toEqual([null, true]);
  await leave();
});

test('a gift is claimed although its panel closes at once, and a sleep that cost the seat does not count', async () => {
  const { network, leave } = await visitTable(82);
  await playUntil('gift', () => RoomInfo.FreeGift);
  await tap('在线礼包', '开始');
  wait(62);
  await tap('领取');
  // The panel goes before the answer to the claim arrives, so `OnlineGift` itself must move on to
  // the next step.
  canvas()!.getChild('freeGift')!.destroy();
  director.step(0);
  await play(1);
  expect(RoomInfo.FreeGift!.recvStep).toBe(2);
  // Some servers send the new state before this answer.
  FishInfo.setReceiveGift(FishInfo.receiveGift);
  // The first answer has already restarted the wait, so the state is no longer 'ready' and the
  // repeated answer must not skip to step 3.
  expect(RoomInfo.FreeGift!.recvStep).toBe(2);

  network.sleep(600, () => cutGame(network));
  await play(10);
  // Had the 600 seconds of sleep been added, the count would be far above 60.
  expect(RoomInfo.FreeGift!.onlineTime).toBeLessThan(60);
  const { onlineTime } = RoomInfo.FreeGift!;
  RoomInfo.sendUserSitDown();
  await play(1);
  // Asking the server again must give the count shown here, plus at most the two seconds that may
  // pass meanwhile.
  expect([onlineTime, onlineTime + 1, onlineTime + 2]).toContain(RoomInfo.FreeGift!.onlineTime);
  await leave();
});
