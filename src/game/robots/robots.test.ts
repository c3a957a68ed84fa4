/*
 * Plays robots at an open table by stepping the time, and judges them by the messages that they
 * send. Coins, targets and the list of assigned chairs steer what a robot does. The choice of a
 * target and of a multiple is also tested directly, without a running robot. The random source is
 * seeded anew before each test and put back afterwards.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { CMD_FISH } from '~/common/define/CMD_FISH';
import { GameConnection, HallConnection } from '~/common/net/connections';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import { ports } from '~/engine/ports';
import { OWN_CHAIR, openTable } from '../../../test/help/openTable';
import { seeded } from '../../../test/help/seeded';
import { stepFor } from '../../../test/help/stepFor';
import { selectAttackFish } from './aim';
import { chooseMultiple } from './stakes';

beforeAll(loadSchemas);
const { random } = ports;
beforeEach(() => {
  ports.random = seeded(7);
  // A robot fires only while the hall is connected.
  vi.spyOn(HallConnection, 'isConnected').mockReturnValue(true);
});
afterEach(() => {
  ports.random = random;
});

/** Assigns these chairs to this client. Each user's id is the number of his chair. */
const assign = (...chairs: number[]) =>
  TableInfo.setRobotControlInfoList(
    chairs.map((robotUserID) => ({ robotUserID, useUserID: OWN_CHAIR, controlStutus: 1, robotType: 1 })),
  );

/**
 * The coins come before the assignment, because a robot takes its reference score from the seat
 * when it is constructed.
 */
function openRobots(...chairs: number[]) {
  const table = openTable();
  for (const seat of table.room.players) if (seat && seat !== table.my) seat.updateScore(200_000);
  assign(...chairs);
  return table;
}

// The opening lasts at least 5 seconds, so during the first 4.9 both robots shoot into the empty
// sky, at the negative idle angle.
test('robots that are there first fire at once, later ones wait, and removed ones stop', () => {
  const { sentMessages, room } = openRobots(1, 3);
  stepFor(4.9);
  const first = sentMessages('UserFire');
  expect(new Set(first.map(({ chairID }) => chairID))).toEqual(new Set([1, 3]));
  expect(first.filter(({ bulletID }) => bulletID === 1).length).toBe(2);
  for (const { angle } of first) expect(angle).toBeLessThan(0);
  expect(room.players[1]!.userInfo.isRobot).toBe(true);

  assign(1, 3, 3, 4);
  stepFor(4.9);
  expect(sentMessages('UserFire').filter(({ chairID }) => chairID === 4)).toEqual([]);
  assign(4);
  stepFor(20);
  // The sky is empty, and this robot joined after the player.
  expect(sentMessages('UserFire')).toEqual([]);
  expect(room.players[1]!.userInfo.isRobot).toBe(false);
});

test('robots stop when the player leaves', () => {
  const { sentMessages, room } = openRobots(1, 3);
  stepFor(2);
  expect(sentMessages('UserFire')).not.toEqual([]);
  room.exitGame();
  // After 2.9 seconds in all the opening would still be running, so its end can't be the reason
  // for the silence.
  stepFor(0.9);
  expect(sentMessages('UserFire')).toEqual([]);
});

/**
 * The id of a big target at y 60, below the cannon at y 150.
 */
