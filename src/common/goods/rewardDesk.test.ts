/*
 * Plays the servers' messages about wins in many orders and with many delays, and checks which
 * reward popups open. Grants, payment notices and answers to claims come in through `arrive`,
 * `director.step` moves the clock, and `shown` reads the popups from the calls of the mocked
 * `showRewardLayer`. The desk remembers wins for 15 seconds (`LATE`), also across tests, so time
 * has to pass between two scenarios before the calls are cleared. Several tests run many scenarios
 * in a loop and collect the results, so that a failure names the timing or place that went wrong.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { arrive } from '../../../test/help/arrive';
import { OWN_CHAIR, openTable } from '../../../test/help/openTable';
import { prepare } from '../../../test/help/visitor';
import { AccountInfo } from '../datamodel/hall/AccountInfo';
import { PayInfo, type PayOrderItem } from '../datamodel/hall/PayInfo';
import { type TaskInfo, TaskSystemInfo } from '../datamodel/hall/TaskSystemInfo';
import { CMD_GAME } from '../define/CMD_GAME';
import { CMD_HALL } from '../define/CMD_HALL';
import { goodsList, totals } from '../define/goods';
import { HallConnection } from '../net/connections';
import { openPrefab, type ScreenName, showRewardLayer, showTips } from '../ui/screens';

beforeAll(() => {
  prepare();
  // Requests go nowhere; the tests play the answers themselves.
  vi.spyOn(HallConnection, 'send').mockImplementation(() => {});
  // The desk drops a room's grant unless its `userId` is the player's own, so the account and the
  // chair must have the same number.
  AccountInfo.userId = OWN_CHAIR;
  // The shop is known: without it, a notice first waits for it.
  PayInfo.orderItemList = [{ id: 1 } as PayOrderItem];
});
beforeEach(() => {
  // Longer than `LATE`, so that no grant or listing of the test before can match a message of this
  // one. Popups that open meanwhile are cleared next.
  director.step(20);
  vi.mocked(showRewardLayer).mockClear();
});

/**
 * Serves both as the list in a message and as the expected popup, so its ids must be in the order
 * in which `shown` sorts them.
 */
const PACK = '1001:300000|1201:2';
/**
 * Has as many coins as `PACK`, so that one equal count isn't enough to tell the two apart.
 */
const LARGER = '1001:300000|1201:5';
const SKIN_PACK = 401;
const SKIN = '6666:-1';

const PLACES = {
  hall() {
    const hall = new Node('hall');
    hall.addChild(new Node('Canvas'));
    director.runScene(hall);
  },
  table: openTable,
};
const CODES = { hall: CMD_HALL.HALL_OFFSET_GOODS, table: CMD_GAME.GAME_OFFSET_GOODS };

/**
 * The coins come in `gold` and not in the list. `grantedGoods` joins both, which makes the grant
 * equal to `PACK`.
 */
const grant = (place: keyof typeof PLACES, userId = OWN_CHAIR, tp = 0) =>
  arrive(CODES[place], {
    tp,
    userId,
    gold: 300_000,
    goodsInfoList: [{ goodsID: 1201, goodsCount: 2, useTime: 0 }],
  });
/**
 * Gives each notice an order of its own, so that two notices stand for two purchases.
 */
let orders = 0;
const notice = (payID = 9999, readResult = 0, itemList = PACK) =>
  arrive(CMD_HALL.PAYMENT_NOTIFY, {
    paymentNotifyItem: [{ payID, orderID: `${++orders}`, readResult, price: 600, itemList }],
  });
const answer = () => arrive(CMD_HALL.DO_DAY_TASK, { code: 0, msg: '', items: PACK });

/** The goods of each popup, as "id:count|id:count". */
const shown = () =>
  vi
    .mocked(showRewardLayer)
    .mock.calls.map(([list]) => list.map(({ goodsID, goodsCount }) => `${goodsID}:${goodsCount}`).sort())
    .map((goods) => goods.join('|'));

