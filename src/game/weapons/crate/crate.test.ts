/*
 * Plays crate weapons at an open table: a won crate starts the weapon, then simulated time,
 * touches and server messages drive it. The results are read from the messages sent to the server,
 * the prompts on the top layer and what remains in the room. Tests begin with openCrate, and those
 * that need the player to aim first let the slot machine run out.
 */
import { expect, test } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { FishType } from '~/common/define/targets';
import { addPrefabs } from '~/common/ui/screens';
import { type SilentPlayer, speaker } from '~/engine/sound';
import { touches } from '~/engine/touch';
import { loseConnection, OWN_CHAIR, openTable } from '../../../../test/help/openTable';
import { stepFor } from '../../../../test/help/stepFor';
import prompt from './SupplyRewardPrompt.prefab';
import weapon from './SupplySkill.prefab';
import { SKILL_MODE } from './supplies';

/**
 * Slightly more than the slot machine's 2.4 seconds, so that aiming has just begun afterwards.
 */
const DRAWING = 2.5;
const OTHER_CHAIR = 3;

/**
 * The last parameter is the number of vouchers, which matters for the bomb alone.
 */
function openCrate(fireSupply: number = SKILL_MODE.LASER, chairID = OWN_CHAIR, fishPresent = 0) {
  addPrefabs({ 'SupplySkill.prefab.ts': { default: weapon }, 'SupplyRewardPrompt.prefab.ts': { default: prompt } });
  const table = openTable();
  table.win(FishType.FISH_SUPPLYCRATE, chairID, { fireSupply, fishPresent });
  return {
    ...table,
    /** The server starts or ends the fire. It expects two reports per second. */
    sendStatus: (status: 0 | 1, { lastTime, stoneNum } = { lastTime: 8, stoneNum: 16 }) =>
      FishInfo.setFireSupplyStatus({ chairID, status, lastTime, stoneNum }),
    finish: (score: number) => FishInfo.setFireSupplyFinish({ chairID, score }),
    shown: () => table.room.superLayer.children.map(({ name }) => name),
  };
}

test('a laser is drawn and aimed, and reports its hits until its win is paid', () => {
  const { room, my, sentMessages, press, release, target, sendStatus, finish, shown } = openCrate();
  expect(room.skills.isPaused).toBe(true);
  press();
  release();
  // The slot machine still runs, so this touch must not fire the weapon.
  expect(sentMessages('FireSupplyStatus')).toEqual([]);
  stepFor(DRAWING);
  press();
  release();
  expect(sentMessages('FireSupplyStatus')).toHaveLength(1);
  // The first target stands in the beam and the second beside it, so just the first may be
  // reported.
  target(5, 540, 1000);
  target(6, 200, 1000);
  sendStatus(1);
  stepFor(1.1);
  // Reports are due every 8 / 16 = 0.5 seconds, so 1.1 seconds bring two. Target 5 is in both
  // because the hits are collected anew after each report.
  expect(sentMessages('FireSupplyCatchPlane')).toEqual(
    [5, 5].map((id) => ({ chairID: OWN_CHAIR, catchFishIDList: [id] })),
  );
  // This just puts out the beam. The own weapon goes on waiting for its win, which ends it.
  sendStatus(0);
  const coins = my.score;
  finish(700);
  stepFor(0.1);
  expect([my.score - coins, shown(), room.skills.isPaused]).toEqual([700, ['SupplyRewardPrompt'], false]);
  stepFor(3);
  expect([shown(), room.touchLayer.getChild('beam')]).toEqual([[], undefined]);
});

test('without a touch the weapon fires after five seconds, and without a win there is no prompt', () => {
  const { sentMessages, sendStatus, finish, shown } = openCrate(SKILL_MODE.BURN);
  // Aiming began at about 2.4 seconds, so about 4.9 of its 5 seconds are over here, and the next
  // 0.3 pass the limit.
  stepFor(DRAWING + 4.8);
  expect(sentMessages('FireSupplyStatus')).toEqual([]);
  stepFor(0.3);
  expect(sentMessages('FireSupplyStatus')).toHaveLength(1);
  sendStatus(1);
  // The weapon ends with a win of 0 too, but opens no prompt.
  finish(0);
  stepFor(0.1);
  expect(shown()).toEqual([]);
});

