/*
 * Signs in a new guest on a chosen date, lets the hall open its popups one after the other, and
 * checks how many came and whether the festival's popup was among them.
 */
import { beforeAll, expect, test } from 'vitest';
import { newPlayerDefaults } from '#server/core/players';
import { loadScene } from '~/common/ui/screens';
import { session } from '~/config/state';
import { clock } from '~/engine/clock';
import { greetings } from '~/hall/lobby/greetings';
import { newcomer } from './help/veterans';
import { clearAway, closeGreetings, connect, prepare, signIn } from './help/visitor';

/**
 * Copied before `prepare` runs and put back afterwards, which relies on `prepare` having emptied
 * the shared array.
 */
const all = [...greetings];
beforeAll(() => {
  prepare();
  greetings.push(...all);
  Object.assign(newPlayerDefaults, newcomer);
});

test.each([
  ['January', 0, 'double11Layer', false],
  ['November', 10, 'double11Layer', true],
])('in %s at most five popups greet a guest, and only for festivals of the month', async (_, month, name, isThere) => {
  const { date } = clock;
  // Months count from 0, so 10 is November. Adding `clock.now` in milliseconds lets the date
  // advance with the game's time.
  clock.date = () => Date.UTC(2026, month, 4, 4) + clock.now * 1000;
  connect(1);
  signIn();
  session.MyUserInfo.isRealName = true;
  session.popViewFromLogin = true;
  loadScene('hallLayer');
  const seen = await closeGreetings();
  expect([seen.includes(name), seen]).toEqual([isThere, expect.objectContaining({ length: isThere ? 5 : 4 })]);
  // The hall would sign the next player in as well.
  clearAway();
  clock.date = date;
});