/** Seconds until the grant, and until the notice or the answer. One of them may never come. */
const TIMINGS: { report: () => void; grantAt?: number; reportAt?: number }[] = [
  ...[0, 0.3, 2, 12].flatMap((gap) => [
    { report: notice, grantAt: 0, reportAt: gap },
    { report: notice, grantAt: gap, reportAt: 0 },
    { report: answer, grantAt: gap, reportAt: 0 },
  ]),
  ...[0.3, 2].map((gap) => ({ report: answer, grantAt: 0, reportAt: gap })),
  ...[notice, answer].flatMap((report) => [
    { report, grantAt: 0 },
    { report, reportAt: 0 },
  ]),
];

test.each(
  (['hall', 'table'] as const).flatMap((place) =>
    (['open', 'closed', 'covered'] as const).map((state) => [place, state] as const),
  ),
)('%s: a win is shown once, by whatever messages it comes, with its screen %s', (place, state) => {
  const results = TIMINGS.map(({ report, grantAt, reportAt }) => {
    PLACES[place]();
    const screen = openPrefab(report === answer ? 'taskSystemLayer' : 'dayDiscount')!;
    director.step(0.1);
    const task = { id: 7, title: '', curNum: 1, allNum: 1, recvState: 0, items: PACK } as TaskInfo;
    // Opens the claim that the answer belongs to. While it is open, the desk holds back the popup
    // for waiting grants.
    if ('onClickGet' in screen) screen.onClickGet(task, 2, { show() {} } as never);
    if (state === 'closed') screen.node.destroy();
    if (state === 'covered') openPrefab('shopLayer');
    vi.mocked(showRewardLayer).mockClear();
    // The start of a message and of the next span. Each gap in `TIMINGS` must be one of these
    // starts, or its message is not sent. The last span leaves 18 seconds after a message at 12,
    // more than `LATE`, so the next timing starts with nothing remembered.
    for (const [at, next] of [
      [0, 0.3],
      [0.3, 2],
      [2, 12],
      [12, 30],
    ] as const) {
      // If both are due at once, the grant comes first. With a notice at 0.3 it is still waiting
      // and joins the notice's popup; at 2 its own popup has opened, and the notice adds nothing.
      if (at === grantAt) grant(place);
      if (at === reportAt) report();
      director.step(next - at);
    }
    return `grant at ${grantAt}, ${report.name} at ${reportAt}: ${shown().join(' and ')}`;
  });
  // Keeps the timing of each result and expects exactly one popup with the pack behind it.
  expect(results).toEqual(results.map((result) => `${result.split(': ')[0]}: ${PACK}`));
});

// Messages in separate functions are a second apart, longer than `PAUSE`, so their grants get
// separate popups. Two grants in one function share a popup: twice 300000 coins and twice 2 cards.
test.each<[string, (() => unknown)[], string[]]>([
  ['a pack bought twice is shown twice', [() => grant('hall'), notice, () => grant('hall'), notice], [PACK, PACK]],
  [
    'two purchases are shown even if their notices are late',
    [() => grant('hall'), () => grant('hall'), notice, notice],
    [PACK, PACK],
  ],
  [
    'goods that arrive together are added up',
    [
      () => {
        grant('hall');
        grant('hall');
      },
    ],
    ['1001:600000|1201:4'],
  ],
  ['an order that was read long ago is not shown', [() => notice(9999, 1)], []],
  ['goods that the room has already shown are not shown again', [() => grant('hall', OWN_CHAIR, 55)], []],
  ['goods of another player at the table are not shown', [() => grant('table', 1)], []],
  ['a skin is shown, although no grant contains it', [() => grant('table'), () => notice(SKIN_PACK)], [PACK, SKIN]],
])('%s', (_, messages, popups) => {
  PLACES.hall();
  // The coins and cards of this pack equal those of a grant. Once the grant has been shown, the
  // skin is all that is left to show.
  TaskSystemInfo.setSevenNightState({
    isOpen: true,
    getSkinForever: false,
    startTime: 0,
    endTime: 0,
    payID: SKIN_PACK,
    payPrice: 128,
    payGold: 300_000,
    payGift: 0,
    payRewardStr: '1201:2',
    payName: '',
  });
  for (const message of messages) {
    message();
    director.step(1);
  }
  expect(shown()).toEqual(popups);
});

