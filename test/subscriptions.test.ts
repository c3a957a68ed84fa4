/*
 * Plays the shop's cards, investment plans, growth fund and daily packs as a visitor would, and
 * compares what the popups show with the goods in the server's player. A network is connected and
 * a player signed in before each test; the test then taps and reads texts while `play` lets time
 * pass. Whole days are skipped by raising `days`, which shifts the clock for everything that asks
 * it for the date. `days` isn't set back between tests, so the date moves on through the file, and
 * sums are taken with `gains` relative to a starting count.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { give, type Player } from '#server/core/players';
import { count } from '#server/core/statistics';
import { DAY } from '#server/core/time';
import { purchase } from '#server/hall/payments';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { GOODS_TYPE_COIN, GOODS_TYPE_GIFT, GOODS_TYPE_WILD, goodsList } from '~/common/define/goods';
import { loadScene, openPrefab, type ScreenName } from '~/common/ui/screens';
import { online } from '~/config/state';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { ChooseChargeLayer } from '~/shop/ChooseChargeLayer';
import { find } from './help/find';
import type { Network } from './help/network';
import { connect, play, playUntil, prepare, read, signIn, tap, tapTwice } from './help/visitor';

const WEEK_CARD = 211;
const HIGHER_PLAN = 222;

let network: Network;
let player: Player;
/** How many days the test has skipped. */
let days = 0;

beforeAll(() => {
  prepare();
  const { date } = clock;
  // `date` is the function from before the replacement; calling `clock.date` in here would recurse
  // without end. `days` is read at each call, so raising it moves the date at once. `DAY` is in
  // seconds, the date in milliseconds.
  clock.date = () => date() + days * DAY * 1000;
});
beforeEach(() => {
  network = connect(1);
  const session = signIn();
  player = session.player;
  online.payChannel = 1;
  // Vitest runs a function returned from `beforeEach` after the test, so the player is signed out
  // even if the test fails.
  return session.signOut;
});

async function open<N extends ScreenName>(name: N) {
  loadScene('hallLayer');
  await play(1);
  return openPrefab(name)!;
}
/** Pays, and checks that the price is the one on the button. */
async function pay(text: string) {
  // Both buttons are tapped twice, so the amounts that the tests expect afterwards also show that
  // a double tap doesn't buy twice.
  await tapTwice(text);
  await read('微信支付');
  const [payment] = director.stage.getComponentsInChildren(ChooseChargeLayer);
  expect(text).toContain(payment!.m_priceLabel.text);
  await tapTwice('微信支付');
}
/** Returns a function that returns how much has arrived since its last call. */
function gains(id: number) {
  let before = player.count(id);
  return () => {
    const gain = player.count(id) - before;
    // Moves the mark up to the present count. If 100,000 coins arrive on each of two days, the
    // second call returns 100,000 and not 200,000.
    before += gain;
    return gain;
  };
}

test('a card gives its goods once a day for a week, while its popup stays open', async () => {
  const coins = gains(GOODS_TYPE_COIN);
  const cards = gains(GOODS_TYPE_WILD);
  await open('weekCardLayer');
  await pay('6元购买');
  for (let day = 1; day <= 7; day++) {
    await tapTwice('点击领取');
    await tap('收下奖励');
    await read('已领取');
    expect([day, coins(), cards()]).toEqual([day, 100_000, 1]);
    days++;
  }
  // After the seventh claim the day has changed once more, so the popup, still open, has to offer
  // the purchase again.
  await read('6元购买');
  expect(find('点击领取')).toBeNull();
});

test('a plan pays on the first day and each day after, once even if an answer is lost; missed days are gone', async () => {
  const coins = gains(GOODS_TYPE_COIN);
  const plan = await open('investPlan');
  await tap('高级计划');
  await pay('30元投资');
  await tap('收下奖励', '确认');
  expect(coins()).toBe(3_000_000);

  // With slow messages there is a moment when the server has paid and its answer is still on the
  // way.
  network.delay = () => 0.2;
  await tapTwice('领取');
  let share = 0;
  await playUntil('claim', () => {
    // Stops at the first gain, just when the coins are booked. `coins()` also moves its mark here,
    // so the call after the cut returns what came on top: 0, if the repeated claim pays nothing
    // more.
    share = coins();
    return share;
  });
  for (const link of network.links) link.cut();
  await read('已领取');
  expect([share, coins()]).toEqual([960_000, 0]);
  await play(5);

  days++;
  await read('1200000');
  days++;
  // Called in the same moment as the change of day, before the popup can redraw itself, so the
  // claim is for the day that has just passed.
  plan.onClickGet();
  await read('只能领取投资期间当天的奖励');
  await read('1440000');
  await read('hall/common/missed');
  await tapTwice('领取');
  await tap('收下奖励');
  await read('已领取');
  // Yesterday's 1,200,000 were not claimed and must not be added to today's share.
  expect(coins()).toBe(1_440_000);

  await tap('超级计划', '98元投资');
  await read('您有其他投资计划正在进行');
});

