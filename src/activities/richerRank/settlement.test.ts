/*
 * Tests on the server code that points of one day become a single mail on a later day. `goTo` sets
 * the date to noon of a day, where it stands still until the next call.
 */
import { expect, test } from 'vitest';
import { world } from '#server/core/players';
import { count } from '#server/core/statistics';
import { MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { HallConnection } from '~/common/net/connections';
import { clock } from '~/engine/clock';
import { connect, play, prepare, signIn } from '../../../test/help/visitor';

const goTo = (day: number) => {
  clock.date = () => new Date(2026, 2, day, 12).getTime();
};
const rewards = () => MessageInfo.userLogonMsg.filter(({ title }) => title === '财神榜').map(({ items }) => items);

test("a place in yesterday's ranking is rewarded once, by mail", async () => {
  prepare();
  connect(7);
  const { player, signOut } = signIn();
  goTo(4);
  count(player, 'mammon', 2 ** 40);
  TaskSystemInfo.sendQueryMammonInfo();
  await play(1);
  expect(rewards()).toEqual([]);
  goTo(5);
  // Looks twice, since a settlement with each look would send the reward twice.
  for (let look = 0; look < 2; look++) TaskSystemInfo.sendQueryMammonInfo();
  await play(1);
  expect(rewards()).toEqual(['1001:5000000|1003:300|']);
  signOut();
});

test('a winner who stays away for days finds the reward of his place in his mail, without a look at the ranking', async () => {
  connect(8);
  goTo(14);
  const { player, signOut } = signIn();
  const rival = world.createPlayer();
  count(player, 'mammon', 2 ** 39);
  // Twice the player's points, so he comes second and gets 3000000 and 200 instead of the winner's
  // 5000000 and 300.
  count(rival, 'mammon', 2 ** 40);
  HallConnection.closeConnect();
  goTo(15);
  count(rival, 'mammon', 1);
  goTo(19);
  // Comes back twice without asking for the ranking: the first visit must bring the mail, the
  // second must not add another.
  for (let visit = 0; visit < 2; visit++) {
    HallConnection.reConnect();
    await play(1);
    HallConnection.closeConnect();
  }
  expect(rewards()).toEqual(['1001:3000000|1003:200|']);
  signOut();
});
