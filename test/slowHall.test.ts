/*
 * Presses a buying or drawing button again while the first request is still unanswered, and checks
 * that the player gets his goods once. The first test runs one scenario for four screens: the data
 * arrives on a fast line, then the line slows down, and the messages with the code of the first
 * press are counted. The second cuts the connection after the server has taken the payment, and
 * counts the gems there.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { GEMS, give, VOUCHERS } from '#server/core/players';
import { purchase } from '#server/hall/payments';
import { bountyDataManager } from '~/activities/bounty/bountyDataManager';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { HallConnection } from '~/common/net/connections';
import type { Screens } from '~/common/ui/screenNames';
import { loadScene, openPrefab, type ScreenName, showRewardLayer, showTips } from '~/common/ui/screens';
import { connect, play, playUntil, prepare, signIn } from './help/visitor';

beforeAll(prepare);

const STONE_PACK = 10204;

interface Purchase<N extends ScreenName> {
  name: N;
  isReady(): unknown;
  press(screen: Screens[N]): void;
  /** Whether the player has got what he pressed the button for. */
  isDone(): boolean;
}
/**
 * Lets each entry be checked against the type of its own screen, then gives all of them one common
 * type, as a list for test.each needs.
 */
const pressOn = <N extends ScreenName>(purchase: Purchase<N>) => purchase as unknown as Purchase<'section'>;
const isPaying = () => vi.mocked(openPrefab).mock.calls.some(([name]) => name === 'ChooseChargeLayer');

test.each([
  pressOn({
    name: 'diamondToPropLayer',
    isReady: () => PayInfo.daoju.length,
    press(screen) {
      screen.setData(PayInfo.daoju[0]!);
      screen.onClickBuy();
    },
    isDone: () => vi.mocked(showTips).mock.lastCall?.[0] === '道具购买成功',
  }),
  pressOn({
    name: 'bountyLayer',
    isReady: () => bountyDataManager.bountyInfomation,
    press: (screen) => screen.onbtnBuyClick(),
    isDone: isPaying,
  }),
  pressOn({
    name: 'ZhuanzhuanleLayer',
    isReady: () => TaskSystemInfo.ZhuanzhuanLeInfo,
    press: (screen) => screen.onClickSlot(0),
    isDone: () => TaskSystemInfo.ZhuanzhuanLeInfo!.list[0]!.reciveMul > 0,
  }),
  pressOn({
    name: 'LuckyLottery',
    isReady: () => TaskSystemInfo.LuckyLotteryInfo,
    press: (screen) => screen.drawOnceBtn.click(),
    isDone: () => vi.mocked(showRewardLayer).mock.calls.length === 1,
  }),
])('$name waits for a hall that takes 7 seconds, and asks it once', async ({ name, isReady, press, isDone }) => {
  const network = connect(6);
  const { player, signOut } = signIn();
  for (const goods of [GEMS, VOUCHERS]) give(player, goods, 1000);
  purchase(player, 104);
  loadScene('hallLayer');
  await play(8);
  const screen = openPrefab(name)!;
  await playUntil('data', isReady);
  await play(0.5);
  // Only now, with the data loaded, does the line become slow: 3.5 seconds each way make 7. The
  // second press after 6 seconds thus comes before the first answer. A second request would be
  // answered after 13, within the 14 seconds played.
  network.delay = () => 3.5;
  // Opening the screen was itself a call of openPrefab. Without this, isDone could count calls
  // from before the press.
  for (const mock of [openPrefab, showRewardLayer]) vi.mocked(mock).mockClear();
  const send = vi.spyOn(HallConnection, 'send');
  press(screen);
  const [request] = send.mock.lastCall!;
  await play(6);
  if (screen.isValid) press(screen);
  await play(8);
  expect(send.mock.calls.filter(([code]) => code === request)).toHaveLength(1);
  expect(isDone()).toBe(true);
  signOut();
});

test('missing stones are bought once, even if the answer is lost with the connection', async () => {
  const network = connect(7);
  const { player, signOut } = signIn();
  give(player, GEMS, 100);
  loadScene('hallLayer');
  await play(8);
  const tip = openPrefab('qianghuashiTip', undefined, {
    before: (popup) => popup.init(5, 10, { itemId: STONE_PACK, num: 5 }),
  })!;
  await play(0.5);
  const gems = player.count(GEMS);
  tip.btnBuy.click();
  // Watches the gems on the server, so that the cut comes after the payment but while the answer
  // is still under way.
  await playUntil('payment', () => player.count(GEMS) < gems);
  for (const link of network.links) link.cut();
  await play(8);
  if (tip.isValid) tip.btnBuy.click();
  await play(1);
  // A second payment would make this 100, which the player could afford from the gems given above.
  expect(gems - player.count(GEMS)).toBe(50);
  signOut();
});
