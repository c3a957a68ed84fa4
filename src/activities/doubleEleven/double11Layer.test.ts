/*
 * Plays the presale from deposit to claim with the server's own code and a date that the tests
 * move. `goTo` picks a day of the sale, `open` loads the popup with fresh data, and `looks` and
 * `shown` read its buttons and reels. Payments are booked directly on the server, while the
 * platform's purchase is a mock. The player, the connection and the start date are shared, so most
 * tests use a week of their own and the November test comes after them.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { COINS, type Player } from '#server/core/players';
import { DAY, startOfWeek } from '#server/core/time';
import { purchase } from '#server/hall/payments';
import { AudioManager } from '~/common/audio/AudioManager';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { NO_ANSWER } from '~/common/net/HttpHelper';
import { PATIENCE } from '~/common/ui/ask';
import { canvas, loadScene, showTips } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { speaker } from '~/engine/sound';
import { buyOffer } from '~/platform/payment/purchase';
import { connect, play, playUntil, prepare, signIn } from '../../../test/help/visitor';
import { double11Layer } from './double11Layer';
import { isDoubleElevenShown, isDoubleElevenWaiting, type PresalePack } from './presale';

vi.mock(import('~/platform/payment/purchase'), async (original) => ({ ...(await original()), buyOffer: vi.fn() }));

/**
 * The payment ids of the first pack's two parts.
 */
const [DEPOSIT, BALANCE] = [421, 431];
let player: Player;
let network: ReturnType<typeof connect>;
/** When the first week of the sale starts. */
let start: number;
beforeAll(() => {
  prepare();
  network = connect(11);
  ({ player } = signIn());
  start = startOfWeek(1);
});
// Forgets recorded calls only, so that each test counts from zero. `void` keeps the hook from
// returning a value.
beforeEach(() => void vi.clearAllMocks());

/** Moves the date to noon of a day, from 0. */
async function goTo(day: number, week = 0) {
  // The date runs on with the clock from the chosen noon. Day 4 of week 1, for example, is 11.5
  // days after the start. `start` is read at each call, so the November test can replace it.
  const from = 1000 * (start + (day + 7 * week + 0.5) * DAY - clock.now);
  clock.date = () => from + 1000 * clock.now;
  await play(2);
}
async function open(vip = 0) {
  AccountInfo.menberOrder = vip;
  // Drops the packs of an earlier test; otherwise the wait below would end at once with old data.
  PayInfo.setDouble11Gift(null);
  loadScene('double11Layer');
  director.step(0);
  await playUntil('packs', () => PayInfo.double11Gift);
  return canvas()!.getComponent(double11Layer)!;
}
/**
 * The texts of the two buttons, with an exclamation mark if the button can be pressed.
 */
const looks = ({ buyBtn, poolBtn }: double11Layer) =>
  [buyBtn, poolBtn].map(({ label, interactable }) => label.text + (interactable ? '!' : ''));
/**
 * A digit is the index of the cell that rests in the middle of its window. A reel between two
 * cells gives -1, so this also proves that the reels have stopped.
 */
const shown = ({ lottyNode }: double11Layer) =>
  lottyNode.reels.map(({ node }) => node.children.findIndex(({ y }) => Math.abs(y) < 1)).join('');

// Covers both sides of each limit: packs change from VIP 1 to 2 and from 4 to 5.
test.each([
  [1, 0],
  [2, 1],
  [4, 1],
  [5, 2],
])('VIP %i sees pack %i first', async (vip, tab) => {
  const { tabNode } = await open(vip);
  expect(tabNode.findIndex(({ isCurrent }) => isCurrent)).toBe(tab);
});

