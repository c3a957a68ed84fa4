/*
 * Checks the popups that interrupt a player at the table: the chain of offers when his coins run
 * out, and the question after a long pause. `runOut` makes each offer due and provokes the first
 * popup, and `closeAll` works through the chain, recording what opened. Time passes only through
 * `director.step`, so the steps decide which timers have fired.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import '~/app/program';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_GIFT } from '~/common/define/goods';
import { loadSchemas } from '~/common/net/ProtoBuilder';
import { goBack } from '~/common/ui/back';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { settings } from '~/config/settings';
import { game } from '~/config/state';
import { director } from '~/engine/director';
import { presence } from '~/engine/presence';
import { openTable } from '../../../test/help/openTable';
import { timeoutLayer } from '../popup/timeOutLayer';

beforeAll(loadSchemas);

const PACK = { id: 1, name: '', price: 6, gold: 9, gift: 0, availableTimes: 1 };

/** Seats a player who holds his finger on the sky while his coins are too few. Every offer is available. */
function runOut(coins = 50) {
  PayInfo.limitGift = { ...PACK, oldPrice: 12, itemList: [] };
  PayInfo.firstChargeData = { list: [{ ...PACK, presentMin: 1, presentMax: 1, itemList: '' }] };
  const offer = { id: 1, goodType: 2, price: 10, num: 100, leftNum: 1, selfLeftNum: 1, vipLowest: 0 };
  HallExternInfo.BackQueryExchangeItem = [offer as (typeof HallExternInfo.BackQueryExchangeItem)[number]];
  GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_GIFT, 11, false);
  game.isShowJiu = 1;
  const table = openTable({ coins });
  // The finger stays down, so shots are refused again and again. The caller has to release it.
  table.press();
  director.step(1.5);
  return table;
}
/**
 * Destroyed popups are filtered out, as they may still hang in the scene until the next step.
 */
const popups = () => director.scene!.getComponentsInChildren(PopupBaseLayer).filter(({ isValid }) => isValid);

/** Closes the open popups one after the other, and returns their names. */
function closeAll(close = (popup: PopupBaseLayer) => popup.onClickClose()) {
  const seen: string[] = [];
  // The list is fetched anew in each round, because closing one popup lets the next one open
  // during the step below.
  for (let open = popups(); open.length; open = popups()) {
    // Two popups open at once would become a single entry such as 'a and b', which fails the
    // comparison with the expected names.
    seen.push(open.map(({ node }) => node.name).join(' and '));
    close(open[0]!);
    director.step(0.3);
  }
  return seen;
}

test('a player without coins gets one offer after the other, however he closes them', () => {
  const table = runOut();
  // Alternates between the close button and destroying the node, since the chain must go on after
  // either.
  const byTurns = [(one: PopupBaseLayer) => one.onClickClose(), (one: PopupBaseLayer) => one.node.destroy()];
  let turn = 0;
  // With the finger still down, further refused shots could begin a new round once the last popup
  // is closed.
  table.release();
  const seen = closeAll((popup) => byTurns[turn++ % 2]!(popup));
  expect(seen).toEqual(['limitGiftLayer', 'newFirstChargeLayer', 'gameExchange', 'shopLayer', 'rescueLayer']);
});

test('only what is available is offered, and nothing after a purchase', () => {
  const table = runOut();
  table.release();
  // The hall also lists old payments.
  PayInfo.setPaymentNofity([{ payID: 1, orderID: '', readResult: 1, itemList: '', price: 600 }]);
  // An old payment must leave the first offer open; only `setPaid` ends the chain.
  expect(popups().length).toBe(1);
  const pay = () => PayInfo.setPaid({ payID: 1, orderID: '', readResult: 0, itemList: '', price: 600, rewards: [] });
  pay();
  director.step(1);
  expect(popups()).toEqual([]);
  // The payment for a gift may arrive after its popup was closed.
  const update = vi.spyOn(PayInfo, 'sendLimitGiftrequest');
  pay();
  // No popup is open at this second payment, yet the limited gift must still be requested again.
  expect(update).toHaveBeenCalledOnce();

  PayInfo.limitGift = null;
  PayInfo.firstChargeData = null;
  // The exchange stays listed, but 10 goods instead of 11 no longer make it due. With the other
  // offers cleared too, only the shop is left, which is due without any condition.
  GoodsInfoDataCache.setGoodsInfoByID(GOODS_TYPE_GIFT, 10, false);
  game.isShowJiu = 0;
  director.step(0.5);
  table.press();
  table.release();
  director.step(0.3);
  expect(closeAll()).toEqual(['shopLayer']);
});

test('an idle player is asked after three minutes, and leaves the room if he doesn’t answer', () => {
  // `IdleWatch` asks for the system once, in `onLoad`, so the setting is needed only while the
  // table opens.
  settings.system = 'android';
  const table = openTable();
  settings.system = 'browser';
  const question = () => director.stage.getComponentsInChildren(timeoutLayer)[0];
  director.step(179);
  table.press();
  table.release();
  director.step(179);
  // 358 seconds have passed in all, but only 179 since the last shot, which is below the limit of
  // 180.
  expect(question()).toBeUndefined();
  director.step(1.1);
  expect(question()!.contentLabel.text).toBe('长时间未操作，即将退出游戏(10)');
  director.step(0.5);
  goBack();
  director.step(179);
  // Closing the question starts the full wait again, so another 179 seconds bring nothing.
  expect(question()).toBeUndefined();
  director.step(1.1);
  table.sentMessages('UserStandUp');
  // The countdown stands still while the player can't see it.
  presence.hide();
  for (let second = 0; second < 20; second++) director.step(1);
  presence.show();
  // The 20 hidden seconds must not count, so these ten alone take the countdown from 10 to 0.
  for (let second = 0; second < 10; second++) director.step(1);
  expect(question()!.contentLabel.text).toBe('长时间未操作，即将退出游戏(0)');
  expect(table.sentMessages('UserStandUp').length).toBe(1);
  expect(question()!.btnClose.active).toBe(true);
  // After the countdown the popup can still be closed by going back.
  goBack();
  expect(question()!.isValid).toBe(false);
});
