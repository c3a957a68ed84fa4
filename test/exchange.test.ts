/*
 * Plays a visitor who exchanges vouchers for money or coins, with the hall's logic and the client
 * in one process and a simulated network between them. Before each test a player signs in, gets
 * 1000 vouchers and sees the hall; the tests then tap and read the texts on the screen and compare
 * them with the server's own `player`. Time passes through `play` and `playUntil`, so delays and
 * lost links can be placed exactly. Settings and clocks that a test changes are shared, which is
 * why several are put back at its end.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { trade } from '#server/core/goods';
import { COINS, give, type Player, VOUCHERS } from '#server/core/players';
import { counted } from '#server/core/statistics';
import { ALL_STEPS, tutorial } from '#server/core/tutorial';
import { purchase } from '#server/hall/payments';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { GuideInfo } from '~/common/datamodel/hall/GuideInfo';
import { EXCHANGE_FOR_COINS, HallExternInfo, TX_ALIPAY, TX_WECHAT } from '~/common/datamodel/hall/HallExternInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection } from '~/common/net/connections';
import { loadScene, openPrefab } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { online, session } from '~/config/state';
import { clock } from '~/engine/clock';
import { ports } from '~/engine/ports';
import { keepPayoutAccount } from '~/platform/sdk/payoutAccounts';
import { arrive } from './help/arrive';
import { find } from './help/find';
import type { Network } from './help/network';
import { connect, play, playUntil, prepare, read, signIn, tap, tapTwice } from './help/visitor';
import { enterRoom } from './help/visitTable';

beforeAll(prepare);

let network: Network;
let player: Player;
beforeEach(() => {
  network = connect(1);
  const signedIn = signIn();
  player = signedIn.player;
  online.exchange = true;
  give(player, VOUCHERS, 1000);
  loadScene('hallLayer');
  // Vitest runs a function returned from `beforeEach` as the cleanup after the test, so the player
  // is signed out even if the test fails.
  return signedIn.signOut;
});

const vouchers = () => player.count(VOUCHERS);

test('each confirmed exchange turns vouchers into money or coins once, and is listed in the records', async () => {
  await tap('兑换', '2元');
  await tapTwice('立即兑换');
  await read('消耗礼券：200 获取 2元');
  await read('2元已到账');
  await tap('收下奖励', '知道了');
  // The offer costs 200, so 1000 - 200 = 800 although the button was tapped twice. The coins below
  // cost 100 and leave 700.
  expect(vouchers()).toBe(800);

  await tap('金 币', '5万金币');
  await tapTwice('立即兑换');
  await tap('收下奖励');
  expect(vouchers()).toBe(700);

  await tap('兑换记录');
  expect([await read('5万个金币'), await read('2元红包')].length).toBe(2);
  // Some halls name the kind of the offer instead of the goods.
  HallExternInfo.setExchangeRecordList([{ goodType: EXCHANGE_FOR_COINS, num: 70_000, opTime: 0 }]);
  await read('7万个金币');
  // The record put in by hand exists on the client alone, so the server still counts two
  // exchanges.
  expect(counted(player, 'exchanges').today).toBe(2);
});

test('a payout shows its amount also if the answer only confirms it', async () => {
  await tap('兑换', '2元');
  // The request is held back and the answer made up with nothing but a code, so the amounts shown
  // must come from what the client remembers of its request.
  const send = vi.spyOn(HallConnection, 'send').mockImplementation(() => {});
  await tap('立即兑换');
  await playUntil('request', () => HallExternInfo.isExchanging);
  send.mockRestore();
  arrive(CMD_HALL.PRESENT_TO_MONEY, { code: 0 });
  await read('消耗礼券：200 获取 2元');
  await read('2元已到账');
  await tap('收下奖励');
});

test('offers for money are there even if the answer that allows them was lost as the hall opened', async () => {
  // `undefined` means that the permission is not known yet. The first request fails while the hall
  // opens, and the later tap has to obtain the answer.
  online.exchange = undefined;
  ports.request = () => Promise.reject(new Error('no network'));
  await read('兑换');
  ports.request = async () => ({ status: 200, text: '{"code":0,"exchange":1}' });
  await tap('兑换', '2元');
  await read('立即兑换');
});

test('a late or lost answer never causes a second exchange', async () => {
  await tap('兑换', '金 币', '5万金币');
  const { delay } = network;
  // The delay of 2 is longer than the `play(1)` below, so the offer is opened again while the
  // first exchange is still on its way. Then 1000 - 100 = 900 proves that the double tap counted
  // once.
  network.delay = () => 2;
  await tapTwice('立即兑换');
  await play(1);
  await tap('5万金币');
  await read('兑换中...');
  network.delay = delay;
  await tap('收下奖励');
  expect(vouchers()).toBe(900);

  await tap('5万金币', '立即兑换');
  network.delay = () => 0.5;
  // Waits until the hall has taken the vouchers, then cuts the links while its answer is under
  // way. The exchange has happened, but the client can't know it.
  await playUntil('exchange', () => vouchers() === 800);
  for (const link of network.links) link.cut();
  network.delay = delay;
  // The connection is back before the exchange times out.
  await play(3);
  await tap('5万金币');
  await read('兑换中...');
  await playUntil('end', () => !HallExternInfo.isExchanging);
  // Still 800: after the timeout the request is not repeated. The screen must then show the hall's
  // count as well.
  expect(vouchers()).toBe(800);
  await play(1);
  expect(find('800')).toBeTruthy();
});

test('money is paid only to an account that this player has entered', async () => {
  settings.IS_DEVELOPMENT = false;
  // The id is changed for a moment so that this account is kept for another player. It must not be
  // offered to the one who is signed in.
  AccountInfo.userId = 1;
  keepPayoutAccount(TX_ALIPAY, 'of somebody who played here before');
  AccountInfo.userId = player.userId;
  await tap('兑换', '0.3元', '立即兑换');
  await read('此设备无法绑定兑换账户，请在安卓手机上兑换！');
  expect(vouchers()).toBe(1000);
  keepPayoutAccount(TX_ALIPAY, '2088');
  keepPayoutAccount(TX_WECHAT, 'o123');
  const payOut = vi.spyOn(HallExternInfo, 'sendPresentToMoney');
  await tap('0.3元', '微信', '立即兑换');
  await playUntil('payment', () => vouchers() === 970);
  // The first argument is skipped; the other two show that the money goes to the account of the
  // chosen kind, not to the first one kept. The price is 30, hence 970 above.
  expect(payOut.mock.lastCall?.slice(1)).toEqual(['o123', TX_WECHAT]);
  await read('0.3元已到账');
  await tap('收下奖励');
  settings.IS_DEVELOPMENT = true;
});

const goToLastStep = async () => {
  // The step is held by the server and by the client, and both must agree before the guide is
  // asked for.
  tutorial(player).steps = ALL_STEPS - 1;
  AccountInfo.userInfoAccount!.noviceStep = ALL_STEPS - 1;
  GuideInfo.sendGuideInfo();
  await read('兑换');
};

test('the tutorial ends with the first offer for money', async () => {
  await goToLastStep();
  // The hall may list the offers before the player's goods.
  GoodsInfoDataCache.resetFields();
  openPrefab('exchangeLayerNew');
  await read(GuideInfo.guideInfo.list.at(-1)!.des);
  await tap('0.3元');
  await read('立即兑换');
  expect([tutorial(player).steps, session.isNewPlayer]).toEqual([ALL_STEPS, false]);
});

test('the tutorial is over for a player who has already exchanged the vouchers of his first envelope', async () => {
  HallExternInfo.sendTestPresentToMoney(1, '', TX_ALIPAY);
  await tap('收下奖励');
  // All vouchers are spent, so the last step could no longer be carried out. The tutorial has to
  // end by itself, without showing its last text.
  trade(player, [{ goodsID: VOUCHERS, goodsCount: -vouchers() }]);
  await goToLastStep();
  openPrefab('exchangeLayerNew');
  await playUntil('end', () => !session.isNewPlayer);
  expect(find(GuideInfo.guideInfo.list.at(-1)!.des)).toBeNull();
});

test('a player without coins at the table can exchange vouchers once, and then gets free coins', async () => {
  await read('兑换');
  openPrefab('gameExchange');
  const { coins } = player;
  await tapTwice('兑 换');
  await playUntil('end', () => !find('红包券兑换'));
  expect([vouchers(), player.coins]).toEqual([500, coins + 300_000]);
  await tap('收下奖励');
  // 500 - 450 leaves 50, too few for another exchange, so the window must go away without a tap.
  trade(player, [{ goodsID: VOUCHERS, goodsCount: -450 }]);
  openPrefab('gameExchange');
  await playUntil('end', () => !find('红包券兑换'));

  trade(player, [{ goodsID: COINS, goodsCount: -player.coins }]);
  // The connection to the hall is lost while it opens.
  for (const link of network.links) link.cut();
  openPrefab('rescueLayer');
  await playUntil('gift', () => player.coins);
  await read('今天已经领取1次');
});

test('a booster pack allows another exchange of a used-up offer today', async () => {
  online.payChannel = 1;
  await tap('兑换', '5元', '立即兑换', '收下奖励', '知道了');
  await read('明日再来');
  await tap('加油包');
  await read('立赠2次兑换次数');
  await tap('12元', '微信支付', '收下奖励');
  await read('今日限时兑换2次');
  expect([find('加油包'), find('兑换加油包'), find('收下奖励')]).toEqual([null, null, null]);
  await tap('5元', '立即兑换');
  await read('今日限时兑换1次');
  // The offer costs 500: once before the booster pack and once after it uses up the 1000.
  expect(vouchers()).toBe(0);
});

test('the bubble at the table names the next payout, also after a payment and at midnight', async () => {
  await read('兑换');
  await enterRoom();
  await read('今日可领');
  // The pause lets each exchange finish before the next one is sent. The offers are then queried
  // again, as the bubble depends on what is left of them.
  const takeAll = async (id: number, times: number) => {
    for (let time = 0; time < times; time++) {
      HallExternInfo.sendTestPresentToMoney(id, '', TX_ALIPAY);
      await play(0.5);
    }
    HallExternInfo.sendRequestQueryExchangeItem();
  };
  give(player, VOUCHERS, 10_000);
  await takeAll(1, 1);
  await takeAll(2, 3);
  await takeAll(3, 1);
  await read('升级可领');
  purchase(player, 151);
  await read('今日可领');
  await takeAll(4, 3);
  // The next level brings no other offer.
  await read('明日可领');
  const { date } = clock;
  // `setHours(24, …)` moves to the coming local midnight and returns it in milliseconds. At 21:00
  // the difference is 3 hours, or 10,800,000, and the shifted clock runs on from there.
  const toMidnight = new Date(date()).setHours(24, 0, 0, 0) - date();
  clock.date = () => date() + toMidnight;
  HallExternInfo.sendRequestQueryExchangeItem();
  await playUntil('new day', () => find('今日可领'), 120);
  clock.date = date;
});