test('a pack is paid in two parts, and the second also pays the coins drawn each day', async () => {
  await goTo(0);
  const sale = await open();
  expect(looks(sale)).toEqual(['定金￥1!', '支付定金可摇奖']);
  // Pays on the server without the popup, which has to notice the payment by itself.
  purchase(player, DEPOSIT);
  await play(0.5);

  let pool = 0;
  // The first five days each allow one draw.
  for (let day = 0; day < 5; day++) {
    await goTo(day);
    expect(looks(sale)).toEqual(['支付尾款￥6!', '点击摇奖!']);
    sale.onClickLotty();
    // The second tap must not draw again: the pool below grows by a single draw.
    sale.onClickLotty();
    expect(looks(sale)).toEqual(['支付尾款￥6!', '明日再来']);
    // Gives the reels time to stop and the new pool time to arrive.
    await play(7);
    pool += PayInfo.double11Lottery;
    expect([shown(sale), sale.poolGoldText.text]).toEqual([
      String(PayInfo.double11Lottery).padStart(7, '0'),
      `奖池金币已累计：${pool}`,
    ]);
  }
  // It is still day 4, so the button can be pressed but only explains that the balance is not due
  // yet.
  sale.onClickBuy();
  expect(showTips).toHaveBeenCalledExactlyOnceWith('还未到支付尾款时间');

  await goTo(5);
  // From day 5 on there are no more draws, and the pool waits for the balance.
  expect(looks(sale)).toEqual(['支付尾款￥6!', '未支付尾款']);
  sale.onClickBuy();
  // The same button now sells the second payment, no longer the deposit.
  expect(vi.mocked(buyOffer).mock.calls[0]![0]).toMatchObject({ id: BALANCE, price: 6 });
  purchase(player, BALANCE);
  await play(0.5);
  expect(looks(sale)).toEqual(['已购买', '领取!']);
  const coins = player.count(COINS);
  sale.onClickLotty();
  sale.onClickLotty();
  await play(0.5);
  // Two taps on the claim pay the pool of all five draws just once.
  expect([player.count(COINS) - coins, ...looks(sale)]).toEqual([pool, '已购买', '已领取']);

  sale.onCLickTabBtn(1);
  // A pack without a deposit shows nines on its reels and offers nothing in this phase.
  expect([shown(sale), ...looks(sale)]).toEqual(['9999999', '预售已结束', '未参与预售']);
  sale.onCLickTabBtn(0);
  // Back on the first tab, the reels show the last draw, not the sum of the pool.
  expect(shown(sale)).toBe(String(PayInfo.double11Lottery).padStart(7, '0'));
});

test('a pool paid for in the last moment arrives by mail', async () => {
  await goTo(4, 1);
  purchase(player, DEPOSIT);
  // Draws without the popup, since only the server's side matters in this test.
  PayInfo.sendQueryDouble11Lottery(1);
  await play(0.5);
  await goTo(6, 1);
  // Paid on the last day of the week and not claimed, so the pool is still open when the next week
  // begins.
  purchase(player, BALANCE);
  await goTo(0, 2);
  PayInfo.sendQueryDouble11GiftRequset();
  await play(0.5);
  // The last mail holds exactly the coins of the single draw.
  expect(MessageInfo.userLogonMsg.at(-1)!.items).toBe(`1001:${PayInfo.double11Lottery}|`);
});

test('a draw that is refused or not answered unlocks its button, and without the hall the popup closes', async () => {
  await goTo(0, 3);
  const sale = await open();
  purchase(player, DEPOSIT);
  await play(0.5);

  // Hides the outer `start` inside this test only; `goTo` still uses the outer one.
  const start = vi.spyOn(AudioManager, 'playEffect');
  // Refuses the draw inside the request itself, so the popup must cope with an answer that comes
  // before the call returns.
  vi.spyOn(PayInfo, 'sendQueryDouble11Lottery').mockImplementationOnce(() =>
    PayInfo.setBackDouble11Lottery({ code: 1, msg: '稍后再试', gold: 0 }),
  );
  sale.onClickLotty();
  await play(0.5);
  expect(showTips).toHaveBeenLastCalledWith('稍后再试');
  // No sound has played: a refused draw doesn't turn the reels.
  expect([start.mock.calls.length, looks(sale)[1]]).toEqual([0, '点击摇奖!']);

  vi.spyOn(PayInfo, 'sendQueryDouble11Lottery').mockImplementationOnce(() => {});
  sale.onClickLotty();
  // Waits just past the time after which a question counts as unanswered.
  await play(PATIENCE + 0.5);
  expect(showTips).toHaveBeenLastCalledWith(NO_ANSWER);
  expect(looks(sale)[1]).toBe('点击摇奖!');

  // After closing, the draw goes on: its sound stops, and the pool is still requested.
  const stop = vi.spyOn(speaker.player, 'stop');
  sale.onClickLotty();
  await play(2);
  sale.onClickClose();
  // Watched from the close on, so the one request counted is the one that follows the finished
  // draw.
  const query = vi.spyOn(PayInfo, 'sendQueryDouble11GiftRequset');
  await play(5);
  expect([stop.mock.calls.length, query.mock.calls.length]).toEqual([1, 1]);

  const other = await open();
  // Cuts the open connections to show that the popup doesn't stay without the hall.
  for (const link of network.links) link.cut();
  await play(0.1);
  expect(other.isValid).toBe(false);
});