test('a player who loses the connection while he aims goes on aiming when he is back', () => {
  const { sentMessages, press, release } = openCrate();
  // About 4.1 of the 5 seconds for aiming are used up, so about 0.9 remain after the break.
  stepFor(DRAWING + 4);
  press();
  loseConnection();
  // Far longer than the time left: the countdown must stand still without a connection.
  stepFor(20);
  release();
  // The game's configuration arrives again when the player is back at the table. Neither the break
  // nor the lifted finger may have sent a request by then.
  FishInfo.setGameConfig(FishInfo.gameConfig);
  expect(sentMessages('FireSupplyStatus')).toEqual([]);
  stepFor(1.1);
  expect(sentMessages('FireSupplyStatus')).toHaveLength(1);
});

test('a finger that is already held charges the weapon, and lifting it fires; fingers on buttons do nothing', () => {
  const { room, my, sentMessages, press, release } = openCrate();
  press();
  stepFor(DRAWING);
  // A second finger taps a button while the first one is still held. That must not count as
  // lifting the aiming finger, which goes on moving the plane to 640.
  const { x, y } = room.autoFire.game_autoBtn.toWorld();
  touches.start(2, x, y);
  touches.end(2, x, y);
  touches.move(1, 640, 1000);
  stepFor(0.1);
  expect([my.cannon.x, sentMessages('FireSupplyStatus')]).toEqual([640, []]);
  release();
  expect(sentMessages('FireSupplyStatus')).toHaveLength(1);
});

test.each([{ fireSupply: 7 }, { fireSupply: SKILL_MODE.BURN }])(
  'if no answer comes, or the kind is unknown, the plane can fire again: $fireSupply',
  ({ fireSupply }) => {
    const { room } = openCrate(fireSupply);
    // The unknown kind ends as soon as it begins. The known one has to be drawn, aimed for five
    // seconds and then wait in vain for the answer to its request.
    stepFor(fireSupply === 7 ? 0.1 : DRAWING + 21);
    expect([room.skills.isPaused, room.touchLayer.getChild('beam')]).toEqual([false, undefined]);
  },
);

test.each([
  ['draws the weapon', 1, undefined],
  ['aims', DRAWING + 1, undefined],
  ['aims, without numbers,', DRAWING + 1, { lastTime: 0, stoneNum: 0 }],
])('a start that comes while the player still %s begins the fire', (_, moment, numbers) => {
  const { room, sentMessages, target, sendStatus } = openCrate();
  stepFor(moment);
  sendStatus(1, numbers);
  target(5, 540, 1000);
  // The fifteenth report is due at 7.5 seconds and the sixteenth at 8, so 7.9 seconds give 15.
  // Without numbers the default period of 0.5 gives the same count.
  stepFor(7.9);
  const reports = sentMessages('FireSupplyCatchPlane');
  // No request may be sent, since the server's start also ends the aiming. The pause lasts because
  // no win has arrived.
  expect([sentMessages('FireSupplyStatus'), reports.length, room.skills.isPaused]).toEqual([[], 15, true]);
  expect(reports.at(-1)).toMatchObject({ catchFishIDList: [5] });
});

test.each([
  ['its end, but not its start', ({ sendStatus }: ReturnType<typeof openCrate>) => sendStatus(0)],
  ['only what it has won', ({ finish }: ReturnType<typeof openCrate>) => finish(100)],
])("another player's weapon ends for a client that receives %s", (_, receive) => {
  const crate = openCrate(SKILL_MODE.LASER, OTHER_CHAIR);
  receive(crate);
  stepFor(DRAWING + 3);
  // Either message has to be enough: a client that missed the others would otherwise keep the
  // weapon and block that player's next one.
  expect(crate.room.games.isPlaying(crate.room.players[OTHER_CHAIR]!)).toBe(false);
});

