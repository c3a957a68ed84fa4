/*
 * Plays the server and the clock against the room's seat games, and checks what begins, ends and
 * gets paid. `openGames` puts small games under real screen names and opens a table; the tests
 * then open games through `room.games`, set messages on `FishInfo` as the server would, and move
 * time with `stepFor`. The games write to one shared `log`. `openGames` empties it once the table
 * is open, and `seen` at each call, so a list from `seen` holds only what is new.
 */
import { expect, test } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { prefab } from '~/common/ui/prefab';
import { addPrefabs, openPrefab } from '~/common/ui/screens';
import { remove, sequence, wait } from '~/engine/actions';
import { Node } from '~/engine/node';
import { loseConnection, OWN_CHAIR, openTable } from '../../../test/help/openTable';
import { stepFor } from '../../../test/help/stepFor';
import { SeatGame } from './SeatGame';

const OTHER_CHAIR = 3;
let log: string[] = [];

class Shower extends SeatGame {
  protected begin() {
    log.push(`begins ${this.chairID}`);
    this.pause();
    // The listener is empty, but `receive` still moves the game to its running phase and sets its
    // time limit from `lastTime`.
    this.receive('MeteorStatus', () => {});
    this.receive('MeteorFinish', () => this.end());
    if (this.isOwn) this.ask(() => log.push('asks'));
  }
  override onDestroy() {
    log.push(`ends ${this.chairID}`);
  }
}
/**
 * Listens to no message, so at the own seat it stays until something else ends it.
 */
class Monkeys extends SeatGame {
  protected begin() {
    log.push('monkeys');
    this.pause();
  }
}

function openGames() {
  addPrefabs({
    'LiuXingYuLayer.prefab.ts': { default: prefab(Shower, () => new Node()) },
    'helpLayer.prefab.ts': { default: prefab(PopupBaseLayer, () => new Node()) },
    'monkeyGiftLayer.prefab.ts': { default: prefab(Monkeys, () => new Node()) },
    'PhoneixNode.prefab.ts': { default: prefab(Monkeys, () => new Node()) },
  });
  const table = openTable();
  log = [];
  return {
    ...table,
    finish: (chairID: number, score: number) => FishInfo.setMeteorFinish({ chairID, score }),
    /** The events since the last call. */
    seen() {
      // The short step lets the room's `update` drop ended games and begin waiting ones before the
      // log is read.
      stepFor(0.05);
      return log.splice(0);
    },
  };
}

test('a game gets messages about its own chair only; a second one of its kind waits for it; the room pays both', () => {
  const { room, my, finish, seen } = openGames();
  const coins = my.score;
  for (const chair of [OWN_CHAIR, OWN_CHAIR, OTHER_CHAIR]) room.games.open('LiuXingYuLayer', chair);
  expect(seen()).toEqual(['begins 2', 'asks', 'begins 3']);
  finish(OTHER_CHAIR, 700);
  expect(seen()).toEqual(['ends 3']);
  finish(OWN_CHAIR, 500);
  // The pause is the second game's: the first gave up its own when it ended, which let the next
  // one begin.
  expect([seen(), room.skills.isPaused]).toEqual([['ends 2', 'begins 2', 'asks'], true]);
  finish(OWN_CHAIR, 300);
  expect([seen(), room.skills.isPaused]).toEqual([['ends 2'], false]);
  expect([my.score - coins, room.players[OTHER_CHAIR]!.score]).toEqual([800, 700]);
});

test('after a sleep, when all messages come at once, the next game does not miss its own', () => {
  const { room, finish, seen } = openGames();
  for (let game = 0; game < 2; game++) {
    room.games.open('LiuXingYuLayer', OTHER_CHAIR);
    // No frame passes between the rounds, so `open` itself has to drop the ended game. Otherwise
    // the second would still be waiting when its result comes, and would never begin.
    finish(OTHER_CHAIR, 700);
  }
  expect(seen()).toEqual(['begins 3', 'begins 3', 'ends 3', 'ends 3']);
});

