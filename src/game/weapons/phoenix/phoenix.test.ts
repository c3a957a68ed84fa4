/*
 * Flies the phoenix over a test table, with FishInfo's setters in the place of the server. A
 * status of 1 starts the flight, a status of 0 frees the plane, and the finish message pays the
 * win and closes the flight. The tests check how hits are spread over the passes, when the plane
 * may move and fire, and what other players' flights leave out.
 */
import { expect, test } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { WeaponKind } from '~/common/define/targets';
import { addPrefabs } from '~/common/ui/screens';
import { Label } from '~/engine/widgets/label';
import { loseConnection, OWN_CHAIR, openTable } from '../../../../test/help/openTable';
import { stepFor } from '../../../../test/help/stepFor';
import prompt from '../../effects/RewardPrompt.prefab';
import flight from './PhoneixNode.prefab';

const OTHER_CHAIR = 3;

/** Starts a flight of three passes of two seconds each. */
function release(chairID = OWN_CHAIR, [bulletNum1 = 5, bulletNum2 = 5, bulletNum3 = 5]: number[] = []) {
  // The flight keeps half a second in reserve, so a lastTime of 6.5 gives (6.5 - 0.5) / 3 = 2
  // seconds a pass. A hit count of 0 stays 0, as the default of 5 only replaces a missing one.
  addPrefabs({ 'PhoneixNode.prefab.ts': { default: flight }, 'RewardPrompt.prefab.ts': { default: prompt } });
  const table = openTable();
  const sendStatus = (status: number) =>
    FishInfo.setPhoneixStartInfo({ chairID, status, lastTime: 6.5, cdTime: 9, bulletNum1, bulletNum2, bulletNum3 });
  sendStatus(1);
  return { ...table, sendStatus, finish: (score: number) => FishInfo.setPhoneixFinishInfo({ chairID, score }) };
}

// The only target in the way is hit at most once a pass. With [2, 0, 0], the hit that pass 0
// doesn't use is kept for pass 1. With [1, 0, 2], pass 1 has none left, and pass 2 uses one of its
// two.
test.each([
  { hits: [1, 1, 1], rounds: [0, 1, 2] },
  { hits: [1, 0, 2], rounds: [0, 2] },
  { hits: [2, 0, 0], rounds: [0, 1] },
  { hits: [0, 0, 0], rounds: [] },
])('with $hits hits for its passes, the phoenix hits a target in the passes $rounds', ({ hits, rounds }) => {
  const { sentMessages, target } = release(OWN_CHAIR, hits);
  target(5, 540, 960);
  // 480 pixels beside the bird's path, so it must never be reported.
  target(6, 60, 960);
  stepFor(7);
  expect(sentMessages('PhoenixCatchPlane')).toEqual(
    rounds.map((round) => ({ chairID: OWN_CHAIR, round, catchFishIDList: [5] })),
  );
});

test('the own flight stops the plane until the server ends it, and shows what it wins', () => {
  const { room, my, target, press, release: lift, sentMessages, sendStatus, finish } = release();
  // The plane's place before the press, to show that it doesn't follow the finger during the
  // flight.
  const { x } = my.cannon;
  target(5, 540, 960);
  stepFor(1);
  press();
  stepFor(0.2);
  lift();
  expect([room.skills.isPaused, my.cannon.x, sentMessages('UserFire')]).toEqual([true, x, []]);
  // The catch only changes the total on the board. The coins themselves are added by the finish
  // message, so the score has to be the same until then.
  const coins = my.score;
  const caught = { chairID: OWN_CHAIR, fishID: 5, fishKind: WeaponKind.phoenix, fishScore: 24_000, fishMulti: 24 };
  const nothing = { fishGift: 0, fishPresent: 0, CionScore: 0, wordNum: 0, bCrit: false, fireSupply: 0 };
  FishInfo.setCatchFish({ ...caught, ...nothing, phoenixPool: 0, midautumnPool: 0, catchFishGoodsItem: [] });
  stepFor(1);
  const texts = () => room.superLayer.getComponentsInChildren(Label).map(({ text }) => text);
  expect([texts(), my.score]).toEqual([['24000'], coins]);
  // The steps add up to 1 + 0.2 + 1 + 4.5 = 6.7 seconds, more than the 6.5 of the flight. The
  // plane still waits for the server's status 0.
  stepFor(4.5);
  expect(room.skills.isPaused).toBe(true);
  sendStatus(0);
  expect(room.skills.isPaused).toBe(false);
  finish(24_000);
  stepFor(0.1);
  expect([my.score - coins, room.superLayer.children.map(({ name }) => name)]).toEqual([24_000, ['RewardPrompt']]);
});

test("another player's flight is shown with its win, but reports nothing to the server", () => {
  const { room, sentMessages, target, finish } = release(OTHER_CHAIR);
  target(5, 540, 960);
  // Three seconds in, the bird has crossed the target once and is in its second pass.
  stepFor(3);
  expect([room.skills.isPaused, sentMessages('PhoenixCatchPlane')]).toEqual([false, []]);
  stepFor(4);
  finish(700);
  stepFor(0.1);
  // Neither the flight, nor a reward prompt, nor the small total at the seat may be left.
  expect([room.superLayer.children, room.seats.totals.children]).toEqual([[], []]);
});

test('after a lost connection, too, the plane can fire as soon as the flight has ended', () => {
  const { room, sendStatus } = release();
  loseConnection();
  FishInfo.setGameConfig(FishInfo.gameConfig);
  sendStatus(0);
  expect(room.skills.isPaused).toBe(false);
});
