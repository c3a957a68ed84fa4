/*
 * Plays the reel screen against the server code in one process: `purchase` changes the player's
 * payments there, and the screen learns of them through `TaskSystemInfo`. The helpers tap like a
 * player and read the result from the widgets, so that what is shown can be compared with the
 * growth of `player.coins`. All tests share one player and one clock, so each starts from what the
 * one before it has left.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import type { Player } from '#server/core/players';
import { purchase } from '#server/hall/payments';
import { isReelWaiting, TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { canvas, loadScene, showRewardLayer, showTips } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { connect, play, playUntil, prepare, signIn } from '../../../test/help/visitor';
import { MULTIPLES } from './machine';
import { ZhuanzhuanleLayer } from './ZhuanzhuanleLayer';

let player: Player;
beforeAll(() => {
  prepare();
  connect(3);
  ({ player } = signIn());
});

/**
 * The old info is cleared first. Otherwise the wait would be over at once, with the answer that an
 * earlier screen received.
 */
async function open() {
  TaskSystemInfo.ZhuanzhuanLeInfo = null;
  loadScene('ZhuanzhuanleLayer');
  director.step(0);
  await playUntil('reels', () => TaskSystemInfo.ZhuanzhuanLeInfo);
  return canvas()!.getComponent(ZhuanzhuanleLayer)!;
}
const info = () => TaskSystemInfo.ZhuanzhuanLeInfo!;
/** The state of each reel: locked, next, later, or the index of its symbol. */
const looks = ({ slotList }: ZhuanzhuanleLayer) =>
  slotList.map(({ cover, button, panel }) => {
    // The cover is asked first, then the button, so an index appears only when both are gone.
    // Symbol 0 is a valid result; just -1, no checked symbol, means 'later'.
    const stands = panel.node.children.findIndex((symbol) => symbol.getChild('checked')!.active);
    return cover.active ? 'locked' : button.node.active ? 'next' : stands < 0 ? 'later' : stands;
  });
const tip = () => vi.mocked(showTips).mock.lastCall?.[0];

/** Turns the next reel, and waits until its result is shown. */
async function turn(reels: ZhuanzhuanleLayer) {
  const index = looks(reels).indexOf('next');
  reels.onClickSlot(index);
  // The second tap does nothing.
  reels.onClickSlot(index);
  // A checked symbol alone isn't enough: the pop animation must have ended, too.
  await playUntil('stop', () => typeof looks(reels)[index] === 'number' && !reels.slotList[index]!.popAnim.node.active);
  await play(1.2);
}
/** Opens a box. Returns the coins that are shown, and those that were received. */
async function openBox(reels: ZhuanzhuanleLayer, index: number) {
  const { coins } = player;
  // Forgets the rewards of earlier boxes, which would end the wait below at once.
  vi.mocked(showRewardLayer).mockClear();
  reels.onClickBox(index);
  await playUntil('reward', () => vi.mocked(showRewardLayer).mock.calls.length);
  await play(0.2);
  // Gives one entry for each call, so an expected `[silver]` also proves that the reward popup was
  // asked for just once.
  const shown = vi.mocked(showRewardLayer).mock.calls.map(([[goods]]) => goods?.goodsCount);
  return { shown, got: player.coins - coins };
}

test('five reels, two boxes and the multiple: the formula on the screen gives exactly the coins that the player receives', async () => {
  let reels = await open();
  expect(looks(reels)).toEqual(Array(5).fill('locked'));
  expect(reels.slotList[2]!.chargeTip.text).toBe('再充值98元解锁');
  reels.onClickBox(0);
  expect(tip()).toBe('开启该宝箱需转动3次图案');

  // New payments appear on the open screen.
  for (const id of [101, 102, 103]) purchase(player, id);
  await playUntil('recharge', () => looks(reels)[0] === 'next');
  expect(looks(reels)).toEqual(['next', 'later', 'later', 'locked', 'locked']);
  purchase(player, 105);
  for (let reel = 0; reel < 3; reel++) await turn(reels);
  // Three turns make the first box ready (1) but not the second (0). The fourth reel is already
  // 'next', yet a tap on it is refused until the first box is open.
  expect([looks(reels)[3], reels.boxes.map(({ state }) => state)]).toEqual(['next', [1, 0]]);
  reels.onClickSlot(3);
  expect(tip()).toBe('需先开启白银宝箱哦');

  // The commas must go, because `Number('1,234')` is NaN.
  const total = () => Number(reels.rewardLabel.text.replaceAll(',', ''));
  const silver = total();
  expect(await openBox(reels, 0)).toEqual({ shown: [silver], got: silver });

  // If the screen is closed while a reel turns, the reel shows the server's result afterwards.
  reels.onClickSlot(3);
  await play(0.3);
  // The scene is loaded anew, so the four symbols can come only from the server's list: a
  // `reciveMul` of 5, for example, must show as index 3.
  reels = await open();
  expect(looks(reels)).toEqual([
    ...info()
      .list.slice(0, 4)
      .map(({ reciveMul }) => MULTIPLES.indexOf(reciveMul)),
    'next',
  ]);

  await turn(reels);
  const factors = [reels.baseRewardLabel, reels.diceTotalMultiLabel, reels.diceMultiLabel, reels.finalMultiLabel2];
  // Multiplies the four shown factors: texts of 1000, 2, 3 and 5 would give 30000.
  const gold = factors.reduce((product, { text }) => product * Number(text), 1);
  expect([total(), reels.finalMultiLabel.text]).toEqual([gold, `${info().finalMul}倍`]);
  expect(await openBox(reels, 1)).toEqual({ shown: [gold], got: gold });
  // A new round starts, with the payments beyond the last reel.
  expect([looks(reels).slice(0, 3), reels.todayChargeLabel.text]).toEqual([['next', 'later', 'locked'], '34元']);

  const date = clock.date;
  // Moves the date on by one day but lets it run on. The open screen has to lock its reels and
  // drop the 34元 without being loaded again.
  clock.date = () => date() + 86_400_000;
  await play(2);
  expect([looks(reels)[0], reels.todayChargeLabel.text]).toEqual(['locked', '0元']);
});

test('the red dot goes off with the last turn, even if the popup closes at once', async () => {
  purchase(player, 101);
  const reels = await open();
  expect(isReelWaiting(info())).toBe(true);
  reels.onClickSlot(0);
  // Destroyed before any frame has passed, so the check below reads the shared info and not the
  // screen.
  reels.node.destroy();
  await play(1);
  expect(isReelWaiting(info())).toBe(false);
});

test('one hand points at the next reel, even if several answers arrive in one frame', async () => {
  purchase(player, 102);
  const reels = await open();
  await playUntil('recharge', () => looks(reels).includes('next'));
  // No frame passes between the four answers. A hand added for each of them would make the count
  // below 4 instead of 1.
  for (let answer = 0; answer < 4; answer++) TaskSystemInfo.setZhuanzhuanLeInfo(info());
  await play(0.1);
  const hands = reels.slotList.flatMap(({ button }) => button.node.children.filter(({ name }) => name === 'HandPoint'));
  expect(hands).toHaveLength(1);
});