const BEHIND = 99;
test('a robot aims only forwards, locks targets, fires rapidly and rests in between', () => {
  const { sentMessages, room, target } = openRobots(1);
  const seat = room.players[1]!;
  seat.cannon.setPosition(540, 150);
  // Waits out the opening, which takes up to 12 seconds, so that no idle angles are collected.
  stepFor(13);
  const angles = new Set<number>();
  const locked = new Set<unknown>();
  const skills = new Set<string>();
  let longestRest = 0;
  let rest = 0;
  for (let second = 0; second < 900; second++) {
    if (second % 12 === 0) {
      // New targets replace the old ones.
      for (const one of [...room.fishData]) one.fishDead();
      // Types 16 to 27, all above the cannon; 19 to 23 and 27 are big enough for rapid fire.
      for (let id = 1; id <= 12; id++) target(id + 15, 80 * id, 1500 - 60 * id, id);
      target(28, 540, 60, BEHIND);
    }
    // Its coins rise and fall a lot.
    seat.score = second % 200 < 100 ? 200_000 : 1_200_000;
    // The mock keeps earlier calls, so this count marks where the messages of the coming second
    // begin.
    const sent = vi.mocked(GameConnection.send).mock.calls.length;
    stepFor(1);
    const messages = vi.mocked(GameConnection.send).mock.calls.slice(sent);
    let shots = 0;
    for (const [code, fields = {}] of messages) {
      if (code === CMD_FISH.USER_FIRE && 'lockFishID' in fields && 'angle' in fields) {
        shots++;
        angles.add(Math.round(Number(fields.angle)));
        locked.add(fields.lockFishID);
      }
      if ('skillType' in fields && 'skillStutus' in fields) skills.add(`${fields.skillType}:${fields.skillStutus}`);
    }
    rest = shots ? 0 : rest + 1;
    longestRest = Math.max(longestRest, rest);
  }
  expect(angles.size).toBeGreaterThan(1);
  expect(Math.max(...[...angles].map(Math.abs))).toBeLessThanOrEqual(90);
  // Shots without a lock carry -1, so a second value proves that a target was locked.
  expect(locked.size).toBeGreaterThan(1);
  expect(locked).not.toContain(BEHIND);
  expect([...skills].sort()).toEqual(['2:0', '2:1', '3:0', '3:1']);
  // A rest of 3 seconds covers at least two whole steps, wherever in a step it begins.
  expect(longestRest).toBeGreaterThanOrEqual(2);
  sentMessages('UserFire');
  // A shot needs more coins than its multiple: 101 allow only 100, and larger draws are drawn
  // again. With exactly 100 coins nothing is fired.
  seat.score = 101;
  stepFor(20);
  expect(sentMessages('UserFire')[0]).toMatchObject({ bulletMultiple: 100 });
  seat.score = 100;
  stepFor(20);
  expect(sentMessages('UserFire')).toEqual([]);
});

test.each([
  [
    'a large target that is alone',
    [
      [20, 300, 1400],
      [27, 800, 1400],
      [3, 540, 700],
    ],
    27,
  ],
  [
    'the first of two equal near targets',
    [
      [27, 300, 1000],
      [27, 900, 1600],
    ],
    0,
  ],
  [
    'one that is alone in its part of the sky, rather than a larger one in a crowd',
    [
      [16, 1000, 300],
      [27, 500, 1500],
      [27, 560, 1500],
      [27, 600, 1500],
    ],
    16,
  ],
  [
    'the highest of the nearest targets, if none is large',
    [
      [3, 560, 700],
      [9, 570, 1500],
      [5, 500, 900],
    ],
    5,
  ],
])('a robot chooses %s', (_, sky, picked) => {
  const { room, target } = openTable();
  const seat = room.players[1]!;
  seat.cannon.setPosition(540, 150);
  const targets = sky.map(([type, x, y], id) => target(type!, x!, y!, id));
  const chosen = selectAttackFish(seat, targets)!;
  // An expected 0 means the id, since both targets of that row have type 27; the other rows name a
  // type.
  expect(picked ? chosen._fishType : chosen._fishID).toBe(picked);
});

// The stakes fit a ladder of ten multiples from 100 to 1000. With 60,000 coins, 0.99 * 10 / 4
// gives step 2, so 300; with 1,000,000, a draw of 0 gives step 4, so 500.
test.each([
  [10, 0, 100],
  [10, 0.99, 400],
  [60_000, 0.99, 300],
  [600_000, 0, 200],
  [1_000_000, 0, 500],
  [1_000_000, 0.99, 1000],
])('with %i coins and a draw of %f a robot stakes %i', (coins, drawn, stake) => {
  openTable({ limits: { bulletMultipleMax: 1000 } });
  ports.random = () => drawn;
  expect(chooseMultiple(coins, 1, 1)).toBe(stake);
});
