/*
 * Drives the wingman skill through a simulated table and checks what appears on its layers and
 * which messages it sends. Each test opens a table with `call`, feeds in the start or finish data
 * through `FishInfo`, and advances game time with `stepFor`, so the order of steps and their
 * durations decide the results. Positions are compared as rounded x values, left wingman first.
 */
import { expect, test, vi } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { addPrefabs, showTips } from '~/common/ui/screens';
import { OWN_CHAIR, openTable } from '../../../../test/help/openTable';
import { stepFor } from '../../../../test/help/stepFor';
import escort from './Wingman.prefab';
import { WingmanBullet } from './WingmanBullet';

const OTHER_CHAIR = 3;

function call({ chairID = OWN_CHAIR, bulletNum = 5, lastTime = 2 } = {}) {
  addPrefabs({ 'Wingman.prefab.ts': { default: escort } });
  const table = openTable();
  // Filters the layer anew on each call, so a bullet that has left it no longer counts.
  const shots = () => table.room.bulletLayer.children.filter((one) => one instanceof WingmanBullet);
  return {
    ...table,
    shots,
    begin: () => FishInfo.setWingmanStartInfo({ chairID, status: 1, lastTime, cdTime: 9, bulletNum }),
    finish: (score: number) => FishInfo.setWingmanFinishInfo({ chairID, score }),
    isHere: () => table.room.playerLayer.getChild('Wingman') !== undefined,
  };
}

test('two wingmen fire beside the plane, each half of the bullets, and fly off', () => {
  const { my, room, begin, shots, isHere } = call();
  // First the planes move apart.
  stepFor(2);
  my.cannon.x = 400;
  begin();
  stepFor(1.1);
  // The wingmen fly 198 pixels to either side of the plane: 400 - 198 and 400 + 198.
  expect(shots().map(({ x }) => Math.round(x))).toEqual([202, 598]);
  my.cannon.x = 700;
  stepFor(0.7);
  // The pair follows the plane with a lag: its centre is at 699, one pixel short of 700.
  expect(
    shots()
      .slice(-2)
      .map(({ x }) => Math.round(x)),
  ).toEqual([501, 897]);
  stepFor(1.2);
  expect([shots().length, isHere(), room.skills.isPaused]).toEqual([12, true, false]);
  stepFor(1);
  expect([shots().length, isHere()]).toEqual([12, false]);
});

test('a bullet bounces until it hits a target, and the own client reports that once', () => {
  const { begin, sentMessages, target, shots } = call({ bulletNum: 2, lastTime: 1 });
  begin();
  stepFor(3);
  const [left, right] = shots();
  expect([left!.x, right!.x].map(Math.round)).toEqual([342, 738]);
  expect(sentMessages('WingmanCatchPlane')).toEqual([]);
  // Lies in the column of the left bullet only, so the right one must survive.
  target(5, 342, 960);
  stepFor(3);
  expect(sentMessages('WingmanCatchPlane')).toEqual([{ chairID: OWN_CHAIR, catchFishIDList: [5] }]);
  expect(shots()).toEqual([right]);
});

// The pair shifts as a whole and stays 396 pixels wide: at 100 the left one would be at -98 and
// stops at 40.
test.each([
  { at: 100, side: 'left', firing: [40, 436] },
  { at: 1000, side: 'right', firing: [644, 1040] },
])('at the $side edge, both wingmen stay on the screen', ({ at, firing }) => {
  const { my, begin, shots } = call();
  my.cannon.x = at;
  begin();
  stepFor(1.1);
  expect(shots().map(({ x }) => Math.round(x))).toEqual(firing);
});

test('wingmen without bullets leave at once, and those of other players report nothing', () => {
  const none = call({ bulletNum: 0 });
  none.begin();
  stepFor(1.3);
  expect([none.shots(), none.isHere()]).toEqual([[], false]);

  const { begin, sentMessages, target, shots, room } = call({ chairID: OTHER_CHAIR });
  const { x } = room.players[OTHER_CHAIR]!.cannon;
  begin();
  stepFor(1);
  target(5, x - 198, 1400);
  stepFor(1);
  // The first check proves that shots were fired, as otherwise the missing message would mean
  // nothing.
  expect([shots().length > 0, sentMessages('WingmanCatchPlane')]).toEqual([true, []]);
});

test('after a hidden page, the shots that it has missed do not follow all at once', () => {
  const { begin, shots } = call({ bulletNum: 10, lastTime: 10 });
  begin();
  stepFor(1.1);
  // A hidden page draws one frame a second.
  stepFor(4, 1);
  // Counted after the slow frames, so that only a backlog fired in the next 0.3 seconds could
  // exceed the limit.
  const before = shots().length;
  stepFor(0.3);
  expect(shots().length - before).toBeLessThanOrEqual(4);
});

test('once their win is paid they leave, without a message to the player', () => {
  const { begin, isHere, finish } = call({ bulletNum: 10, lastTime: 10 });
  begin();
  stepFor(2);
  vi.mocked(showTips).mockClear();
  finish(500);
  // Only 3.5 of the 10 seconds have passed by then, so the payout is what ends the skill.
  stepFor(1.5);
  expect([isHere(), vi.mocked(showTips).mock.calls]).toEqual([false, []]);
});

test('the wingmen fire for as long as the server says, even for more than a minute', () => {
  const { begin, isHere } = call({ bulletNum: 1, lastTime: 70 });
  begin();
  stepFor(68);
  expect(isHere()).toBe(true);
  stepFor(5);
  expect(isHere()).toBe(false);
});
