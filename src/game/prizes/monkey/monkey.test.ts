/*
 * Plays the monkey guessing game against a table from the test helper. The tests act as the server
 * by setting messages on FishInfo, guess by handler or touch, move time on with stepFor, and then
 * check labels, panels and requests. Each check with sentMessages covers only what was sent since
 * the last check of that name, so an empty list after a length of 1 means that nothing more was
 * sent.
 */
import { expect, test } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { FishType } from '~/common/define/targets';
import { goBack } from '~/common/ui/back';
import { addPrefabs } from '~/common/ui/screens';
import { POP_LAYER_ZORDER } from '~/config/state';
import { Node } from '~/engine/node';
import { touches } from '~/engine/touch';
import { loseConnection, OWN_CHAIR, openTable } from '../../../../test/help/openTable';
import { stepFor } from '../../../../test/help/stepFor';
import layer from './monkeyGiftLayer.prefab';
import prompt from './monkeyRewardLayer.prefab';

function openMonkeys(chairID = OWN_CHAIR) {
  addPrefabs({ 'monkeyGiftLayer.prefab.ts': { default: layer }, 'monkeyRewardLayer.prefab.ts': { default: prompt } });
  const table = openTable();
  table.win(FishType.FISH_MONKEY, chairID);
  const { room } = table;
  // Looked up anew at each call, because a finished game takes its layer away and the next one
  // brings another. Undefined means that no game is open.
  const game = () => room.node.getChild('monkeyGiftLayer')?.getComponent(layer.Screen);
  return {
    ...table,
    game,
    // Sends a guess and answers it at once. `curNum` is the win after the answer, so guess(true,
    // 20) reports 20 now and 40 for the next round.
    guess(win: boolean, curNum: number) {
      game()!.btnOpenClick(game()!.left);
      FishInfo.setDoMonkeyGift({ win, curNum, nextNum: 2 * curNum });
    },
    // Another chair can be given to play a payment that belongs to somebody else.
    end: (gold: number, chairId = chairID) => FishInfo.setEndMonkeyGift({ curNum: 10, gold, chairId }),
    shown: () => [game()!.roundLabel.text, game()!.remainLabel.text, game()!.currentRewardLabel.text],
    // The reward panel hangs in the fish layer, not in the game's layer, so it outlasts the game.
    rewards: () => room.fishLayer.children.filter(({ name }) => name === 'monkeyRewardLayer').length,
  };
}

test('after six right guesses the game ends, and its win is shown after the last animation', () => {
  const { room, my, sentMessages, game, guess, end, shown, rewards } = openMonkeys();
  expect(sentMessages('StartDoublePlane')).toHaveLength(1);
  FishInfo.setStartMonkeyGift({ curNum: 10, nextNum: 20 });
  expect(shown()).toEqual(['(1/6轮)', '15s', '20']);
  // Two ticks bring the time down to 13s, so the 15s below proves that a new round resets it.
  stepFor(2.05);
  // The wins are 20, 40, 80, 160 and 320. The fifth answer opens round 6 and offers 640. No time
  // passes between them: each click first finishes the animation of the guess before.
  for (let round = 1; round <= 5; round++) guess(true, 10 * 2 ** round);
  expect(shown()).toEqual(['(6/6轮)', '15s', '640']);
  expect(sentMessages('EndDoublePlane')).toEqual([]);
  // The sixth answer finds no round left, so the game asks for its payment. The label then shows
  // the final win of 640, not the doubled 1280.
  guess(true, 640);
  expect([sentMessages('EndDoublePlane').length, shown()[0], shown()[2]]).toEqual([1, '(6/6轮)', '640']);
  const coins = my.score;
  end(999, 3);
  end(640_000);
  // The coins arrive at once, but the layer stays until the last monkey's animation has ended.
  expect([my.score - coins, Boolean(game())]).toEqual([640_000, true]);
  stepFor(1.5);
  expect([game(), rewards(), room.skills.isPaused]).toEqual([undefined, 1, false]);
  stepFor(3);
  expect(rewards()).toBe(0);
});

