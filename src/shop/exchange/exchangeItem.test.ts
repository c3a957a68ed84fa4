/*
 * Tests what a tap on an offer leads to and how offers are listed, proposed and labelled. tapOn
 * builds a real tile on a fake screen that writes down its calls, and returns them together with
 * the tips and windows the player would see. The tests share global state, such as the account,
 * the settings and the session, which is set anew before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import {
  EXCHANGE_FOR_COINS,
  type ExchangeItem,
  HallExternInfo,
  NOVICE_TICKET,
} from '~/common/datamodel/hall/HallExternInfo';
import '~/app/program';
import { buildPrefab, showPopNormalWindow, showTips } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { online, session } from '~/config/state';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { type HttpRequest, ports } from '~/engine/ports';
import { coinOffer } from './gameExchange';
import { pictureOf, proposals, shownOffers, stockMark } from './offers';
import { noticeText } from './records';
import { offerOf, screenAt } from './samples';

beforeEach(() => {
  director.runScene(new Node('scene'));
  Object.assign(settings, { system: 'browser' });
  session.MyUserInfo.isRealName = true;
  AccountInfo.bindingInfo = false;
  // The sample offer asks for a VIP level above 0 and at most 2, so this player can take it, and a
  // tap on it includes the name check.
  AccountInfo.menberOrder = 2;
  // Forgets the recorded calls only before each test. A second tap within one test would report
  // the tips of the first again.
  vi.clearAllMocks();
});

/** Taps an offer. Returns what was opened, then the messages to the player. */
async function tapOn(state: Partial<ExchangeItem>, isAllowed = true) {
  const led: string[] = [];
  const screen = {
    ...screenAt(director.scene!),
    isAllowClickExchange: isAllowed,
    onClickType: (offer?: ExchangeItem) => void led.push(offer ? 'confirm' : 'none'),
    bindPhone: () => void led.push('phone'),
    realName: () => void led.push('name'),
  };
  const tile = buildPrefab('exchangeItem')!;
  tile.setData(screen, offerOf(state));
  tile.onClick();
  // Lets the promises of the name check settle before the results are read.
  await new Promise(setImmediate);
  const windows = vi
    .mocked(showPopNormalWindow)
    .mock.calls.map(([{ contentText }]) => contentText!.replace(/<.*?>/g, ''));
  // Grouped by kind and not by time: screen calls, then tips, then windows without their colour
  // tags.
  return [...led, ...vi.mocked(showTips).mock.calls.map(([tip]) => tip), ...windows];
}

// The player has VIP 2. The case with VIP 3 and no stock shows that the level is checked before
// the stock. Coins ignore the level, so VIP 9 doesn't stop them.
test.each<[string, Partial<ExchangeItem>, string[]]>([
  ['available', {}, ['confirm']],
  ['his VIP level is too low', { vipLowest: 3, leftNum: 0 }, ['VIP等级不足VIP3,请充值提升VIP等级']],
  ['no stock', { leftNum: 0 }, ['none', '机长您来晚了，今日该红包已被兑换完']],
  ['his own share is used up', { selfLeftNum: 0 }, ['none', '机长您来晚了，今日该红包已被兑换完']],
  ['coins', { goodType: EXCHANGE_FOR_COINS, vipLowest: 9 }, ['confirm']],
  ['coins without stock', { goodType: EXCHANGE_FOR_COINS, leftNum: 0 }, ['今日库存不足']],
  ['the ticket, with unfinished tasks', { id: NOVICE_TICKET }, ['100元兑换券不足，快完成任务领取吧~']],
  ['the ticket', { id: NOVICE_TICKET, finish7DayTask: true }, ['confirm']],
])('a tap on an offer opens the next step or says why not: %s', async (_, state, led) => {
  expect(await tapOn(state)).toEqual(led);
});