test("another player's weapon is shown, but reports nothing to the server", () => {
  const { room, sentMessages, target, sendStatus } = openCrate(SKILL_MODE.LASER, OTHER_CHAIR);
  // The target stands above the other player's plane, so that his beam hits it here too.
  target(5, room.players[OTHER_CHAIR]!.cannon.x, 1000);
  sendStatus(1);
  stepFor(1);
  // Another player's weapon doesn't pause the own skills, and its hits only make sparks on this
  // client.
  expect([room.skills.isPaused, sentMessages('FireSupplyCatchPlane')]).toEqual([false, []]);
  expect(room.effectAnim2.children).not.toEqual([]);
  // For another player's weapon the end of the fire is enough: it goes when the beam has gone out,
  // without waiting for a win.
  sendStatus(0);
  stepFor(1);
  expect([room.superLayer.children, room.touchLayer.getChild('beam')]).toEqual([[], undefined]);
});

test("the own laser's sound stops with it, even if other lasers have started meanwhile", () => {
  const { sendStatus, win } = openCrate();
  const hums = () => [...(speaker.player as SilentPlayer).playing.values()].filter((path) => path.includes('laser'));
  win(FishType.FISH_SUPPLYCRATE, OTHER_CHAIR, { fireSupply: SKILL_MODE.LASER });
  stepFor(DRAWING);
  sendStatus(1);
  stepFor(0.2);
  FishInfo.setFireSupplyStatus({ chairID: OTHER_CHAIR, status: 1, lastTime: 8, stoneNum: 16 });
  // Two lasers fire now, but just one hum may play.
  expect(hums()).toEqual(['audio/laser_emission']);
  sendStatus(0);
  stepFor(1);
  // The other laser is still firing, so this also shows that it keeps no hum alive.
  expect(hums()).toEqual([]);
});

test('the red-envelope bomb pays its vouchers once, without any request, and shows them when it has exploded', () => {
  const { my, sentMessages, shown } = openCrate(SKILL_MODE.REDBAG_BOMB, OWN_CHAIR, 50);
  stepFor(DRAWING);
  // The slot machine has only just stopped, so the label must not give away the vouchers before
  // the explosion.
  expect(Number(my.m_gift_label.text)).toBe(0);
  stepFor(2.2);
  expect(Number(my.m_gift_label.text)).toBe(50);
  expect([my.gift, shown(), sentMessages('FireSupplyStatus')]).toEqual([50, ['SupplyRewardPrompt'], []]);
});

test('the vouchers of a bomb that has to wait are not shown before it, unless it is forfeited', () => {
  const { room, my, win } = openCrate(SKILL_MODE.LASER);
  const before = my.gift;
  win(FishType.FISH_SUPPLYCRATE, OWN_CHAIR, { fireSupply: SKILL_MODE.REDBAG_BOMB, fishPresent: 50 });
  const shown = () => Number(my.m_gift_label.text) - before;
  // The laser occupies the seat, so the bomb waits. The balance already contains the 50 vouchers,
  // while the label holds them back.
  expect([my.gift - before, shown()]).toEqual([50, 0]);
  room.games.forfeit();
  expect(shown()).toBe(50);
});

test('what the server repeats about the last crate, or sends late, neither fires nor ends the next one', () => {
  const { room, sentMessages, press, release, win, sendStatus, finish } = openCrate();
  stepFor(DRAWING);
  press();
  release();
  sendStatus(1);
  // The first weapon still fires, so this crate waits until the win below ends it.
  win(FishType.FISH_SUPPLYCRATE);
  finish(700);
  stepFor(0.1);
  // Reading the messages also takes them out, so the count below covers the second weapon alone.
  sentMessages('FireSupplyStatus');
  // These repeat the first crate's messages while the second weapon is being drawn, and the win
  // comes once more while it is aimed.
  sendStatus(1);
  finish(700);
  stepFor(DRAWING);
  finish(700);
  press();
  release();
  expect([sentMessages('FireSupplyStatus').length, room.skills.isPaused]).toEqual([1, true]);
  sendStatus(1);
  // A start adds a light to the ground. The same start, repeated after the reconnection, must not
  // add a second one.
  const lights = room.bottomLayer.children.length;
  loseConnection();
  FishInfo.setGameConfig(FishInfo.gameConfig);
  sendStatus(1);
  expect(room.bottomLayer.children).toHaveLength(lights);
});