test('a pool in an unknown state gives nothing', async () => {
  await goTo(6, 4);
  const sale = await open();
  const faceIn = (recveState: number) => {
    const gift = PayInfo.double11Gift!;
    // Changes all packs, so the result doesn't depend on the open tab.
    const payOrderItem = gift.payOrderItem.map((pack) => ({ ...pack, isShow: true, recveState }));
    PayInfo.setDouble11Gift({ ...gift, payOrderItem });
    return looks(sale)[1];
  };
  // State 1 can be claimed. State 3 has no meaning here and must look like no part in the sale,
  // with a locked button.
  expect([1, 3].map(faceIn)).toEqual(['领取!', '未参与预售']);
});

test('in November there is one sale: the balance is due on the 11th and the 12th', async () => {
  // Months count from 0, so 10 is November and day 0 is the 1st.
  start = new Date(2026, 10, 1).getTime() / 1000;
  player.seesAll = false;
  await goTo(2);
  const sale = await open();
  purchase(player, DEPOSIT);
  await play(0.5);
  sale.onClickLotty();
  await play(7);
  const pool = `奖池金币已累计：${PayInfo.double11Lottery}`;
  const faces = [];
  // Days 9, 10 and 11 are the 10th, 11th and 12th. On the 10th a draw is still possible; on the
  // other two only the balance is open.
  for (const day of [9, 10, 11]) {
    await goTo(day);
    faces.push(looks(sale).join(' '));
    // The coins drawn on the 3rd must still be there on each of these days.
    expect(sale.poolGoldText.text).toBe(pool);
  }
  expect(faces).toEqual(['支付尾款￥6! 点击摇奖!', '支付尾款￥6! 未支付尾款', '支付尾款￥6! 未支付尾款']);
  // Noon of the 13th, when the sale is over.
  await goTo(12);
  expect(isDoubleElevenShown(PayInfo.double11Gift!)).toBe(false);
});

/** The sale with one pack, some days before its end. */
const saleWith = (days: number, pack: Partial<PresalePack>) => ({
  remainTime: days * DAY,
  payOrderItem: [
    {
      id: 1,
      price: 1,
      gift: 0,
      gold: 0,
      extraGold: 0,
      goldPool: 0,
      itemList: '',
      isShow: true,
      buyState: 0,
      lotteryState: false,
      recveState: 0,
      ...pack,
    },
  ],
});

test('a red dot means a draw today or a pool to claim, so it is off while only the balance is due', () => {
  const lit = [
    saleWith(3, { buyState: 1 }),
    saleWith(3, { buyState: 1, lotteryState: true }),
    saleWith(1, { buyState: 1 }),
    saleWith(1, { buyState: 2, recveState: 1 }),
  ].map(isDoubleElevenWaiting);
  // In order: a draw is open, today's draw is done, only the balance is due, and a paid pool waits
  // to be claimed.
  expect(lit).toEqual([true, false, false, true]);
});

test('in its last two days the sale is only for players who paid a deposit', () => {
  const shown = [saleWith(3, { isShow: false }), saleWith(1, { isShow: false }), saleWith(1, {}), saleWith(0, {})].map(
    isDoubleElevenShown,
  );
  // With three days left the sale shows even without a deposit. With one day left `isShow`
  // decides, and with no time left it is gone in spite of `isShow`.
  expect(shown).toEqual([true, false, true, false]);
});
