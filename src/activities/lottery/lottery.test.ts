/*
 * Plays the lottery popup against a test server, with one player who is signed in once and shared
 * by the whole file. `open` gives him a VIP level, vouchers and luck, loads the scene and waits
 * for the wheel's data. The tests then press the layer's buttons, let time pass, and compare the
 * layer's texts with the server's goods and the recorded calls of `showTips` and
 * `showRewardLayer`.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { type Player, VOUCHERS } from '#server/core/players';
import { counted } from '#server/core/statistics';
import { luck } from '#server/hall/lottery';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallConnection } from '~/common/net/connections';
import { canvas, loadScene, openPrefab, showRewardLayer, showTips } from '~/common/ui/screens';
import { director } from '~/engine/director';
import type { Network } from '../../../test/help/network';
import { connect, play, playUntil, prepare, signIn } from '../../../test/help/visitor';
import { LuckyLotteryLayer } from './LuckyLotteryLayer';
import { getIconPath } from './wheels';

let network: Network;
let player: Player;

beforeAll(() => {
  prepare();
  network = connect(7);
  ({ player } = signIn());
});
// The records would otherwise carry over, and the tests check whole lists of calls as well as the
// last one.
beforeEach(() => {
  vi.mocked(showRewardLayer).mockClear();
  vi.mocked(showTips).mockClear();
});

async function open(vip: number, vouchers: number, lucky = 0) {
  AccountInfo.menberOrder = vip;
  player.goods.set(VOUCHERS, vouchers);
  // Both wheels get the same luck, so it doesn't matter which one the VIP level opens.
  luck(player).wheels = [lucky, lucky];
  loadScene('LuckyLottery');
  director.step(0);
  const lottery = canvas()!.getComponent(LuckyLotteryLayer)!;
  await playUntil('wheel', () => lottery.drawOnceLabel.text);
  return lottery;
}
const isIdle = (lottery: LuckyLotteryLayer) => lottery.drawOnceBtn.interactable;
const balance = (lottery: LuckyLotteryLayer) => Number(lottery.curRedBagLabel.text);

// The limits are inclusive: 550000 is still gold2, one more is gold4. Wheel 2 divides by ten
// first, so 5500000 counts as 550000.
test.each([
  [1, '1001:550000', 'hall/shop/gold2'],
  [1, '1001:550001', 'hall/shop/gold4'],
  [1, '1001:700000', 'hall/shop/gold6'],
  [2, '1001:5500000', 'hall/shop/gold2'],
  [2, '1001:7000000', 'hall/shop/gold6'],
  [1, '6666:3', 'hall/skins/skin_4/skin'],
  [2, '1202:5', 'hall/goods/1202'],
] as const)('wheel %i shows %s as %s', (type, reward, icon) => {
  const [goodsID, goodsCount] = reward.split(':').map(Number);
  expect(getIconPath(type, { goodsID: goodsID!, goodsCount: goodsCount! })).toBe(icon);
});

test('the VIP level decides which wheel opens, and who may draw', async () => {
  // Each pair tells whether the super wheel is open and whether the button is still free right
  // after the press. VIP 1 is refused at once and stays idle; VIP 5 gets the other wheel.
  const looks = [];
  for (const vip of [1, 2, 4, 5]) {
    const lottery = await open(vip, 1000);
    lottery.onClickOnce();
    looks.push([lottery.superBtn.isCurrent, isIdle(lottery)]);
    await play(0.3);
  }
  // A thousand vouchers pay for exactly one draw on the supreme wheel.
  expect(looks).toEqual([
    [true, true],
    [true, false],
    [true, false],
    [false, false],
  ]);
  expect(vi.mocked(showTips).mock.calls).toEqual([['VIP2以上才能参与哦']]);
});

test('ten draws with full luck show the box first, then all ten rewards, and the vouchers match the server', async () => {
  const lottery = await open(4, 1000, 300);
  lottery.onClickTen();
  await playUntil('box', () => lottery.reveal.node.active);
  expect(showRewardLayer).not.toHaveBeenCalled();
  // While the box is on show, the balance must already be the one the server holds.
  expect(balance(lottery)).toBe(player.count(VOUCHERS));
  await playUntil('rewards', () => vi.mocked(showRewardLayer).mock.calls.length);
  expect(vi.mocked(showRewardLayer).mock.calls[0]![0]).toHaveLength(10);
  expect(isIdle(lottery)).toBe(false);
  await playUntil('rest', () => isIdle(lottery));
  await play(0.6);
  expect([lottery.luckyLabel.text, lottery.luckyProgressBar.label.text]).toEqual(['90', '90/300']);
  // The player is shared, so draws of earlier tests count towards today as well. Hence no exact
  // number.
  expect(counted(player, 'draws').today).toBeGreaterThanOrEqual(10);
});

test('automatic draws go on batch after batch, then show their total until the button is pressed', async () => {
  const lottery = await open(2, 9000);
  const run = vi.spyOn(lottery.ring, 'runRewardRound');
  lottery.onClickOnce();
  await play(0.5);
  lottery.auto.onClickHelper();
  lottery.auto.onClickMax();
  // The maximum is made of whole batches of ten: a balance of 8900 would give floor(8.9) = 8
  // batches, or 80 draws.
  expect(lottery.auto.helperTimesLabel.text).toBe(`${10 * Math.floor(lottery.auto.redbagCount / 1000)}`);
  lottery.auto.onClickMin();
  lottery.auto.onClickHelperAdd();
  // The draw on its way counts as the first.
  lottery.auto.onClickConfirmHelper();
  expect(lottery.auto.helperLabel.text).toContain('>1<');
  await waitLong(() => run.mock.calls.length === 2);
  expect(isIdle(lottery)).toBe(false);
  await waitLong(() => isIdle(lottery));
  // Two runs of the ring make 11 draws: the single one that was under way, and one batch of ten.
  expect([run.mock.calls.length, lottery.auto.helperLabel.text]).toEqual([
    2,
    expect.stringContaining('共抽<color=#ffd23e>11<'),
  ]);
  lottery.auto.onClickHelper();
  expect([lottery.auto.helperIdleNode.active, lottery.auto.helperNode.active]).toEqual([true, false]);
});

/** Waits longer than `playUntil`, for a whole batch. */
async function waitLong(isDone: () => boolean) {
  // Steps by half a second for at most 60 s. The check after the loop makes a timeout fail the
  // test.
  for (let seconds = 0; seconds < 60 && !isDone(); seconds += 0.5) await play(0.5);
  expect(isDone()).toBe(true);
}

