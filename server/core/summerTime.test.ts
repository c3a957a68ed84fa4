/*
 * Signs a visitor in on the mornings of both New York clock changes, then checks the day's length,
 * the gift tasks and the sales.
 */
import { beforeAll, expect, test } from 'vitest';
import { isRunning, phaseOf } from '~/activities/flashSale/phases';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { clock } from '~/engine/clock';
import { connect, play, prepare, signIn } from '../../test/help/visitor';
import { startOfDay } from './time';

beforeAll(() => {
  // In a zone without clock changes, both days would have 24 hours.
  process.env.TZ = 'America/New_York';
  return prepare();
});

test.each([
  ['2026-03-08', 23],
  ['2026-11-01', 25],
])('on %s, a day with another number of hours, gifts and sales keep their times', async (day, hours) => {
  // Without a zone, the string means local time. Less the clock's seconds, it makes clock.date()
  // start at 09:30 and run on with the clock.
  const morning = new Date(`${day}T09:30:00`).getTime() - clock.now * 1000;
  clock.date = () => morning + clock.now * 1000;
  connect(1);
  const { signOut } = signIn();
  expect((startOfDay(1) - startOfDay()) / 3600).toBe(hours);
  TaskSystemInfo.sendIntoTimeGift();
  TaskSystemInfo.sendQuerySuperAwardsInfo();
  await play(0.5);
  const { payitem, nowTime } = TaskSystemInfo.SuperAwardsInfo!;
  expect(TaskSystemInfo.taskList.map(({ curNum }) => curNum)).toEqual([1, 0, 0, 0]);
  expect(payitem.some((item) => isRunning(phaseOf(item, nowTime)))).toBe(true);
  signOut();
});
