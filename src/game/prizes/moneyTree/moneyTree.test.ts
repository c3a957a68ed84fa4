/*
 * Plays money trees from the win to the payment, for the own chair and for another one. The
 * setters of FishInfo act as the messages of the server, tap() acts as the player, and stepFor
 * moves the time on. What the client sends is read with sentMessages, which hands out each message
 * once: a later call for the same type returns just the newer ones, so some calls serve only to
 * drop old reports.
 */
import { expect, test, vi } from 'vitest';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { FishType } from '~/common/define/targets';
import { GameConnection } from '~/common/net/connections';
import { addPrefabs } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { Label } from '~/engine/widgets/label';
import { OWN_CHAIR, openTable } from '../../../../test/help/openTable';
import { stepFor } from '../../../../test/help/stepFor';
import prompt from '../../effects/RewardPrompt.prefab';
import own from './MoneyTree.prefab';
import other from './MoneyTreeOther.prefab';

const OTHER_CHAIR = 3;
/**
 * Longer than the 0.8 seconds of the clip 'in', after which the tree asks the server for its
 * status.
 */
const GROWING = 0.9;

function openTree(chairID = OWN_CHAIR) {
  addPrefabs({
    'MoneyTree.prefab.ts': { default: own },
    'MoneyTreeOther.prefab.ts': { default: other },
    'RewardPrompt.prefab.ts': { default: prompt },
  });
  const table = openTable();
  table.win(FishType.FISH_MONEYTREE, chairID);
  // Looked up on each call, since a layer can end and another can open during one test.
  const tree = () => director.scene!.getChild('MoneyTree')?.getComponent(own.Screen);
  return {
    ...table,
    tree,
    begin: (goldList: number[], { lastTime = 10, clickSys = 0, clickMax = 8 } = {}) =>
      FishInfo.setMoneyTreeInfo({ chairID, status: 1, lastTime, clickSys, clickMax, fingerMax: 2, goldList }),
    finish: (score: number, chair = chairID) => FishInfo.setMoneyTreeResult({ chairID: chair, score }),
    tap(times: number) {
      for (let left = times; left > 0; left--) {
        table.press(540, 960);
        table.release();
      }
    },
    board: () => tree()!.dashboard.part('gold')!.getComponent(Label)!.text,
  };
}

test('each tap brings the next coins, up to a limit per second; the taps are reported, and the server pays', () => {
  const { room, my, sentMessages, tree, begin, tap, board, finish } = openTree();
  // No harvest has begun, so this tap is dropped: the combo below is 3, not 4.
  tap(1);
  // The server says that no tree runs yet.
  const none = { lastTime: 0, clickSys: 0, clickMax: 0, fingerMax: 0, goldList: [] };
  FishInfo.setMoneyTreeInfo({ chairID: OWN_CHAIR, status: 0, ...none });
  stepFor(GROWING);
  expect([sentMessages('CashCowStatus').length, room.skills.isPaused]).toEqual([1, true]);
  begin([10, 20, 30, 40], { lastTime: 3, clickMax: 2 });
  // With a limit of 2, the first two taps bring 10 + 20 = 30; the third raises only the combo.
  tap(3);
  expect([board(), tree()!.comboLabel.text]).toEqual(['30', '3']);
  stepFor(1.05);
  // The server repeats its state.
  begin([10, 20, 30, 40], { lastTime: 3, clickMax: 2 });
  // The repeated start keeps the harvest. Two of these taps go on with 30 and 40, which makes 100,
  // and all five raise the combo from 3 to 8.
  tap(5);
  stepFor(0.2);
  expect(board()).toBe('100');
  // raiseNext keeps two older lines below the newest in age, so +10 was destroyed when +100 came.
  expect(tree()!.lineArea.children.map((line) => line.getComponent(Label)!.text)).toEqual(['+30', '+60', '+100']);
  expect(tree()!.timeLabel.text).toBe('2 秒后自动结算');
  stepFor(1.9);
  tap(1);
  const report = { chairID: OWN_CHAIR, clickNum: 4, combo: 8, gold: 100 };
  expect(sentMessages('CashCowClick')).toEqual([{ ...report, clickNum: 2, combo: 3, gold: 30 }, report, report]);

  const coins = my.score;
  // A result for another chair must not pay this tree: the score grows by 100, not by 170.
  finish(70, OTHER_CHAIR);
  finish(100);
  expect(my.score - coins).toBe(100);
  // The end takes about 3.1 seconds: 0.5 for the shaking board, 1 for counting and 1.6 for the
  // last 'idle' clip.
  stepFor(4);
  expect([tree(), room.skills.isPaused]).toEqual([undefined, false]);
  expect(room.superLayer.children.map(({ name }) => name)).toEqual(['RewardPrompt']);
});

test('if the server names neither a limit nor a time, all taps bring coins', () => {
  const { begin, tap, board, tree } = openTree();
  stepFor(GROWING);
  // Zero stands for a missing number and becomes infinity, so there is no limit, no countdown and
  // no time text.
  begin([10, 20, 30], { clickMax: 0, lastTime: 0 });
  stepFor(5);
  tap(3);
  expect([board(), tree()!.timeLabel.text]).toEqual(['60', '']);
});

