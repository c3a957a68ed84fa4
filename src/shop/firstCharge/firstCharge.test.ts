/*
 * Runs the first-payment popup through one continuous story: no packs known, two on sale, one
 * sold, a payment, all sold. The hall is replaced by `arrive`, which feeds in its answers, while
 * outgoing requests are stubbed. Each step relies on the state that the steps before it left in
 * `PayInfo` and on the popup that is still open.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection } from '~/common/net/connections';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import '~/app/program';
import { showTips } from '~/common/ui/screens';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { Label } from '~/engine/widgets/label';
import { arrive } from '../../../test/help/arrive';
import { giftDataManager } from './GiftDataManager';

vi.spyOn(HallConnection, 'send').mockImplementation(() => {});
beforeAll(() => {
  loadSchemas();
  PayInfo.init();
});

const pack = { gold: 1_000_000, gift: 0, presentMin: 10, presentMax: 888, name: '' };
/**
 * The position of an argument is the pack's id, so `packs(0, 1)` means that pack 0 is sold and
 * pack 1 is left.
 */
const packs = (...left: number[]) =>
  arrive(CMD_HALL.PAY_FIRST_CHARGE, {
    list: left.map((availableTimes, id) => ({ ...pack, id, price: 9.9, availableTimes })),
  });

test('the packs for a first payment are shown while one is left, and the popup closes with the last', () => {
  director.runScene(new Node('scene'));
  const parent = director.scene!;
  const texts = () => parent.getComponentsInChildren(Label).map(({ text }) => text);
  const closed = vi.fn();

  giftDataManager.tryOpenFirstChargePanel(parent, closed);
  // No packs have arrived yet, so the callback runs at once and without arguments.
  expect(closed.mock.calls).toEqual([[]]);

  packs(1, 1);
  giftDataManager.tryOpenFirstChargePanel(parent, closed);
  director.step(0.1);
  expect(texts()).toEqual(expect.arrayContaining(['8.88', '100万金币', '10~888红包券', '9.9元', '购 买']));

  // The hall also lists what was paid long ago.
  PayInfo.setPaymentNofity([{ payID: 1, orderID: '1', readResult: 1, price: 990, itemList: '' }]);
  packs(0, 1);
  expect(showTips).not.toBeCalled();
  // The optional space lets the pattern match both '购 买' on an open button and '已购买' on a sold
  // one.
  expect(texts().filter((text) => /购\s?买$/.test(String(text)))).toEqual(['已购买', '购 买']);

  PayInfo.setPaid({ payID: 1, orderID: '2', readResult: 0, price: 990, itemList: '', rewards: [] });
  expect(showTips).toBeCalledWith('支付成功');
  packs(0, 0);
  director.step(0.1);
  // The callback ran once before any packs were known and once when the popup closed. Of all
  // labels the payment's tip alone remains.
  expect([closed.mock.calls.length, texts()]).toEqual([2, ['支付成功']]);
});
