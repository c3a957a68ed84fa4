/*
 * Checks in which order and how often popups open when a player comes to the hall. `visit` loads
 * the hall and closes what `popups` finds until nothing more comes, and `silence` holds back one
 * kind of request, so that the popups have to do without its answer. Each test connects with its
 * own number.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection } from '~/common/net/connections';
import { canvas, loadScene } from '~/common/ui/screens';
import { POP_LAYER_ZORDER, session } from '~/config/state';
import { touches } from '~/engine/touch';
import { greetings } from '~/hall/lobby/greetings';
import { connect, play, playUntil, prepare, signIn } from './help/visitor';

const all = [...greetings];
beforeAll(() => {
  prepare();
  greetings.push(...all);
});

const popups = () => canvas()!.children.filter(({ order, isValid }) => isValid && order >= POP_LAYER_ZORDER);

/** Goes to the hall, closes the popups that open there, and returns their names. Stops at the last of `most`. */
async function visit(most = Number.POSITIVE_INFINITY) {
  loadScene('hallLayer');
  const seen: string[] = [];
  // Ends after four empty half-seconds in a row at the start, and after three once a popup was
  // closed, since the reset to 0 is followed by the loop's increment.
  for (let quiet = 0; quiet < 4; quiet++) {
    await play(0.5);
    expect(popups().length).toBeLessThan(2);
    const [popup] = popups();
    if (!popup) continue;
    seen.push(popup.name);
    // Leaves before `destroy`, so this popup counts as not yet closed by the player.
    if (seen.length === most) break;
    popup.destroy();
    quiet = 0;
  }
  return seen;
}

/** Lets no request of this kind reach the hall. */
function silence(code: number) {
  // Taken before the spy replaces it; calling `HallConnection.send` inside the mock would call the
  // mock again.
  const { send } = HallConnection;
  return vi.spyOn(HallConnection, 'send').mockImplementation((...request) => {
    if (request[0] !== code) send.apply(HallConnection, request);
  });
}

test('popups greet the player one by one, and daily ones once a day', async () => {
  connect(1);
  const { signOut } = signIn();
  session.MyUserInfo.isRealName = true;
  session.popViewFromLogin = true;
  const requests = silence(CMD_HALL.DAY_PREFERENCE_PAY);
  const first = await visit();
  requests.mockRestore();
  expect(first).toEqual(expect.arrayContaining(['signLayer', 'copyWechat']));
  expect(new Set(first).size).toBe(first.length);
  // Today's offers aren't shown before there are any.
  expect(first).not.toContain('dayDiscount');

  // A player who leaves before the end gets the same popup again.
  const [greeting] = await visit(1);
  const second = await visit();
  expect(second[0]).toBe(greeting);
  expect(second).toEqual(expect.arrayContaining(['signLayer', 'dayDiscount']));
  expect(second).not.toContain('copyWechat');
  signOut();
});

test('a tap beside a popup shows the next one, and a double tap skips none', async () => {
  connect(2);
  const { signOut } = signIn();
  loadScene('hallLayer');
  await playUntil('greeting', () => popups().length);
  await play(0.5);
  const [first] = popups();
  const tapBeside = async (seconds: number) => {
    touches.start(1, 540, 20);
    touches.end(1, 540, 20);
    await play(seconds);
    return popups()[0];
  };
  const next = await tapBeside(0.1);
  // The second tap comes 0.1 seconds after the first and must do nothing; the third, half a second
  // later, goes on to another popup.
  expect([next === first, (await tapBeside(0.5)) === next, (await tapBeside(0.5)) === next]).toEqual([
    false,
    true,
    false,
  ]);
  signOut();
});

test('popups appear also if the hall says nothing about an activity that is over', async () => {
  const requests = silence(CMD_HALL.INTO_7DAY_TASK);
  // Removes what an earlier test's answer could have left in the shared model, or the check for
  // null would fail.
  TaskSystemInfo.resetFields();
  connect(3);
  const { signOut } = signIn();
  loadScene('hallLayer');
  await play(0.5);
  await playUntil('greeting', () => popups().length);
  expect(TaskSystemInfo.Novice7dayInfo).toBeNull();
  requests.mockRestore();
  signOut();
});
