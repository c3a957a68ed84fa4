/*
 * Buys packs and props as one player over a single connection and compares the answers with the
 * goods, VIP level and coins he ends up with. The goods list and the pack list are fetched once
 * beforehand, because the lookups read them from the client's own data. The tests share this
 * player and build on each other's state, so most of them measure differences from a count taken
 * at their start.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { GEMS } from '#server/core/players';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { showTips } from '~/common/ui/screens';
import { ask, openClient } from './help/client';
import { until } from './help/practice';

const CANNON = 121;
let client: Awaited<ReturnType<typeof openClient>>;
beforeAll(async () => {
  client = await openClient();
  await ask(HallGoodsInfo, 'goodsListInfo', () => HallGoodsInfo.sendGoodslistInfoRequest());
  await ask(PayInfo, 'orderItemList', () => PayInfo.sendPayOrderItemsRequest());
});
afterAll(() => client.close());

const gems = () => GoodsInfoDataCache.getGoodsInfoByID(GEMS).goodsCount;
const packOf = (goodsType: number, price: number) =>
  PayInfo.orderItemList.find((pack) => pack.goodsType === goodsType && pack.price === price)!;

test('the first purchase of a tab counts double, and the payment raises the VIP level', async () => {
  const { id, gift, giftExtra } = packOf(2, 30);
  const before = gems();
  const marked = vi.spyOn(PayInfo, 'sendChangePaymentNotifyRequest');
  expect(PayInfo.firstchargTab.diamondAward).toBe(0);
  const [notice] = (await ask(PayInfo, 'paymentNofity', () => PayInfo.sendTestPay(id)))!;
  // The notice gives the price times a hundred, so the pack for 30 reports 3000.
  expect([notice!.payID, notice!.price, gems() - before]).toEqual([id, 3000, 2 * (gift + giftExtra)]);
  // These are totals, not differences: an earlier payment by this player would break them.
  expect([AccountInfo.menberOrder, PayInfo.rechargeAmount]).toEqual([2, 3000]);

  await ask(PayInfo, 'paymentNofity', () => PayInfo.sendTestPay(id));
  // Still counted from before the first purchase: two shares for that one and one for this make
  // three.
  expect(gems() - before).toBe(3 * (gift + giftExtra));
  // Once marked as read, a payment is not shown again when the hall opens.
  await until(() => marked.mock.calls.length === 2);
  expect(await ask(PayInfo, 'paymentNofity', () => PayInfo.sendPaymentNotifyRequest())).toEqual([]);
});

test("the table's cannon pack leaves the doubled first purchase of coins to the shop", async () => {
  // The order matters. The cannon pack goes first and brings 1,800,000; the coin pack must still
  // be doubled after it, to 1,320,000.
  const gains = [];
  for (const id of [CANNON, packOf(1, 6).id]) {
    const before = client.player.coins;
    await ask(PayInfo, 'paymentNofity', () => PayInfo.sendTestPay(id));
    gains.push(client.player.coins - before);
  }
  expect(gains).toEqual([1_800_000, 2 * 660_000]);
});

test('a refused payment shows a message and changes nothing', async () => {
  const before = client.player.toJSON();
  PayInfo.sendTestPay(packOf(1, 648).id);
  await until(() => vi.mocked(showTips).mock.calls.length);
  expect(vi.mocked(showTips).mock.calls[0]![0]).toContain('500元');
  expect(client.player.toJSON()).toEqual(before);
});

test('props cost diamonds, and only as many as the player has', async () => {
  const before = gems();
  const buy = (itemId: number, num: number) =>
    ask(PayInfo, 'backBuyGiftToItems', () => PayInfo.sendBuyGiftToItemsRequest({ itemId, num }));
  expect([(await buy(10201, 3))!.code, before - gems()]).toEqual([0, 150]);
  // The refused order answers with code 2, and the total spent stays at the 150 of the first.
  expect([(await buy(10203, 99))!.code, before - gems()]).toEqual([2, 150]);
});