test('a wrong guess ends the game without a request, and no second guess is possible before the answer', () => {
  const { sentMessages, game, end, rewards } = openMonkeys();
  FishInfo.setStartMonkeyGift({ curNum: 10, nextNum: 20 });
  stepFor(1);
  // The first tap raises the mask and leaves a request open, so the tap on the other button sends
  // nothing.
  for (const choice of game()!.choices) {
    const { x, y } = choice.node.toWorld();
    touches.start(1, x, y);
    touches.end(1, x, y);
  }
  expect(sentMessages('DoDoublePlane')).toHaveLength(1);
  FishInfo.setDoMonkeyGift({ win: false, curNum: 10, nextNum: 20 });
  game()!.btnOpenClick(game()!.right);
  expect(sentMessages('DoDoublePlane')).toEqual([]);
  stepFor(1.3);
  end(10_000);
  stepFor(0.1);
  expect([game(), rewards()]).toEqual([undefined, 1]);
});

test('the time runs only while the player can guess, and then the game ends with the current win', () => {
  const { sentMessages, game, shown } = openMonkeys();
  FishInfo.setStartMonkeyGift({ curNum: 10, nextNum: 20 });
  // One tick leaves 14s. The extra 0.05 keeps the later checks just behind a tick, since whole
  // seconds follow.
  stepFor(1.05);
  game()!.btnRuleClick();
  stepFor(3);
  game()!.btnRuleBgClick();
  game()!.btnSettlementClick();
  expect(game()!.rewardLabel.text).toContain('10倍');
  stepFor(3);
  game()!.btnGoonClick();
  loseConnection();
  stepFor(20);
  // Setting the config again stands for the return to the table. None of the 26 seconds with a
  // panel open or without connection has counted.
  FishInfo.setGameConfig(FishInfo.gameConfig);
  expect(shown()[1]).toBe('14s');
  // 13 more ticks leave 1s, which must not end the game yet; the next one reaches 0.
  stepFor(13);
  expect(sentMessages('EndDoublePlane')).toEqual([]);
  stepFor(1);
  expect(sentMessages('EndDoublePlane')).toHaveLength(1);
  game()!.btnGiveUpClick();
  expect(sentMessages('EndDoublePlane')).toEqual([]);
});

test('the back key asks whether to stop, and its second press goes on', () => {
  const { sentMessages, game } = openMonkeys();
  FishInfo.setStartMonkeyGift({ curNum: 10, nextNum: 20 });
  // The first press opens the panel, the second closes it through its button named `close`, and
  // the third opens it again.
  const asked = [1, 2, 3].map(() => {
    stepFor(0.5);
    goBack();
    return game()!.settlementPanel.active;
  });
  expect([asked, sentMessages('EndDoublePlane')]).toEqual([[true, false, true], []]);
});

test('the win waits until an open popup is closed', () => {
  const { room, end, rewards } = openMonkeys();
  FishInfo.setStartMonkeyGift({ curNum: 10, nextNum: 20 });
  const popup = room.node.addChild(new Node('popup'), POP_LAYER_ZORDER);
  end(10_000);
  stepFor(0.1);
  expect(rewards()).toBe(0);
  popup.destroy();
  stepFor(0.1);
  expect(rewards()).toBe(1);
});

test('a guess without an answer ends the game; the server is asked to pay it, which does not end the next one', () => {
  const { room, my, sentMessages, win, game, end } = openMonkeys();
  // A second win during the first game, whose layer follows when the first has ended.
  win(FishType.FISH_MONKEY);
  FishInfo.setStartMonkeyGift({ curNum: 10, nextNum: 20 });
  game()!.btnOpenClick(game()!.left);
  stepFor(15.1);
  expect(sentMessages('EndDoublePlane')).toHaveLength(1);
  const coins = my.score;
  // This pays the first game, while the second is already open but not started by the server. The
  // coins count, and the second layer stays.
  end(10_000);
  expect([game()!.isValid, my.score - coins]).toEqual([true, 10_000]);
  FishInfo.setStartMonkeyGift({ curNum: 10, nextNum: 20 });
  end(10_000);
  stepFor(0.1);
  expect([game(), room.skills.isPaused, sentMessages('EndDoublePlane')]).toEqual([undefined, false, []]);
});