/** A grant of the hall, from a text like "1001:5000|1201:2". */
const granted = (goods: string) => () =>
  arrive(CMD_HALL.HALL_OFFSET_GOODS, {
    userId: OWN_CHAIR,
    goodsInfoList: goodsList(goods).map((item) => ({ ...item, useTime: 0 })),
  });

/** How a server may grant one pack. */
const PARTS = {
  'in one message': [PACK],
  'by kind': ['1001:300000', '1201:2'],
  'by number': ['1001:100000', '1001:200000|1201:2'],
  'with a bonus': ['1001:330000', '1201:2'],
  'with a bonus of its own': ['1001:300000', '1201:2', '1001:30000'],
};

test.each(Object.entries(PARTS))('a pack that the hall grants %s is shown exactly once', (_, parts) => {
  // The sum of the parts and not of `PACK`: with a bonus, 330000 coins must be seen although the
  // report lists 300000.
  const won = totals(parts.flatMap(goodsList));
  const sum = (goods: Map<number, number>) => [...goods].sort().join(' ');
  const wrong: string[] = [];
  for (const report of [notice, answer])
    for (const gap of [0, 0.2, 0.9])
      for (let place = 0; place <= parts.length + 1; place++) {
        PLACES.hall();
        const screen = openPrefab('taskSystemLayer')!;
        director.step(0.1);
        const task = { id: 7, title: '', curNum: 1, allNum: 1, recvState: 0, items: PACK } as TaskInfo;
        if (report === answer) screen.onClickGet(task, 2, { show() {} } as never);
        vi.mocked(showRewardLayer).mockClear();
        // In the last place the report is lost.
        const messages: (() => void)[] = parts.map(granted);
        // Place 0 puts the report before all parts, `parts.length` puts it after them.
        if (place <= parts.length) messages.splice(place, 0, report);
        for (const message of messages) {
          message();
          director.step(gap);
        }
        // Less than `LATE`, so the last resort of a grant, its own timer, can't have opened the
        // popup yet. If the answer is lost, the claim must have ended by now.
        director.step(6);
        // Compares sums, because a pack may be spread over several popups.
        const seen = sum(totals(shown().flatMap(goodsList)));
        if (seen !== sum(won)) wrong.push(`${report.name} in place ${place}, every ${gap} s: ${shown().join(' and ')}`);
        // With the 6 seconds above this makes 18, enough for the desk to forget the pack.
        director.step(12);
      }
  expect(wrong).toEqual([]);
});

// In the second case the 5000 coins are first taken for a part of the pack, which leaves 295000
// due. The full grant then exceeds that by 5000, and these get a popup of their own. In the fifth,
// the pack's grant matches the notice exactly and beats the newer one, which has just the same
// coins. In the last, 3 seconds exceed `NEAR`, so other coins no longer count as a part of the
// pack.
test.each<[string, (() => void)[], string[]]>([
  ['both listed first', [notice, notice, granted(PACK), granted(PACK)], [PACK, PACK]],
  ['one of them only granted', [granted('1001:5000'), notice, granted(PACK)], [PACK, '1001:5000']],
  ['both in one grant', [notice, notice, granted('1001:600000|1201:4')], [PACK, PACK]],
  [
    'both in one grant that comes first',
    [granted('1001:600000|1201:4'), () => director.step(0.5), notice, notice],
    ['1001:600000|1201:4'],
  ],
  [
    'one as large as a part of the other',
    [granted(PACK), () => director.step(1), granted('1001:300000'), notice],
    [PACK, '1001:300000'],
  ],
  [
    'alike, and the second granted first',
    [notice, () => notice(9999, 0, LARGER), () => director.step(3), granted(LARGER), granted(PACK)],
    [PACK, LARGER],
  ],
  ['the first never granted', [notice, () => director.step(3), granted('1001:5000')], [PACK, '1001:5000']],
])('of two rewards close to each other both are shown: %s', (_, messages, popups) => {
  PLACES.hall();
  for (const message of messages) {
    message();
    director.step(0.1);
  }
  director.step(12);
  expect(shown()).toEqual(popups);
});

