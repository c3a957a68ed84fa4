/*
 * Plays the seven-day week as a signed-in visitor against a server reached through a simulated
 * network. Tests tap texts on the screen, raise the player's statistics directly to finish tasks,
 * and move the clock by whole days. They cover the full week, slow or lost answers, double taps,
 * and the rule for the red dot.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { COINS, type Player } from '#server/core/players';
import { count } from '#server/core/statistics';
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { loadScene, showRewardLayer, showTips } from '~/common/ui/screens';
import { online } from '~/config/state';
import { clock } from '~/engine/clock';
import { find } from '../../../test/help/find';
import type { Network } from '../../../test/help/network';
import { connect, play, playUntil, prepare, read, signIn, tap, tapTwice } from '../../../test/help/visitor';
import { enterRoom } from '../../../test/help/visitTable';
import { isWeekWaiting } from './week';

let network: Network;
let player: Player;
/**
 * Not reset between tests, so the clock doesn't jump back: after the first test the later ones run
 * six days ahead.
 */
let days = 0;
beforeAll(() => {
  prepare();
  // The old function is taken out first, because its replacement calls it and adds 86,400,000
  // milliseconds per day.
  const { date } = clock;
  clock.date = () => date() + days * 86_400_000;
});
beforeEach(() => {
  network = connect(7);
  const signedIn = signIn();
  player = signedIn.player;
  // The calls would otherwise pile up over the tests, and shown() reads all of them.
  vi.mocked(showRewardLayer).mockClear();
  loadScene('hallLayer');
  // Vitest runs a function returned from beforeEach after the test, so each player is signed out
  // again.
  return signedIn.signOut;
});

const tip = () => vi.mocked(showTips).mock.lastCall?.[0];
const shown = () =>
  vi
    .mocked(showRewardLayer)
    .mock.calls.map(([list]) => list.map(({ goodsID, goodsCount }) => `${goodsID}:${goodsCount}`));

test('seven days fill seven envelopes, the exchange pays their ticket, and the week is over when all finished tasks are claimed', async () => {
  online.exchange = true;
  await tap('novice');
  await read('0.00/100元');
  await tap('兑换');
  expect(tip()).toBe('需拥有100元红包券才能兑换哦');

  // Running sums of the seven envelopes: 35.5, then 20, 12, 10, 8.5, 8 and 6 more, which make
  // exactly 100.
  const totals = ['35.50', '55.50', '67.50', '77.50', '86.00', '94.00', '100.00'];
  for (const [index, total] of totals.entries()) {
    const day = index + 1;
    if (index) {
      // The tab must still be locked before the clock moves on, which shows that the date opens
      // it.
      await tap(`第 ${day} 天`);
      expect(tip()).toBe('未解锁!');
      days++;
      // The open panel follows the new day.
      await play(2);
      await tap(`第 ${day} 天`);
    }
    if (day === totals.length) {
      // Below the week, the exchange stays open.
      await tap('close', '兑换', '新手专享');
      expect(tip()).toBe('100元兑换券不足，快完成任务领取吧~');
    }
    await tap(`第${day}天迎新红包`);
    expect(tip()).toBe('积分不足!');
    count(player, 'kills', 20);
    SignInfo.sendSignRequest();
    await tap('收下奖励');
    // Tasks done meanwhile appear with the next answer.
    for (let task = 0; task < 3; task++) await tap('领取', '收下奖励');
    // The exact total read next shows that the double tap opened the envelope only once.
    await tapTwice(`第${day}天迎新红包`);
    await read(`${total}/100元`);
  }
  // The full 100 yuan bring up the ticket, which is shown as one piece under the id of the points.
  expect(shown().at(-1)).toEqual(['9999:1']);
  await tap('收下奖励');

  // Tasks that are finished by now can still be claimed.
  count(player, 'shots', 1400);
  await tap('close', '新手专享', '立即兑换');
  await read('消耗礼券：0 获取 100元');
  await tap('收下奖励', 'close', 'novice');
  for (const index of totals.keys()) await tap(`第 ${index + 1} 天`, '领取', '收下奖励');
  await playUntil('end', () => !find('新手任务') && !find('novice'));

  count(player, 'envelopes', 7);
  loadScene('hallLayer');
  await read('兑换');
  await play(1);
  expect(find('novice')).toBeNull();
});

test('the week shows what is known if the hall is slow', async () => {
  await read('novice');
  // Swallows a single request, the one sent when the panel opens. The week already known must then
  // appear instead of the panel closing.
  vi.spyOn(TaskSystemInfo, 'sendNovice7dayIntoDayTask').mockImplementationOnce(() => {});
  await tap('novice');
  await play(6);
  await read('0.00/100元');
});