test('money needs a bound phone on Android, and a proven name from VIP 1 on', async () => {
  // While the screen doesn't allow taps, nothing happens at all.
  expect(await tapOn({}, false)).toEqual([]);
  settings.system = 'android';
  expect(await tapOn({ vipLowest: 0 })).toEqual(['none', 'phone']);
  AccountInfo.bindingInfo = true;
  session.MyUserInfo.isRealName = false;
  // An offer for VIP 0 skips the name check, so the unproven name doesn't matter.
  expect(await tapOn({ vipLowest: 0 })).toEqual(['confirm']);
  // The first answer demands a proven name, the second doesn't, and the third is an error, after
  // which the player may go on.
  const answers = [
    { code: 0, is_exchange_card: '1', exchange: 1 },
    { code: 0, is_exchange_card: 0, exchange: 0 },
    { code: 3, msg: '?' },
  ];
  const asked = vi.spyOn(ports, 'request').mockImplementation(async (_: HttpRequest) => ({
    status: 200,
    text: JSON.stringify(answers.shift()),
  }));
  const led: unknown[] = [];
  // The count is taken once at the start, because each request removes an answer. Comparing with
  // the shrinking length would end the loop after two taps.
  for (let left = answers.length; left > 0; left--) led.push(await tapOn({}), online.exchange);
  expect(led).toEqual([['name'], true, ['confirm'], false, ['confirm'], false]);
  // Clearing the mocks would leave the fake request in place for later tests.
  asked.mockRestore();
});

test('the picture of an offer follows its price, and its mark the stock', () => {
  const coins = { goodType: EXCHANGE_FOR_COINS };
  const pictures = [{ price: 499 }, { price: 500 }, { price: 10_000 }, { ...coins, price: 50_000 }];
  expect(pictures.map((state) => pictureOf(offerOf(state)))).toEqual([
    'hall/exchangeNew/icon_1',
    'hall/exchangeNew/icon_2',
    'hall/exchangeNew/icon_5',
    'hall/shop/gold6',
  ]);
  // 30 left already counts as scarce, 31 as plenty.
  expect([31, 30, 0].map((leftNum) => stockMark(offerOf({ leftNum })).text)).toEqual(['充足', '紧张', '抢光']);
});

test('players see the offers for their level and a few above, and the best ones are proposed', () => {
  const forLife = { dayType: 2, limitDays: 2, vipLowest: 0 };
  HallExternInfo.BackQueryExchangeItem = [
    offerOf({ id: 1, ...forLife, price: 30 }),
    offerOf({ id: 2, ...forLife, price: 20 }),
    offerOf({ id: 3, ...forLife, price: 10, selfUseNum: 2 }),
    offerOf({ id: 4, price: 5 }),
    offerOf({ id: 5, vipLowest: 3, price: 100 }),
    offerOf({ id: 6, vipLowest: 3, price: 200 }),
    offerOf({ id: 7, vipLowest: 7 }),
    offerOf({ id: 8, dayType: 3 }),
    offerOf({ id: NOVICE_TICKET, ...forLife, price: 0 }),
    ...[500, 100, 1000].map((price) => offerOf({ id: price, goodType: EXCHANGE_FOR_COINS, price })),
    offerOf({ id: 550, goodType: EXCHANGE_FOR_COINS, price: 550, vipLowest: 3 }),
    offerOf({ id: 560, goodType: EXCHANGE_FOR_COINS, price: 560, selfLeftNum: 0 }),
  ];
  // Offer 3 is gone because both of its 2 uses are spent, 7 because its level is too far above 2.
  // The order of the list is kept.
  expect(shownOffers(1, 2).map(({ id }) => id)).toEqual([1, 2, 4, 5, 6, NOVICE_TICKET]);
  expect(shownOffers(2, 0).map(({ id }) => id)).toEqual([500, 100, 1000, 550, 560]);
  const proposed = (vouchers: number, level: number) => {
    const { current, next } = proposals(vouchers, level);
    return [current?.id, next?.id];
  };
  // With 50 vouchers offer 2 at 20 wins over offer 1 at 30. With 19 nothing is proposed, not even
  // offer 4 at 5. The next offer is the dearer one of VIP 3, and at VIP 9 there is none.
  expect([proposed(50, 2), proposed(19, 2), proposed(50, 9)]).toEqual([
    [2, 6],
    [undefined, 6],
    [2, undefined],
  ]);
  // The price must be below the vouchers: 500 vouchers lead to the offer at 100, and 100 to none.
  // With 600, the offers at 550 (VIP 3) and 560 (used up) are passed over.
  expect([600, 500, 100].map((vouchers) => coinOffer(vouchers)?.id)).toEqual([500, 100, undefined]);
});

test('names of other players are shown as plain text', () => {
  const read = (userName: string, goodsDesc = 2) =>
    noticeText({ userName, goodsDesc }).replace(/<color.*?>|<\/color>/g, '');
  expect([read('abcdefgh'), read('云端小飞侠们'), read('甲', 0)]).toEqual([
    'abcdef..兑换了2元红包',
    '云端小飞..兑换了2元红包',
    '',
  ]);
  // The invisible character after the bracket keeps a name from being read as markup.
  expect(read('<br/>')).toContain('<\u200bbr/>');
});