test('no grant is lost when others follow it closely for a long time', () => {
  PLACES.hall();
  for (let times = 0; times < 30; times++) {
    // The next grant comes after 0.4 seconds, before `PAUSE` is over, and postpones the popup
    // again.
    grant('hall');
    director.step(0.4);
  }
  director.step(12);
  const coins = shown().map((goods) => Number(goods.match(/1001:(\d+)/)![1]));
  // The number of popups is left open; the sum must be 9000000. Without a popup, `reduce` throws
  // on the empty list, and the test fails as well.
  expect(coins.reduce((sum, count) => sum + count)).toBe(30 * 300_000);
});

test.each([
  ['the hall answers later than the room', 5000],
  ['only the totals count them', 0],
])('the rescue popup shows its coins itself, even if %s', (_, gold) => {
  PLACES.table();
  openPrefab('rescueLayer');
  director.step(0.1);
  arrive(CMD_GAME.GAME_OFFSET_GOODS, { userId: OWN_CHAIR, gold: 5000, goodsInfoList: [] });
  // Four times `PAUSE`: the room's grant would be shown by now if nothing held it back for the
  // open screen.
  director.step(2);
  arrive(CMD_HALL.HALL_RECV_BENEFIT, { code: 0, gold, left: 1 });
  arrive(CMD_HALL.HALL_QUERY_BENEFIT, { code: 0, count: 1, gold: 5000, max: 2 });
  director.step(12);
  expect(shown()).toEqual([]);
});

/** Opens the lottery and draws. One draw costs 100 vouchers. */
function startDraw(times: 1 | 10) {
  AccountInfo.menberOrder = 2;
  const lottery = openPrefab('LuckyLottery')!;
  director.step(0.1);
  const wheel = { id: 1, lucky: 0, luckyCapacity: 300, needPresent: 100, needPresent10: 1000, rewardList: [] };
  // The vouchers are just enough for ten draws.
  arrive(CMD_HALL.LUCKY_LOTTERY_INFO, { present: 1000, list: [wheel] });
  if (times === 1) lottery.onClickOnce();
  else lottery.onClickTen();
  return lottery;
}
/**
 * The desk compares answers as text and takes an equal one for a repetition. Another `lucky` makes
 * it a new answer.
 */
function answerDraw(times: 1 | 10, rewardStr: string, lucky = 100) {
  const rewardList = Array.from({ length: times }, () => ({ id: 1, rewardStr }));
  arrive(CMD_HALL.LUCKY_LOTTERY_DONE, { code: 0, msg: '', present: 0, lucky, rewardList });
}
function draw(times: 1 | 10, rewardStr: string) {
  PLACES.hall();
  startDraw(times);
  answerDraw(times, rewardStr);
}

test('a draw is shown once, after its wheel, if the lottery was closed and opened again before the answer', () => {
  PLACES.hall();
  startDraw(1).node.destroy();
  startDraw(1);
  // The server repeats the first answer.
  for (let times = 0; times < 2; times++) answerDraw(1, '1001:50000');
  director.step(0.1);
  // The open lottery shows its win itself, and the popup must not reveal it while the wheel turns.
  expect(shown()).toEqual([]);
  for (let frames = 0; frames < 40; frames++) director.step(0.1);
  expect(shown()).toEqual(['1001:50000']);
  // The other draw has no screen any more.
  answerDraw(1, '1001:50000', 101);
  // Goes to the claim of the closed lottery, so the desk shows it at once, without a step of the
  // clock.
  expect(shown()).toEqual(['1001:50000', '1001:50000']);
});