test('the tree also drops coins by itself; a closed tree is still paid, and the next one waits for that', () => {
  const { room, my, sentMessages, tree, begin, finish, win } = openTree();
  stepFor(GROWING);
  begin([5, 5, 5, 5, 5], { clickSys: 2 });
  // Two coins per second fall at 0.5, 1 and 1.5 seconds: 3 times 5 is 15.
  stepFor(1.6);
  // Drops the report of the first full second, so that the next check sees just the one sent on
  // closing.
  sentMessages('CashCowClick');
  tree()!.onClickClose();
  expect(sentMessages('CashCowClick')).toEqual([{ chairID: OWN_CHAIR, clickNum: 3, combo: 3, gold: 15 }]);
  const coins = my.score;
  win(FishType.FISH_MONEYTREE);
  stepFor(3);
  expect([sentMessages('CashCowClick'), sentMessages('CashCowStatus').length, room.skills.isPaused]).toEqual([
    [],
    1,
    false,
  ]);
  // The result ends the hidden tree. Only then can the waiting one grow and send its own request.
  finish(15);
  stepFor(GROWING);
  expect([my.score - coins, sentMessages('CashCowStatus').length, room.skills.isPaused]).toEqual([15, 1, true]);
  expect(tree()!.node.active).toBe(true);
});

test("another player's tree shows only his coins so far, until it is paid", () => {
  const { room, sentMessages, tree, begin, finish } = openTree(OTHER_CHAIR);
  const totals = () => room.seats.totals.getComponentsInChildren(Label).map(({ text }) => text);
  stepFor(GROWING);
  begin([10]);
  // The notice for chair 4 must not reach the tree of chair 3, so 900 never shows.
  for (const [chairID, gold] of [
    [OTHER_CHAIR, 500],
    [4, 900],
  ] as const)
    FishInfo.setMoneyTreeNoticeInfo({ chairID, clickNum: 1, combo: 1, gold });
  stepFor(1);
  expect([tree(), sentMessages('CashCowStatus'), room.skills.isPaused, totals()]).toEqual([
    undefined,
    [],
    false,
    ['500'],
  ]);
  finish(500);
  stepFor(0.1);
  expect([totals(), room.players[OTHER_CHAIR]!.score]).toEqual([[], 500]);
});

test('a tree whose start is sent twice, as after a lost connection, ends normally', () => {
  const { tree, begin, finish } = openTree();
  stepFor(GROWING);
  // The second start cancels the timers of the first. Otherwise endHarvest could no longer stop
  // them, because the list holds just the latest ones.
  for (let times = 0; times < 2; times++) begin([5, 5], { lastTime: 3 });
  stepFor(4);
  finish(10);
  stepFor(6);
  expect(tree()).toBeUndefined();
});

test('a tree that is closed while it counts up ends at once, so that the next one can start', () => {
  const { room, sentMessages, tree, begin, finish, win } = openTree();
  stepFor(GROWING);
  begin([5]);
  finish(5);
  // The win is being shown, but the tree would not end by itself before about 3.1 seconds. As it
  // is paid, closing ends it instead of hiding it.
  stepFor(1.5);
  tree()!.onClickClose();
  stepFor(0.1);
  expect([Boolean(tree()), room.skills.isPaused, sentMessages('CashCowStatus').length]).toEqual([false, false, 1]);
  win(FishType.FISH_MONEYTREE);
  stepFor(GROWING);
  expect(sentMessages('CashCowStatus')).toHaveLength(1);
});

test('a tree whose start was lost shows its win and ends', () => {
  const { room, tree, finish, board } = openTree();
  stepFor(GROWING);
  finish(700);
  // Counting is over after 1.5 seconds and the tree ends after about 3.1, so the board can still
  // be read here.
  stepFor(2.5);
  expect(board()).toBe('700');
  stepFor(3);
  expect([tree(), room.skills.isPaused]).toEqual([undefined, false]);
});

test('taps count only while the server can receive them, and not after it has stopped the tree', () => {
  const { sentMessages, tree, begin, tap, board } = openTree();
  stepFor(GROWING);
  begin([10, 20, 30, 40], { clickSys: 2 });
  tap(1);
  vi.mocked(GameConnection.isConnected).mockReturnValue(false);
  tap(1);
  // The tree would shed at 0.5 and 1 second, but without a connection neither this nor the tap
  // changes coins or combo.
  stepFor(1.1);
  expect([board(), tree()!.comboLabel.text]).toEqual(['10', '1']);
  vi.mocked(GameConnection.isConnected).mockReturnValue(true);
  // A player who is back receives the start again.
  begin([10, 20, 30, 40]);
  tap(1);
  expect(board()).toBe('30');
  // Status 0 stops the timers, so the later tap brings nothing and no more reports go out.
  FishInfo.setMoneyTreeInfo({ ...FishInfo.MoneyTreeInfo!, status: 0 });
  sentMessages('CashCowClick');
  tap(1);
  stepFor(2);
  expect([board(), sentMessages('CashCowClick')]).toEqual(['30', []]);
});

test('a tree that the server starts while it still grows is not requested, and can be tapped to its end', () => {
  const { sentMessages, tree, begin, tap, board } = openTree();
  // The start arrives before the clip 'in' has ended, so the tree must not ask for it. The 30
  // seconds outlast the wait of 20.
  begin([10, 20], { lastTime: 30 });
  stepFor(20);
  tap(1);
  expect([sentMessages('CashCowStatus'), tree() && board()]).toEqual([[], '10']);
});

test("the own tree waits as long as the server plays another player's first", () => {
  const { win, sentMessages, tree, finish } = openTree(OTHER_CHAIR);
  FishInfo.setMoneyTreeNoticeInfo({ chairID: OTHER_CHAIR, clickNum: 1, combo: 1, gold: 10 });
  win(FishType.FISH_MONEYTREE);
  // The own tree gets no start in this time and must still be there afterwards.
  stepFor(20);
  finish(10);
  stepFor(1.1);
  expect([tree()?.isValid, sentMessages('CashCowStatus').length]).toEqual([true, 2]);
});
