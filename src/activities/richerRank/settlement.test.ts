import { expect, test } from 'vitest';
import { count } from '#server/core/statistics';
import { MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { clock } from '~/engine/clock';
import { connect, play, prepare, signIn } from '../../../test/help/visitor';

test("a place in yesterday's ranking is rewarded once, by mail", async () => {
  prepare();
  connect(7);
  const goTo = (day: number) => {
    clock.date = () => new Date(2026, 2, day, 12).getTime();
  };
  const { player, signOut } = signIn();
  const rewards = () => MessageInfo.userLogonMsg.filter(({ title }) => title === '财神榜').map(({ items }) => items);
  goTo(4);
  count(player, 'mammon', 2 ** 40);
  TaskSystemInfo.sendQueryMammonInfo();
  await play(1);
  expect(rewards()).toEqual([]);
  goTo(5);
  for (let look = 0; look < 2; look++) TaskSystemInfo.sendQueryMammonInfo();
  await play(1);
  expect(rewards()).toEqual(['1001:5000000|1003:300|']);
  signOut();
});
