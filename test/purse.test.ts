/*
 * Checks that goods are neither lost nor invented, whichever way they change hands. A seeded
 * random series of requests runs against a real client and server, and at intervals the client's
 * inventory and account are compared with the server's player. The other tests convert goods into
 * money by a price table to check the growth fund and the value cards, and compare the contents of
 * goods with their descriptions.
 */
import { expect, test } from 'vitest';
import { give, type Player } from '#server/core/players';
import { count } from '#server/core/statistics';
import { CONTENTS } from '#server/hall/bag';
import { purchase } from '#server/hall/payments';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { BountyInfo } from '~/common/datamodel/hall/BountyInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { GuideInfo } from '~/common/datamodel/hall/GuideInfo';
import { HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { HallFortUpgradeInfo } from '~/common/datamodel/hall/HallFortUpgradeInfo';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { MessageInfo } from '~/common/datamodel/hall/MessageInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { RescueCoinInfo } from '~/common/datamodel/hall/RescueCoinInfo';
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { ZhaoCaiInfo } from '~/common/datamodel/hall/ZhaoCaiInfo';
import { goodsList } from '~/common/define/goods';
import { loadText } from '~/common/tool/table';
import { ask, openClient } from './help/client';
import { seeded } from './help/seeded';

/**
 * A fixed seed draws the same deals with the same numbers in each run, so a failing series can be
 * repeated.
 */
const SEED = 20_240_607;
/**
 * Makes 30 rounds of 20 deals, with a comparison after each round.
 */
const STEPS = 600;

/** All requests that can change goods, each with a small number. Many are refused, which must cost nothing. */
const DEALS: ((n: number) => void)[] = [
  // The ids of the packs lie in these ranges.
  (n) => PayInfo.sendTestPay(100 + 7 * n),
  (n) => PayInfo.sendTestPay(130 + n),
  (n) => PayInfo.sendTestPay(200 + n),
  (n) => PayInfo.sendBuyGiftToItemsRequest({ itemId: 10200 + (n % 6), num: n }),
  (n) => PayInfo.sendTakeVipPrivilegeReward(n % 10),
  (n) => PayInfo.sendRecvWeekCardNew(n % 5),
  (n) => PayInfo.sendRecvInvestPlan(n % 4, n % 8),
  (n) => PayInfo.sendQueryDouble11Lottery(n % 4),
  (n) => PayInfo.sendQueryDouble11Reword(n % 4),
  () => PayInfo.sendGetRewardVideo(),
  (n) => HallExternInfo.sendExChangeGoods(10 + (n % 6)),
  (n) => HallExternInfo.sendPresentToMoney(n % 8, 'somebody', 1),
  (n) => HallGoodsInfo.sendUseGoodsRequest(1257 + (n % 20)),
  (n) => HallGoodsInfo.sendYuShiAndDantouExchangeGoodsInfo(1109 + (n % 5), n, n % 2 ? 1110 : 1132),
  (n) => HallGoodsInfo.sendComposeGoods(1026 + (n % 6)),
  (n) => HallFortUpgradeInfo.sendRequestFortLevelRequest(8 + (n % 8)),
  (n) => BountyInfo.sendGetTaskRequest(n % 5, n % 4, 1),
  (n) => AccountInfo.sendChangeNickNameRequest(`名字${n}`, true),
  () => GuideInfo.sendRecvFirstGift(),
  () => SignInfo.sendSignRequest(),
  () => RescueCoinInfo.sendRecvBenefitRequest(),
  () => ZhaoCaiInfo.sendGameCallMoney(),
  (n) => MessageInfo.sendExchangeEmailRequest(n % 5),
  (n) => PayInfo.sendQueryDoDayTask(n % 4),
  (n) => TaskSystemInfo.sendDoTimeGift({ id: n % 5 }),
  (n) => TaskSystemInfo.sendDoTaskWin({ id: n % 7 }),
  (n) => TaskSystemInfo.sendDoDayTask({ id: n % 9 }),
  (n) => TaskSystemInfo.sendNovice7dayDone({ day: n % 8, id: n % 4 }),
  (n) => TaskSystemInfo.sendSevenNightGet({ id: n % 5 }),
  (n) => TaskSystemInfo.sendGetTodayGift(n % 3),
  (n) => TaskSystemInfo.sendGetLoginGift(n % 6),
  (n) => TaskSystemInfo.sendChangeWordReward(n % 9),
  (n) => TaskSystemInfo.sendLuckyLotteryDone(1 + (n % 2), n % 3 ? 1 : 10),
  (n) => TaskSystemInfo.sendFireZhuanzhuanleMulti(n % 6),
  (n) => TaskSystemInfo.sendTakeZhuanzhuanleReward(n % 3),
  (n) => TaskSystemInfo.sendGrowthFundTake(n % 4, n % 7),
  () => TaskSystemInfo.sendTakeShareReward(),
];

/**
 * Goods with a count of zero are left out, here and in the client's list below, because one side
 * may keep an empty entry where the other has none.
 */
const held = (player: Player) => Object.fromEntries([...player.goods].filter(([, count]) => count));
const shown = () =>
  Object.fromEntries(
    Object.values(GoodsInfoDataCache.getGoodsInfoList()).flatMap((goods) =>
      goods?.goodsCount ? [[goods.goodsID, goods.goodsCount]] : [],
    ),
  );

test('account, inventory and server agree after any series of purchases and claims', async () => {
  const { player, close } = await openClient();
  // Gives the player a stock of goods, so that deals which take some of them aren't all refused
  // for want of them.
  for (const id of [1003, 1029, 1110, 1112, 1121, 1258, 1271, 1301]) give(player, id, 3000);
  await ask(HallGoodsInfo, 'goodsListInfo', () => HallGoodsInfo.sendGoodslistInfoRequest());
  const random = seeded(SEED);
  // Gives whole numbers from 1 to count: with a count of 30, a random 0 becomes 1 and 0.99 becomes
  // 30. The index into the deals therefore subtracts one.
  const draw = (count: number) => 1 + Math.floor(random() * count);

  for (let step = 0; step < STEPS; step += 20) {
    for (let deal = 0; deal < 20; deal++) DEALS[draw(DEALS.length) - 1]!(draw(30));
    // Answers keep the order of the requests, so all deals are done when this one arrives.
    await ask(HallGoodsInfo, 'queryUserInfo', () => HallGoodsInfo.sendQueryUserInfosRequest(player.userId, 0));
    expect(shown()).toEqual(held(player));
    // The account holds coins and two kinds of goods a second time, outside the inventory, so
    // these copies are compared too.
    const { score, gift, present } = AccountInfo;
    expect([score, gift, present]).toEqual([player.coins, player.count(1002), player.count(1003)]);
  }
  close();
});

/** In fen, by the prices of the shop; a hundred vouchers are paid out as one yuan. */
const WORTH: Record<number, number> = { 1001: 0.001, 1002: 10, 1003: 1, 1201: 200, 1202: 100, 1203: 200 };
/**
 * A million coins come to 1000 fen, or 10 yuan. Rounding removes the error of adding fractions.
 * Goods without a price turn the sum into NaN and fail the test, so new rewards need an entry in
 * the table.
 */
const worthOf = (goods: Iterable<[number, number]>) =>
  Math.round([...goods].reduce((sum, [goodsID, count]) => sum + WORTH[goodsID]! * count, 0));

test('the growth fund and the value cards pay what they promise', async () => {
  const { player, close } = await openClient();
  give(player, 1001, 1_000_000);
  // Raises the player's counts well ahead, so that all six claims of a stage can be made at once.
  for (const statistic of ['shots', 'kills', 'envelopes', 'signIns', 'draws'] as const) count(player, statistic, 6000);
  for (const stage of [1, 2, 3]) {
    purchase(player, 360 + stage);
    const { yuan } = (await ask(TaskSystemInfo, 'GrowthFundInfo', () => TaskSystemInfo.sendGrowthFundInfo()))!;
    // Measured after the purchase, so goods that come with the pack itself don't count as a return
    // of the fund.
    const before = worthOf(player.goods);
    for (let id = 1; id <= 6; id++)
      await ask(TaskSystemInfo, 'GrowthFundTakeInfo', () => TaskSystemInfo.sendGrowthFundTake(stage, id));
    // The announced yuan and the goods received must be the same sum: stage 2 announces 200 and
    // pays goods worth 20,000 fen.
    expect([yuan, worthOf(player.goods) - before]).toEqual([100 * stage, 10_000 * stage]);
  }
  for (const id of [211, 212]) purchase(player, id);
  const { list } = (await ask(PayInfo, 'ZhizunCardData', () => PayInfo.sendQueryWeekZZCardRequest()))!;
  // A card's worth is that of one day's goods times the days that remain, which right after the
  // purchase is its whole term.
  const worths = list.map(
    ({ items, remainDay }) =>
      remainDay * worthOf(goodsList(items).map(({ goodsID, goodsCount }) => [goodsID, goodsCount])),
  );
  expect(worths.slice(0, 2)).toEqual([2800, 10_800]);
  close();
});

test('goods contain what their descriptions promise', () => {
  // A description that promises 5000 coins becomes the entry 1001:5000, the form in which the
  // contents are written. Goods without such a sentence are skipped.
  const promises = loadText('goods').flatMap(({ goodsID, goodsDesc }) => {
    const coins = /使用后获得(\d+)金币/.exec(goodsDesc ?? '')?.[1];
    return coins ? [[goodsID, `1001:${coins}`]] : [];
  });
  // Guards the pattern: if the wording of the descriptions changed, fewer would match and the
  // comparison below would pass without checking them.
  expect(promises).toHaveLength(17);
  expect(CONTENTS).toMatchObject(Object.fromEntries(promises));
});
