/*
 * Runs the pack popup against a server player, and checks buying, the change of day, the choice of
 * tab and the helpers from `series`. `open` loads the popup for a VIP level and waits until it can
 * be used; `buy` then pays on the server's side. The tests share one signed-in player.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import type { Player } from '#server/core/players';
import { purchase } from '#server/hall/payments';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { canvas, loadScene, showRewardLayer } from '~/common/ui/screens';
import { clock } from '~/engine/clock';
import { director } from '~/engine/director';
import { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';
import { connect, play, playUntil, prepare, signIn } from '../../../test/help/visitor';
import { ChargeOrderLayer } from './ChargeOrderLayer';
import { mostBought, seriesOf } from './series';

vi.mock(import('~/platform/payment/purchase'), async (original) => ({ ...(await original()), buyOffer: vi.fn() }));

let player: Player;
beforeAll(() => {
  prepare();
  connect(7);
  ({ player } = signIn());
});

async function open(vip: number) {
  // Must be set before the scene loads, since the popup picks its first tab from it in `start`.
  AccountInfo.menberOrder = vip;
  loadScene('ChargeOrderLayer');
  director.step(0);
  const popup = canvas()!.getComponent(ChargeOrderLayer)!;
  // The columns alone aren't enough: the button is blocked while the query is under way, and a
  // click would be lost.
  await playUntil('packs', () => popup.rewardNode.children.length && !popup.buyBtn.isDeaf);
  return popup;
}
const current = ({ tabBtnList }: ChargeOrderLayer) => tabBtnList.findIndex(({ isCurrent }) => isCurrent);
/**
 * A column without a mark gives undefined, which stands for a pack that can't be bought yet.
 */
const marks = ({ rewardNode }: ChargeOrderLayer) =>
  rewardNode.children.map((column) =>
    column
      .getComponentsInChildren(Label)
      .map(({ text }) => text)
      .find((text) => /可购|已购买/.test(text)),
  );

/** Buys the pack on offer, and clicks again as soon as it is paid. */
async function buy(popup: ChargeOrderLayer) {
  popup.buyBtn.click();
  const [offer] = vi.mocked(buyOffer).mock.lastCall!;
  // The mocked `buyOffer` doesn't pay, so the purchase is made on the server with the id that the
  // popup offered.
  purchase(player, offer.id);
  await playUntil('payment', () => PayInfo.paymentNofity?.some(({ payID }) => payID === offer.id));
  // Clicks while the popup asks for its new record. The test then checks that `buyOffer` was still
  // called only once.
  await play(0.5, () => popup.buyBtn.click());
  return offer.price;
}

test('one pack a day can be bought, and the next day unlocks the next without a reopening', async () => {
  const popup = await open(5);
  // VIP level 5 opens tab 2, as half of 5 is rounded down.
  expect([current(popup), marks(popup), popup.buyBtn.label.text]).toEqual([
    2,
    ['今日可购', undefined, undefined],
    '立即购买',
  ]);
  vi.mocked(showRewardLayer).mockClear();
  expect(await buy(popup)).toBe(68);
  expect(vi.mocked(showRewardLayer)).toHaveBeenCalledOnce();
  expect([current(popup), marks(popup)]).toEqual([2, ['已购买', '明日可购', undefined]]);
  expect([popup.buyBtn.interactable, popup.buyBtn.label.text]).toEqual([false, '明日再来']);
  expect(buyOffer).toHaveBeenCalledOnce();

  // The original function is kept, since calling `clock.date` inside its replacement would recurse
  // without end.
  const { date } = clock;
  clock.date = () => date() + 86_400_000;
  await play(2);
  expect(marks(popup)).toEqual(['已购买', '今日可购', undefined]);
  // Counted from the original date, so this is three days after the purchase. The day for the
  // second pack has passed unused, and the series starts again.
  clock.date = () => date() + 3 * 86_400_000;
  await play(2);
  expect(marks(popup)).toEqual(['今日可购', undefined, undefined]);
});

test('with fewer series than tabs, the last one is shown to those whose own is missing', async () => {
  const popup = await open(9);
  const info = PayInfo.ChargeOrderInfo!;
  // The dearer series is put first to show that the tabs are sorted. VIP level 9 asks for tab 3,
  // but only two series exist, so tab 1 is shown.
  PayInfo.setChargeOrderInfo({ ...info, priceList: [info.priceList[2]!, info.priceList[0]!] });
  expect([current(popup), marks(popup).length]).toEqual([1, 3]);
  expect(popup.tabBtnList.filter(({ node }) => node.active).map(({ label }) => label.text)).toEqual(['6元', '68元']);
});

test('the tab follows the VIP level, or the series with most packs bought', async () => {
  const opened = [];
  // Half the level, rounded down, gives 0, 0, 1, 3 and 4; the last is cut to 3, the highest of
  // four tabs.
  for (const vip of [0, 1, 2, 6, 9]) opened.push(current(await open(vip)));
  expect(opened).toEqual([0, 0, 1, 3, 3]);
  const tier = (levelID: number, isBuy: boolean) => ({
    levelID,
    id: levelID,
    gold: 1,
    gift: 0,
    name: '',
    itemList: '',
    canBuy: false,
    isBuy,
  });
  // The packs are out of order on purpose: the standings expected below follow `levelID`.
  const group = (bought: number) => ({
    priceID: 1,
    price: 6,
    orderList: [3, 1, 2].map((levelID) => tier(levelID, levelID <= bought)),
  });
  // Among equal counts the later series wins, so 1, 2, 2, 0 gives index 2. With nothing bought the
  // result is -1, and the VIP level decides.
  expect(
    [
      [1, 2, 2, 0],
      [0, 0],
    ].map((counts) => mostBought(counts.map(group))),
  ).toEqual([2, -1]);
  // No pack here has `canBuy` set. After two bought packs the third waits for tomorrow, while an
  // untouched series is 'later' throughout.
  const standings = (bought: number) => seriesOf(group(bought)).map(({ standing }) => standing);
  expect([standings(0), standings(2)]).toEqual([
    ['later', 'later', 'later'],
    ['bought', 'bought', 'tomorrow'],
  ]);
});
