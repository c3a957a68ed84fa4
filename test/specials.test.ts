import { afterEach, beforeAll, expect, test } from 'vitest';
import { stage, stagedNames } from '#server/game/staging';
import { seatOf } from '#server/game/table';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GOODS_TYPE_GIFT } from '~/common/define/goods';
import { ports } from '~/engine/ports';
import { clearAway, play, playUntil, prepare } from './help/visitor';
import { backInHall, cutGame, visitTable } from './help/visitTable';

beforeAll(prepare);
afterEach(clearAway);

// Each special target that sets off a weapon or a game, and a moment in the middle of it.
test.each([
  ['laser', 4],
  ['blackHole', 10],
  ['fireBall', 15],
  ['envelopeBomb', 2.6],
  ['moneyTree', 0.3],
  ['moneyTree', 5],
  ['monkey', 2],
  ['meteor', 5],
  ['phoenix', 5],
  ['wingmen', 5],
])('a connection cut in the middle of a %s costs no coins, and the plane fires again', async (name, middle) => {
  const { network, player, room, leave } = await visitTable(1);
  const seat = seatOf(player)!;
  const win = stage(seat, name);
  await playUntil(name, () => win(seat));
  await play(middle);
  // Only the wingmen leave the player his hands.
  expect(room.skills.isPaused).toBe(name !== 'wingmen');
  cutGame(network);
  await play(20);
  expect([room.skills.isPaused, room.my!.score, room.my!.gift]).toEqual([
    false,
    player.coins,
    player.count(GOODS_TYPE_GIFT),
  ]);
  room.firing.isFiring = true;
  const shots = room.GLOBAL_BULLET_ID;
  await play(1);
  expect(room.GLOBAL_BULLET_ID).toBeGreaterThan(shots);
  await leave();
});

// The lists of goods that mend every miscount come with shots, and nobody fires here.
test.each(stagedNames)('what a %s wins is counted right without the list that mends it', async (name) => {
  const { player, room, leave } = await visitTable(1);
  const seat = seatOf(player)!;
  const { coins } = player;
  const win = stage(seat, name);
  await playUntil(name, () => win(seat));
  await play(35);
  expect(player.coins).toBeGreaterThan(coins);
  expect([room.my!.score, room.my!.gift]).toEqual([player.coins, player.count(GOODS_TYPE_GIFT)]);
  await leave();
});

test('who leaves in the middle of a laser finds in the hall what it has won', async () => {
  const { player, room, leave } = await visitTable(3);
  const seat = seatOf(player)!;
  const win = stage(seat, 'laser');
  await playUntil('laser', () => win(seat));
  await play(6);
  // From now on every hit is a catch.
  ports.random = () => 0;
  await play(3);
  const before = room.my!.score;
  room.exitGame();
  await backInHall();
  await play(1);
  expect(player.coins).toBeGreaterThan(before);
  expect(AccountInfo.score).toBe(player.coins);
  await leave();
});
