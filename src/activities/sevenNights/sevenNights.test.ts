/*
 * Lets a signed-in player pay and claim on the test server, to check how long rewards can be
 * claimed, that a payment reaches the open popup, and what an owner of the skin gets instead of
 * days. Each test first moves the date into the activity with goTo.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest';
import type { Player } from '#server/core/players';
import { purchase } from '#server/hall/payments';
import { MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { loadScene } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import { connect, play, prepare, read, signIn } from '../../../test/help/visitor';

const [YUAN_6, PHOENIX_PACK] = [101, 401];

beforeAll(prepare);
let player: Player;
// Vitest calls the returned function after each test, which signs the player out.
beforeEach(() => {
  connect(7);
  const signedIn = signIn();
  player = signedIn.player;
  player.seesAll = false;
  return signedIn.signOut;
});

/** Moves the date, and asks for the activity. */
async function goTo(time: Date | number) {
  // Only the distance to the clock is fixed, so the date keeps running from the chosen time while
  // the test plays.
  const from = Number(time) - 1000 * clock.now;
  clock.date = () => from + 1000 * clock.now;
  TaskSystemInfo.sendSevenNightQuery();
  TaskSystemInfo.sendSevenNightInfo();
  await play(0.5);
  return TaskSystemInfo.SevenNightState!;
}
async function claim(id: number) {
  TaskSystemInfo.sendSevenNightGet({ id });
  await play(0.5);
  return TaskSystemInfo.SevenNightGet!;
}

test('a reward that was paid for can be claimed until the end that is shown', async () => {
  // Months count from zero, so 7 is August.
  const { endTime } = await goTo(new Date(2026, 7, 2));
  expect(TaskSystemInfo.SevenNightInfo!.endTime).toBe(endTime);
  purchase(player, YUAN_6);
  // Five seconds are enough for the half seconds that goTo and claim each play before the end.
  expect((await goTo(1000 * (endTime - 5))).isOpen).toBe(true);
  expect((await claim(1)).code).toBe(0);
  expect((await goTo(1000 * (endTime + 1))).isOpen).toBe(false);
});

test('a payment that arrives while the tasks are open counts at once', async () => {
  await goTo(new Date(2026, 7, 2));
  loadScene('SevenNightLayer');
  await read('0/6');
  purchase(player, YUAN_6);
  await read('6/6');
});

test('days that the owner of the phoenix has left over become diamonds, by mail', async () => {
  await goTo(new Date(2026, 7, 2));
  purchase(player, YUAN_6);
  await claim(1);
  purchase(player, PHOENIX_PACK);
  expect((await claim(2)).skinTime).toBe(0);
  // The first mail is for the day left over from the first task, the second for the three days of
  // the second task, at 100 diamonds a day.
  expect(MessageInfo.userLogonMsg.slice(-2).map(({ items }) => items)).toEqual(['1002:100|', '1002:300|']);
});