// A draw costs 100 vouchers, so a win of 300 may be granted as 200 or as 300. Both must settle the
// listed win completely.
test.each([
  ['ten draws whose grant has the sum', 10, '1001:550000', { gold: 5_500_000 }],
  ['vouchers whose grant lacks the price', 1, '1003:300', { present: 200 }],
  ['vouchers whose grant has them all', 1, '1003:300', { present: 300 }],
] as const)('the lottery shows %s once, even if it comes after the answer', (_, times, rewardStr, purse) => {
  draw(times, rewardStr);
  arrive(CMD_HALL.HALL_OFFSET_GOODS, { userId: OWN_CHAIR, ...purse, goodsInfoList: [] });
  director.step(20);
  // Ten equal wins stay ten entries, as the answer lists them, although the grant has their sum.
  expect(shown()).toEqual([Array(times).fill(rewardStr).join('|')]);
});

// A win of 100 at a price of 100 leaves nothing due, so the 200 vouchers can't be a part of it.
test('vouchers from elsewhere are shown, too, if they come after a draw that won only its price back', () => {
  draw(1, '1003:100');
  arrive(CMD_HALL.HALL_OFFSET_GOODS, { userId: OWN_CHAIR, present: 200, goodsInfoList: [] });
  director.step(20);
  expect(shown().sort()).toEqual(['1003:100', '1003:200']);
});

test('a skin and what comes with it are shown together', () => {
  PLACES.table();
  grant('table');
  // Shorter than `PAUSE`: the grant is still waiting and joins the popup of the notice.
  director.step(0.2);
  notice(SKIN_PACK);
  director.step(5);
  expect(shown()).toEqual([`${PACK}|${SKIN}`]);
});

// The popup opens as soon as the message comes. A stone in the gift hides its coins, too.
test.each([
  [{ gold: 500, itemList: '1201:2' }, ['1001:500|1201:2']],
  [{ gold: 500, itemList: '1121:2' }, []],
  [{}, []],
])('the gift %j for a real name is shown as %j', (gift, popups) => {
  arrive(CMD_HALL.REAL_NAME_GIFT, gift);
  expect(shown()).toEqual(popups);
});

test('a gift for a real name is shown once if its coins come much earlier', () => {
  PLACES.hall();
  granted('1001:500')();
  // Long enough for the popup with the coins. The gift then adds just the cards, and their grant
  // matches what is left of it.
  director.step(1);
  arrive(CMD_HALL.REAL_NAME_GIFT, { gold: 500, itemList: '1201:2' });
  granted('1201:2')();
  director.step(12);
  expect(shown()).toEqual(['1001:500', '1201:2']);
});

test('an order that was read long ago changes nothing on the screens that sell', () => {
  PLACES.hall();
  const names: ScreenName[] = [
    'newFirstChargeLayer',
    'weekCardLayer',
    'investPlan',
    'upgradeLevelShop',
    'daojulibao',
    'ExchangeJiayoubaoLayer',
    'hongbaoJiasuLayer',
    'limitGiftLayer',
  ];
  const screens = names.map((name) => ({ name, screen: openPrefab(name) }));
  director.step(0.1);
  vi.mocked(showTips).mockClear();
  notice(9999, 1);
  director.step(1);
  // Compares names, so that a failure tells which screen has closed or didn't open.
  expect(screens.filter(({ screen }) => screen?.isValid).map(({ name }) => name)).toEqual(names);
  expect(showTips).not.toHaveBeenCalled();
});
