/*
 * Checks that cards are matched by their `msgType` and not by their position in the list. Payment
 * and requests are mocked, so the test reads the arguments that the popup passes on.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { loadScene } from '~/common/ui/screens';
import { buyOffer } from '~/platform/payment/purchase';
import { arrive } from '../../../test/help/arrive';
import { connect, prepare, signIn, tap } from '../../../test/help/visitor';

vi.mock(import('~/platform/payment/purchase'), async (original) => ({ ...(await original()), buyOffer: vi.fn() }));

beforeAll(prepare);

test('a hall may list only the supreme cards: each is bought and claimed as itself', async () => {
  connect(1);
  const { signOut } = signIn();
  // The popup sends this query as it starts; the stub leaves the answer to the test.
  vi.spyOn(PayInfo, 'sendQueryWeekZZCardRequest').mockImplementation(() => {});
  loadScene('weekCardLayer');
  const card = { gain: 0, gainCount: 0, items: '1001:5', remainDay: 7, itemsex: '1001:7' };
  // The month card, number 4, comes before the week card, number 3, so matching by position would
  // mix them up.
  arrive(CMD_HALL.QUERY_WEEK_CARDZZ, {
    showNormal: false,
    list: [
      { ...card, msgType: 4, inUse: 0, price: 9800, payitemid: 74 },
      { ...card, msgType: 3, inUse: 1, price: 3000, payitemid: 73 },
    ],
  });
  const claim = vi.spyOn(PayInfo, 'sendRecvWeekCardNew').mockImplementation(() => {});
  await tap('点击领取', '98元购买');
  expect(claim.mock.lastCall).toEqual([3]);
  // The price of 9800 becomes 98, and number 4 takes the last name in `NAMES`.
  expect(vi.mocked(buyOffer).mock.lastCall?.[0]).toEqual({ id: 74, price: 98, name: '至尊月卡' });
  signOut();
});