test("another player's game doesn't begin any more if its result came first, unless it has none", () => {
  const { room, finish, seen } = openGames();
  for (const hasResult of [true, false, true]) room.games.open('LiuXingYuLayer', OTHER_CHAIR, { hasResult });
  // The first result ends the running game. The second passes over the game without a result and
  // removes the third, which still waits; the one in the middle begins at the next update.
  for (let result = 0; result < 2; result++) finish(OTHER_CHAIR, 700);
  expect(seen()).toEqual(['begins 3', 'ends 3', 'begins 3']);
  // The second game, which has no result of its own, ends all the same: `Shower` listens to every result.
  finish(OTHER_CHAIR, 700);
  expect([seen(), room.games.isPlaying(room.players[OTHER_CHAIR]!)]).toEqual([['ends 3'], false]);
});

test('a running weapon does not begin again if the server says just after its result that it runs', () => {
  const { room, finish, seen } = openGames();
  const report = () => room.games.open('LiuXingYuLayer', OTHER_CHAIR, { isRunning: true });
  // The second report is refused because the seat already has a turn of that name; the one after
  // the result, because it comes within the 3 seconds of `ECHO`.
  expect([report(), report()]).toEqual([true, false]);
  finish(OTHER_CHAIR, 700);
  expect([seen(), report()]).toEqual([['begins 3', 'ends 3'], false]);
  stepFor(3);
  expect(report()).toBe(true);
});

test('a win is paid at once, and shown when its game is over or gone', () => {
  const { room, my, finish } = openGames();
  const lines = () => my.newsList.children.length;
  room.games.open('PhoneixNode', OWN_CHAIR);
  FishInfo.setPhoneixFinishInfo({ chairID: OWN_CHAIR, score: 500 });
  expect([my.score, lines()]).toEqual([100_500, 0]);
  // `Monkeys` ignored the result, so its line was held back until the game's end, which `forfeit`
  // brings about. The next win has no game to wait for and shows its line at once.
  room.games.forfeit();
  stepFor(0.1);
  expect(lines()).toBe(1);
  finish(OWN_CHAIR, 300);
  expect([my.score, lines()]).toEqual([100_800, 2]);
});

test('the own seat plays one game at a time, of whatever kind', () => {
  const { room, finish, seen } = openGames();
  // Any holder of a pause keeps the own games waiting, here `room.seats`. Once it lets go, the
  // first game pauses the seat in turn, and so holds back the monkeys.
  room.skills.pauseAllSkillUse(room.seats);
  room.games.open('LiuXingYuLayer', OWN_CHAIR);
  room.games.open('monkeyGiftLayer', OWN_CHAIR);
  expect(seen()).toEqual([]);
  room.skills.resumeAllSkillUse(room.seats);
  expect(seen()).toEqual(['begins 2', 'asks']);
  finish(OWN_CHAIR, 500);
  expect(seen()).toEqual(['ends 2', 'monkeys']);
});

test('an own game that a catch behind a popup has won begins when the popup is closed', () => {
  const { room, seen } = openGames();
  const popup = openPrefab('helpLayer', room.node)!;
  for (const chair of [OWN_CHAIR, OTHER_CHAIR]) room.games.open('LiuXingYuLayer', chair);
  expect(seen()).toEqual(['begins 3']);
  // A hidden popup counts as closed, like a money tree that still waits for its result.
  popup.node.active = false;
  expect(seen()).toEqual(['begins 2', 'asks']);
});

test('a lost connection ends the games of others; the own game repeats its request, and ends with its seat', () => {
  const { room, seen } = openGames();
  for (const chair of [OWN_CHAIR, OTHER_CHAIR]) room.games.open('LiuXingYuLayer', chair);
  seen();
  loseConnection();
  // Longer than the 15 seconds a request may wait, but the own game's time stands still until the
  // configuration arrives.
  stepFor(20);
  expect(seen()).toEqual(['ends 3']);
  FishInfo.setGameConfig(FishInfo.gameConfig);
  expect(seen()).toEqual(['asks']);
  room.my!.node.destroy();
  expect(seen()).toEqual(['ends 2']);
});

