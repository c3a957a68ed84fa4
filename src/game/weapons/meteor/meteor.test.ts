/*
 * Plays whole meteor showers on a test table: a won meteor opens the shower, messages set through
 * FishInfo stand for the server, and stepFor moves the time on. The tests then read what was sent,
 * what the own player has won and which nodes are left. The status message has to come before
 * stones can fall, and the finish message pays the win and lets the shower close.
 */
import { expect, test } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { FishType } from '~/common/define/targets';
import { addPrefabs } from '~/common/ui/screens';
import { loseConnection, OWN_CHAIR, openTable } from '../../../../test/help/openTable';
import { stepFor } from '../../../../test/help/stepFor';
import prompt from '../../effects/RewardPrompt.prefab';
import shower from './LiuXingYuLayer.prefab';

const OTHER_CHAIR = 3;

/**
 * `prepare` runs before the meteor is won, so a test can pause the skills first and make the
 * shower wait.
 */
function openShower(chairID = OWN_CHAIR, prepare = (_: ReturnType<typeof openTable>) => {}) {
  addPrefabs({ 'LiuXingYuLayer.prefab.ts': { default: shower }, 'RewardPrompt.prefab.ts': { default: prompt } });
  const table = openTable();
  prepare(table);
  table.win(FishType.FISH_METEOR, chairID);
  return {
    ...table,
    /** The server starts the shower, by default in the middle of the screen. */
    sendStatus: (stoneNum: number, lastTime = 4, posX = 0) =>
      FishInfo.setMeteorStatus({ chairID, status: 1, lastTime, stoneNum, posX, posY: 0 }),
    finish: (score: number) => FishInfo.setMeteorFinish({ chairID, score }),
    shown: () => table.room.superLayer.children.map(({ name }) => name),
  };
}

test('the own client sends a place at once; the stones report their hits, and the win is paid and shown', () => {
  const { room, my, sentMessages, target, press, release, sendStatus, finish, shown } = openShower();
  const [place] = sentMessages('MeteorStatus') as { posX: number; posY: number }[];
  // The place is random, so only its range is checked: at most 270 pixels to either side of the
  // middle, and a height from 96 to 672.
  expect([Math.abs(place!.posX) <= 270, place!.posY >= 96, place!.posY <= 672]).toEqual([true, true, true]);

  press();
  stepFor(0.3);
  release();
  expect([room.skills.isPaused, sentMessages('UserFire')]).toEqual([true, []]);

  // Each of the 16 cells, 85 pixels apart, gets a stone. The first two targets are in different cells.
  target(5, 540 - 127, 960 + 127);
  // Targets count from the corner and the shower from the middle, so x 540 here is posX 0 there.
  // 127 is about one and a half cells (1.5 × 85 = 127.5). Target 7 lies far outside the area and
  // must not be reported.
  target(6, 540 + 127, 960 - 127);
  target(7, 100, 300);
  sendStatus(16);
  stepFor(5);
  // A message can list several targets and a target can be hit by several stones, so the lists are
  // joined and duplicates dropped.
  const hits = sentMessages('MeteorCatchPlane').flatMap(({ catchFishIDList }) => catchFishIDList as number[]);
  expect([...new Set(hits)].sort()).toEqual([5, 6]);

  const coins = my.score;
  finish(186_400);
  // The win is paid while the plane is still stopped. The pause ends, and the prompt appears,
  // between 2.2 and 2.4 seconds after the finish.
  stepFor(2.2);
  expect([my.score - coins, room.skills.isPaused]).toEqual([186_400, true]);
  stepFor(0.2);
  expect([shown(), room.skills.isPaused]).toEqual([['RewardPrompt'], false]);
});

test('an area beyond the edge is moved onto the screen, and a shower without stones ends, too', () => {
  const { sentMessages, target, sendStatus } = openShower();
  target(5, 60, 960);
  // -540 is the left edge of the screen, so without the move half of the area would lie outside.
  sendStatus(16, 4, -540);
  stepFor(5);
  expect(sentMessages('MeteorCatchPlane')).not.toEqual([]);
  for (const stones of [0, 20_000_000]) {
    const shower = openShower();
    shower.sendStatus(stones);
    shower.finish(0);
    stepFor(2.5);
    expect(shower.shown()).toEqual([]);
  }
});

test("another player's shower is shown, but neither stops the own plane nor reports anything", () => {
  const { room, sentMessages, target, sendStatus, finish, shown } = openShower(OTHER_CHAIR);
  target(5, 540, 960);
  sendStatus(32);
  stepFor(4.5);
  expect([room.skills.isPaused, sentMessages('MeteorStatus'), sentMessages('MeteorCatchPlane')]).toEqual([
    false,
    [],
    [],
  ]);
  finish(700);
  stepFor(2.5);
  expect([shown(), room.bottomLayer.children]).toEqual([[], []]);
});

test('a shower that has to wait begins when the server starts it, and its stones fall only once', () => {
  const { room, target, sentMessages, sendStatus } = openShower(OWN_CHAIR, ({ room }) =>
    room.skills.pauseAllSkillUse(room.seats),
  );
  expect(sentMessages('MeteorStatus')).toEqual([]);
  target(5, 540, 960);
  sendStatus(16);
  // Counted afresh at each call, so that a second fall after the repeated status would show up as
  // more than 16 children.
  const stones = () => room.superLayer.getComponentsInChildren(shower.Screen)[0]!.areaNode.children.length;
  expect(stones()).toBe(16);
  loseConnection();
  FishInfo.setGameConfig(FishInfo.gameConfig);
  sendStatus(16);
  expect(stones()).toBe(16);
});