test('a refusal or a missing answer ends the draw, and nothing is shown after closing', async () => {
  let lottery = await open(2, 1000);
  // Emptied on the server only after the popup has filled, so the draw is sent and it is the
  // server that refuses.
  player.goods.set(VOUCHERS, 0);
  lottery.onClickOnce();
  await playUntil('refusal', () => isIdle(lottery));
  expect(showTips).toHaveBeenLastCalledWith('红包券不足');
  await play(0.2);
  expect(balance(lottery)).toBe(0);

  lottery = await open(2, 1000);
  // Swallows just the next message. The draw further down reaches the server again.
  vi.spyOn(HallConnection, 'send').mockImplementationOnce(() => {});
  lottery.onClickOnce();
  // Must outlast the popup's own wait for an answer, or the button would still be blocked.
  await play(13.2);
  expect(isIdle(lottery)).toBe(true);
  expect(showTips).toHaveBeenLastCalledWith('未收到抽奖结果，如已扣券，奖品会自动到账！');

  lottery.onClickOnce();
  await play(1);
  lottery.onClickClose();
  await play(8);
  // The records were last cleared before this test, so the empty list covers the refused and the
  // lost draw too.
  expect([lottery.isValid, vi.mocked(showRewardLayer).mock.calls]).toEqual([false, []]);
});

test('a lottery that was opened as the line broke fills after the next login', async () => {
  loadScene('hallLayer');
  await play(2);
  network.opening = () => 0.5;
  // With the links cut before the popup opens, its label can fill only once the connection is
  // back.
  for (const link of network.links) link.cut();
  const lottery = openPrefab('LuckyLottery')!;
  await playUntil('wheel', () => lottery.drawOnceLabel.text);
});
