/*
 * Checks the weekly packs without a server. Outgoing messages are swallowed, `arrive` delivers the
 * answer, and the purchase is replaced by a mock that shows which pack was sold. The popup is
 * built from its real prefab, so the cards and their indexes are tested together with the
 * component.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection } from '~/common/net/connections';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import '~/app/program';
import { buildPrefab } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import * as purchase from '~/platform/payment/purchase';
import { arrive } from '../../../test/help/arrive';

const send = vi.spyOn(HallConnection, 'send').mockImplementation(() => {});
// Replaces `buyOffer` alone; the rest of the module stays real.
vi.mock(import('~/platform/payment/purchase'), async (original) => ({ ...(await original()), buyOffer: vi.fn() }));

beforeAll(() => {
  loadSchemas();
  PayInfo.init();
});

test("the weekly packs show the server's data, and each button sells its own pack", () => {
  director.runScene(new Node('scene'));
  const popup = buildPrefab('weekDiscountGiftLayer')!;
  director.scene!.addChild(popup.node);
  director.step(0.1);
  // No packs have arrived yet, so the tap must do nothing rather than fail.
  popup.onClickBuy(2);
  expect(purchase.buyOffer).not.toHaveBeenCalled();

  const pack = { price: 68, oldPrice: 328, gold: 999, gift: 1, name: '' };
  // The ids are one more than the indexes, which shows that a button finds its pack by position.
  // The first is sold out, and the last one has no item list at all.
  arrive(CMD_HALL.QUERY_WEEK_DISCOUNT, {
    list: [
      { ...pack, id: 1, availableTimes: 0, itemList: '1201:3|1203:1' },
      { ...pack, id: 2, availableTimes: 1, itemList: '' },
      { ...pack, id: 3, availableTimes: 1, price: 6, gold: 6_000_000 },
    ],
  });
  const [sold, , last] = popup.items;
  // Number-like keys are listed in ascending order, so the counts come by goods id: 3 of 1201,
  // none of the one between, and 1 of 1203.
  expect(Object.values(sold!.counts).map(({ text }) => text)).toEqual(['x3', 'x0', 'x1']);
  expect([sold!.buyed.active, sold!.buy_click_area.active]).toEqual([true, false]);
  expect([last!.buyed.active, last!.buy_click_area.active]).toEqual([false, true]);
  expect([last!.price, last!.old_price, last!.gold, sold!.gold].map(({ text }) => text)).toEqual([
    '6元',
    '原价328元',
    'x6,000,000',
    'x999',
  ]);
  popup.onClickBuy(2);
  expect(vi.mocked(purchase.buyOffer).mock.calls[0]![0]).toMatchObject({
    id: 3,
    price: 6,
  });

  // Forgets the request that the popup sent at its start, so the one counted below is the refresh
  // that the payment causes.
  send.mockClear();
  PayInfo.setPaymentNofity([{ payID: 1, orderID: '1', readResult: 1, itemList: '', price: 6800 }]);
  expect(send).toHaveBeenCalledTimes(1);
});