test('a game ends by itself if its answer or its result is missing; a late win is still paid', () => {
  const { room, my, finish, seen } = openGames();
  const coins = my.score;
  const status = { chairID: OWN_CHAIR, status: 1, stoneNum: 16, posX: 0, posY: 0 };
  // The last server doesn't say how long the weapon runs.
  for (const [seconds, lastTime] of [[15], [13, 8], [60, 0]] as const) {
    room.games.open('LiuXingYuLayer', OWN_CHAIR);
    if (lastTime !== undefined) FishInfo.setMeteorStatus({ ...status, lastTime });
    stepFor(seconds - 1);
    expect(seen()).toEqual(['begins 2', 'asks']);
    stepFor(1.1);
    expect(seen()).toEqual(['ends 2']);
  }
  // No game is left to take this result; the room pays it all the same.
  finish(OWN_CHAIR, 39_600);
  expect(my.score - coins).toBe(39_600);
});

// In 0.3 seconds the game's one-second check may not have run yet, so the wait must already be
// noted when the request is sent. The other game's limit, 20 + 5 seconds, outlasts the longer
// wait.
test.each([0.3, 20])(
  "a request that waits %f s for another player's game of the same kind doesn't time out, and is sent again after it",
  (seconds) => {
    const { room, finish, seen } = openGames();
    room.games.open('LiuXingYuLayer', OTHER_CHAIR);
    FishInfo.setMeteorStatus({ chairID: OTHER_CHAIR, status: 1, lastTime: 20, stoneNum: 16, posX: 0, posY: 0 });
    room.games.open('LiuXingYuLayer', OWN_CHAIR);
    stepFor(seconds);
    expect(seen()).toEqual(['begins 3', 'begins 2', 'asks']);
    finish(OTHER_CHAIR, 700);
    // The repeated request gets a fresh 15 seconds, so the game is still there after 14 and gone 2
    // later.
    stepFor(14);
    expect(seen()).toEqual(['ends 3', 'asks']);
    stepFor(2);
    expect(seen()).toEqual(['ends 2']);
  },
);

test('banners wait for each other, for the own game and for open popups; old news is not shown', () => {
  const { room } = openGames();
  const shown = () => room.warningNode.children.map(({ name }) => name);
  const banner = (name: string, seconds?: number) =>
    room.banners.show(() => {
      const node = room.warningNode.addChild(new Node(name));
      node.runAction(sequence(wait(3), remove()));
      return node;
    }, seconds);
  banner('boss', 5);
  // Its 2 seconds are over before the first banner leaves after 3, so it never appears.
  banner('praise', 2);
  banner('reels', 60);
  banner('prize');
  expect(shown()).toEqual(['boss']);
  stepFor(3.1);
  expect(shown()).toEqual(['prize']);
  stepFor(3.1);
  expect(shown()).toEqual(['reels']);
  room.games.open('LiuXingYuLayer', OWN_CHAIR);
  banner('other prize');
  stepFor(0.5);
  // The own game hides the banner that is already up, but its 3 seconds run on and it is removed
  // unseen.
  expect(room.warningNode.getChild('reels')!.opacity).toBe(0);
  stepFor(2.6);
  expect(shown()).toEqual([]);
  FishInfo.setMeteorFinish({ chairID: OWN_CHAIR, score: 0 });
  stepFor(0.1);
  expect(shown()).toEqual(['other prize']);
  // Opened without `room.games`, this screen has no seat and plays nothing; it only serves as an
  // open popup.
  const popup = openPrefab('monkeyGiftLayer', room.node)!;
  banner('next room');
  stepFor(4);
  expect(shown()).toEqual([]);
  popup.node.destroy();
  stepFor(0.1);
  expect(shown()).toEqual(['next room']);
});