test('a sign-in that finishes a task turns the red dot on', async () => {
  // The task that is ready from the start has to be claimed first, or the dot would be on before
  // the sign-in.
  await tap('novice', '领取', '收下奖励', 'close');
  const isWaiting = () => isWeekWaiting(TaskSystemInfo.Novice7dayInfo!);
  expect(isWaiting()).toBe(false);
  SignInfo.sendSignRequest();
  await tap('收下奖励');
  await playUntil('red dot', isWaiting);
});

test('a reward is claimed once, despite double taps and lost connections', async () => {
  await tap('novice');
  const coins = player.count(COINS);
  const { delay } = network;
  // Slow enough that the double tap and the third tap all come before the answer.
  network.delay = () => 2;
  await tapTwice('领取');
  await play(1);
  await tap('领取');
  await playUntil('reward', () => shown().length);
  network.delay = delay;
  // One reward layer and exactly 5000 more coins: the extra taps neither showed nor paid anything
  // twice.
  expect([shown(), player.count(COINS) - coins]).toEqual([[['9999:20', '1001:5000', '1201:1']], 5000]);
  await tap('收下奖励');

  count(player, 'kills', 20);
  SignInfo.sendSignRequest();
  await tap('收下奖励', 'close', 'novice', '领取', '收下奖励');
  await read('领取');
  // The claim arrives, but its answer is lost.
  const before = player.count(COINS);
  network.delay = () => 0.5;
  await tap('领取');
  // Waits for the coins on the server's side, so the cut falls after the claim is booked and
  // before its answer is back.
  await playUntil('claim', () => player.count(COINS) > before);
  for (const link of network.links) link.cut();
  network.delay = delay;
  await playUntil('truth', () => find('当日积分：60/60'));
  // The three layers belong to the first claim, the sign-in and the second claim. The claim with
  // the lost answer shows none, but its points count and its button is gone.
  expect([shown().length, find('领取')]).toEqual([3, null]);

  // The same when opening the envelope.
  vi.mocked(showTips).mockClear();
  await play(0.5);
  network.delay = () => 0.5;
  await tapTwice('第1天迎新红包');
  await play(0.7);
  for (const link of network.links) link.cut();
  network.delay = delay;
  await read('35.50/100元');
});

test('the last envelope is seen to open, although the server ends the week with it', async () => {
  await tap('novice');
  count(player, 'kills', 20);
  count(player, 'shots', 200);
  SignInfo.sendSignRequest();
  await tap('收下奖励');
  for (let task = 0; task < 3; task++) await tap('领取', '收下奖励');
  // From here on each request is answered after 0.3 with a finished week, which closes the panel
  // as soon as initData accepts it.
  const ask = vi.spyOn(TaskSystemInfo, 'sendNovice7dayIntoDayTask').mockImplementation(() => {
    const over = { ...TaskSystemInfo.Novice7dayInfo!, isFinish: true };
    clock.after(0.3, () => TaskSystemInfo.setNovice7dayInfo(over));
  });
  // The claim during the opening brings in the finished week early. initData must ignore it until
  // the envelope is open, or the new total would never be seen.
  await tap('第1天迎新红包', '领取');
  await read('35.50/100元');
  await playUntil('end', () => !find('35.50/100元'));
  ask.mockRestore();
});

test('at a table a claim also shows its reward once', async () => {
  await read('商城');
  await enterRoom();
  await tap('hall/icon/novice-7day', '领取', '收下奖励');
  // Leaves time for a second layer to turn up, if there were one.
  await play(0.5);
  expect(shown()).toEqual([['9999:20', '1001:5000', '1201:1']]);
});

test('the red dot is on while something of the days so far can be claimed', () => {
  const isLit = (day: number, isGet: boolean, currentScore = 0) => {
    const task = { id: 1, score: 30, title: '', currentNum: 1, targetNum: 1, itemList: '', isGet };
    const one = { day, currentScore, targetScore: 60, isOpen: false, openPacket: 0, list: [task] };
    return isWeekWaiting({ leftTime: 1, dayIndex: 3, redPacket: 0, isFinish: false, list: [one] });
  };
  // Today is day 3. Day 4 doesn't count yet; day 2 counts with an unclaimed task, not once it is
  // taken, and again when 60 of 60 points make its envelope ready.
  expect([isLit(4, false), isLit(2, false), isLit(2, true), isLit(2, true, 60)]).toEqual([false, true, false, true]);
});