test('the growth fund gives all earned rewards once, in one popup', async () => {
  give(player, GOODS_TYPE_COIN, 1_000_000);
  count(player, 'shots', 2000);
  count(player, 'kills', 200);
  await open('growth_found');
  await pay('30元激活');
  await tap('收下奖励');
  // Starts counting after the purchase, so that what the activation itself gives stays out of the
  // sum.
  const vouchers = gains(GOODS_TYPE_GIFT);
  await tapTwice('一键领取');
  await tap('收下奖励');
  await play(1);
  expect([vouchers(), find('收下奖励'), find('领取')]).toEqual([50, null, null]);
  await tap('一键领取');
  await read('没有奖励可领取哦~');

  TaskSystemInfo.setGrowthFundInfo({ ...TaskSystemInfo.GrowthFundInfo!, isFinish: true });
  await read('所有任务都完成');
  expect(find('一键领取')).toBeNull();
});

test('a daily pack is sold out until midnight', async () => {
  const cards = gains(GOODS_TYPE_WILD);
  await open('dayDiscount');
  await pay('3元');
  await tap('收下奖励');
  await read('明日再来');
  expect(cards()).toBe(2);
  days++;
  await playUntil('new day', () => !find('明日再来'));
});

test('an expired card is refused with the reason, and can be bought again', async () => {
  const popup = await open('weekCardLayer');
  await pay('6元购买');
  await read('点击领取');
  // A first day without a claim doesn't count, so the card lasts one more.
  days += 8;
  // Calls the handler directly, since the popup hasn't yet noticed that the card has run out.
  popup.onClickGet(0);
  await read('该卡未激活或已过期');
  await read('6元购买');
  await play(2);

  PayInfo.setZhizunCardData({ ...PayInfo.ZhizunCardData!, showNormal: false });
  await read('30元购买');
  expect(find('超值卡')).toBeNull();
});

test('the plan for the VIP level is shown first until one runs, and a plan bought elsewhere blocks others', async () => {
  await open('investPlan');
  await read('60万金币');
  for (const [vip, dividend] of [
    [3, '300万金币'],
    [9, '980万金币'],
  ] as const) {
    // The popup is closed and opened again for each level, because the level decides which plan it
    // shows first.
    await tap('close');
    AccountInfo.menberOrder = vip;
    openPrefab('investPlan');
    await read(dividend);
  }
  purchase(player, HIGHER_PLAN);
  await tap('收下奖励');
  // The goods are announced, but the message of success belongs to a purchase made in this popup.
  expect(find('投资成功！')).toBeNull();
  await tap('98元投资');
  await read('您有其他投资计划正在进行');
  await tap('close');
  AccountInfo.menberOrder = 9;
  openPrefab('investPlan');
  // At level 9 another plan would come first; the button for claiming shows that the running plan
  // goes before it.
  await read('领取');
});

test('the days of each plan pay the promised percentage, in coins at the price of the shop', async () => {
  PayInfo.sendPayOrderItemsRequest();
  PayInfo.sendQueryInvestPlan();
  await play(0.5);
  const [shop] = PayInfo.orderItemList;
  for (const { price, percent, getGold, getvalue, list } of PayInfo.investPlan!) {
    // Takes the first item of each day's goods, so a plan must list its coins first.
    const coins = list.reduce((sum, { items }) => sum + goodsList(items)[0]!.goodsCount, 0);
    const yuan = (amount: number) => (amount * shop!.price) / shop!.gold;
    // `price` is in hundredths of a yuan and `percent` is relative to it: a price of 3000 at 500
    // percent would have to return 30 * 500 / 100 = 150 yuan. The coins are converted at the rate
    // of the shop's first item.
    expect([yuan(coins), yuan(getGold)]).toEqual([((price / 100) * percent) / 100, getvalue]);
  }
});

test('a card paid for while the connection was lost is there when it is back', async () => {
  await open('weekCardLayer');
  await read('6元购买');
  for (const link of network.links) link.cut();
  await play(0.1);
  // Nothing can be pushed to the client now, so it has to learn of the card when it connects
  // again.
  purchase(player, WEEK_CARD);
  await read('点击领取');
});

test('a card bought in the last minute of a day also pays seven times', async () => {
  // Moves the clock to 23:59:30 of the present day by a fraction of a day. At noon that is 43,170
  // seconds, or about 0.4997 days; after 23:59:30 the step is negative.
  days += (new Date(clock.date()).setHours(23, 59, 30, 0) - clock.date()) / 1000 / DAY;
  purchase(player, WEEK_CARD);
  const answers: number[] = [];
  for (let day = 1; day <= 8; day++) {
    days++;
    PayInfo.sendRecvWeekCardNew(1);
    await play(0.5);
    answers.push(PayInfo.BackRecvWeekCardNew!.code);
  }
  // The day of purchase passes without a claim and isn't lost: the next seven days pay with code
  // 0, and the eighth is refused with code 1.
  expect(answers).toEqual([0, 0, 0, 0, 0, 0, 0, 1]);
});