test.each(['after', 'before'])(
  'the next game may start while the last guess is shown, %s that one is paid',
  (order) => {
    const { sentMessages, win, game, guess, end } = openMonkeys();
    win(FishType.FISH_MONKEY);
    const start = () => FishInfo.setStartMonkeyGift({ curNum: 10, nextNum: 20 });
    start();
    guess(false, 10);
    // The first game is over but still showing its guess, so it refuses this message and leaves it
    // to the next one.
    if (order === 'before') start();
    end(10_000);
    if (order === 'after') start();
    // Still the first game, since its animation holds back the closing.
    const last = game();
    stepFor(5);
    expect([sentMessages('EndDoublePlane'), last!.isValid, game()?.isValid]).toEqual([[], false, true]);
  },
);

test('a game that is stopped before the server has started it ends, even if the server does not pay', () => {
  const { room, sentMessages, game, end } = openMonkeys();
  // The server has not started the game, so the request to pay must wait until it has.
  game()!.btnGiveUpClick();
  // The payment of the last game comes late.
  end(10_000);
  expect(sentMessages('EndDoublePlane')).toEqual([]);
  FishInfo.setStartMonkeyGift({ curNum: 10, nextNum: 20 });
  expect(sentMessages('EndDoublePlane')).toHaveLength(1);
  stepFor(15.1);
  expect([game(), room.skills.isPaused]).toEqual([undefined, false]);
});

// Columns: first win, win after the reconnection, expected round. The missed answers are log2 of
// the second over the first: 10 to 20 gives 1, hence round 2. A first win of 100 is no power of
// two times 10, so it leaves round 1 as it is.
test.each([
  [10, 10, 1],
  [10, 20, 2],
  // A server may begin with another win.
  [100, 200, 2],
])('after a lost connection, the game goes on from the state that the server sends: %i, %i', (start, curNum, round) => {
  const { sentMessages, game, shown } = openMonkeys();
  FishInfo.setStartMonkeyGift({ curNum: start, nextNum: 2 * start });
  // Drops the request from the opening, so that the count below covers only the reconnection.
  sentMessages('StartDoublePlane');
  game()!.btnOpenClick(game()!.left);
  FishInfo.setGameConfig(FishInfo.gameConfig);
  // The guess is not sent a second time; the client asks for the state instead, which also lifts
  // the mask.
  expect([sentMessages('DoDoublePlane').length, sentMessages('StartDoublePlane').length]).toEqual([1, 1]);
  FishInfo.setStartMonkeyGift({ curNum, nextNum: 2 * curNum });
  expect([game()!.maskNode.active, shown()[0]]).toEqual([false, `(${round}/6轮)`]);
});

test('the game ends after a wrong guess, even if the message about the win is lost', () => {
  const { room, game, guess } = openMonkeys();
  FishInfo.setStartMonkeyGift({ curNum: 10, nextNum: 20 });
  guess(false, 10);
  // No payment arrives here, so the game has to close by its own time limit.
  stepFor(5.1);
  expect([game(), room.skills.isPaused]).toEqual([undefined, false]);
});

test('two quick taps count as one guess, whether the server answers fast or slowly', () => {
  const { sentMessages, game } = openMonkeys();
  const tap = () => {
    const { x, y } = game()!.choices[0]!.node.toWorld();
    touches.start(1, x, y);
    touches.end(1, x, y);
    stepFor(0.1);
  };
  stepFor(1);
  // Too early: the request to start is still unanswered, so this tap sends no guess.
  tap();
  FishInfo.setStartMonkeyGift({ curNum: 10, nextNum: 20 });
  tap();
  tap();
  expect(sentMessages('DoDoublePlane')).toHaveLength(1);
  FishInfo.setDoMonkeyGift({ win: true, curNum: 20, nextNum: 40 });
  // Touches are paused for a moment after an answer, so this tap is lost; after another 0.3
  // seconds they work again.
  tap();
  expect(sentMessages('DoDoublePlane')).toEqual([]);
  stepFor(0.3);
  tap();
  expect(sentMessages('DoDoublePlane')).toHaveLength(1);
});

test("the mark over another player's plane disappears by itself: the server may tell only him that his game is over", () => {
  const { room } = openMonkeys(3);
  const isMarked = () => room.players[3]!.cannon.getChild('gaming')!.active;
  // Nothing arrives from the server here; the mark must last at least 90 seconds and be gone after
  // 101.
  stepFor(90);
  expect(isMarked()).toBe(true);
  stepFor(11);
  expect(isMarked()).toBe(false);
});
