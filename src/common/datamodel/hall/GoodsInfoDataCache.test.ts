/*
 * Checks how the player's counts follow the hall's lists, single goods and changes, and which of
 * them reach `AccountInfo`. The tests set fields of `HallGoodsInfo` directly, which runs the
 * handlers bound in `GoodsInfoDataCache.init` at once, so counts can be read on the next line.
 * Only the test of repeated requests also lets messages arrive. The models are shared by all
 * tests: `beforeAll` binds them once, and `beforeEach` puts four counts back to 100.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { clock } from '~/engine/clock';
import { BindTool } from '~/engine/observable';
import { pictureOf } from '~/engine/resources';
import { arrive } from '../../../../test/help/arrive';
import { CMD_HALL } from '../../define/CMD_HALL';
import { HallConnection } from '../../net/connections';
import { loadSchemas } from '../../net/ProtoBuilder';
import { AccountInfo } from './AccountInfo';
import { GoodsInfoDataCache } from './GoodsInfoDataCache';
import { HallGoodsInfo, type OffsetGoods } from './HallGoodsInfo';

const count = (id: number) => GoodsInfoDataCache.getGoodsInfoByID(id).goodsCount;

beforeAll(async () => {
  AccountInfo.setUserId(7);
  GoodsInfoDataCache.init();
  // After a fast login, counts arrive before the table of goods is loaded.
  GoodsInfoDataCache.setGoodsInfoByID(1001, 500);
  GoodsInfoDataCache.setGoodsInfoByID(5, 3);
  await vi.waitUntil(() => GoodsInfoDataCache.getGoodsInfoByID(1001).goodsName === '金币');
  expect([count(1001), count(5), AccountInfo.score]).toEqual([500, 3, 500]);
});
beforeEach(() => {
  GoodsInfoDataCache.resetFields();
  // The setter also copies the first three counts to `AccountInfo`, so both sides start at 100.
  for (const id of [1001, 1002, 1003, 1201]) GoodsInfoDataCache.setGoodsInfoByID(id, 100);
});

const change = (part: Partial<OffsetGoods>): OffsetGoods => ({
  tp: 0,
  userId: 7,
  goodsInfoList: [],
  gold: 5,
  gift: 0,
  present: -30,
  ...part,
});
const item = (goodsID: number, goodsCount: number, useTime = 0) => ({ goodsID, goodsCount, overTime: 0, useTime });

// Counts are in the order 1001, 1002, 1003, 1201. The base change has gold 5, gift 0 and present
// -30, which turns 100 each into 105, 100 and 70.
test.each([
  ['adds granted goods and subtracts spent ones', {}, [105, 100, 70, 100]],
  ['adds single goods', { goodsInfoList: [item(1201, 3)] }, [105, 100, 70, 103]],
  ['belongs to the player if it names nobody', { userId: 0 }, [105, 100, 70, 100]],
  ['is ignored if the room has counted it already', { tp: 55 }, [100, 100, 100, 100]],
  ['is ignored if it belongs to somebody else', { userId: 8 }, [100, 100, 100, 100]],
])('a change of goods %s', (_, part, expected) => {
  HallGoodsInfo.setOffsetGoodsInfo(change(part));
  expect([1001, 1002, 1003, 1201].map(count)).toEqual(expected);
  expect([AccountInfo.score, AccountInfo.gift, AccountInfo.present]).toEqual(expected.slice(0, 3));
});

test('a list that may have been made before the latest change is requested once more', () => {
  loadSchemas();
  HallGoodsInfo.init();
  const sent = vi.spyOn(HallConnection, 'send').mockImplementation(() => {});
  HallGoodsInfo.sendGoodslistInfoRequest();
  // Somebody else's change leaves `isListOld` false, so the next list is accepted without a second
  // request.
  HallGoodsInfo.setOffsetGoodsInfo(change({ userId: 8 }));
  const receive = (coins: number) => {
    arrive(CMD_HALL.HALL_GOODS_LIST_INFO, { Item: [item(1001, coins)] });
    return sent.mock.calls.length;
  };
  expect(receive(100)).toBe(1);
  const reports = [
    () => HallGoodsInfo.setOffsetGoodsInfo(change({})),
    () => HallGoodsInfo.setGoodsInfo(item(1001, 105)),
    () => arrive(CMD_HALL.USER_SCORE, { gold: 105 }),
  ];
  for (const [index, report] of reports.entries()) {
    report();
    // The first list finds `isListOld` set and is requested again, which clears the flag, so the
    // second list ends the row. For index 0 the total goes from 1 to 2 and stays there.
    expect([receive(100), receive(105)]).toEqual([index + 2, index + 2]);
  }
  // This server reports a change with each list.
  sent.mockImplementation(() => {
    HallGoodsInfo.setOffsetGoodsInfo(change({}));
    receive(105);
  });
  HallGoodsInfo.sendGoodslistInfoRequest();
  // Four requests were sent before. Now each answer finds the list old again, so one request is
  // repeated three times until `MOST_REPEATS` ends the row, 8 in total. Without that limit the
  // calls would recurse endlessly.
  expect(sent.mock.calls.length).toBeLessThan(11);
  sent.mockRestore();
});

test('a list sets only the goods that it contains, even those without a name', () => {
  HallGoodsInfo.setGoodsListInfo([item(1002, 0), item(77, 4)]);
  // A 0 in a list is a real count, while 1001 is missing there and keeps its 100.
  expect([1001, 1002, 77].map(count)).toEqual([100, 0, 4]);
  expect(AccountInfo.gift).toBe(0);
});

test("while a room is open, a list from the hall doesn't change the coins and vouchers that the seat counts", () => {
  GoodsInfoDataCache.setIsGame(true);
  HallGoodsInfo.setGoodsListInfo([1001, 1002, 1003, 1201].map((id) => item(id, 4)));
  expect([1001, 1002, 1003, 1201].map(count)).toEqual([100, 4, 100, 4]);
});

test('the own seat sets its coins without an event', () => {
  // `beforeEach` has left this true, so only a cleared flag can show that no event follows.
  GoodsInfoDataCache.refreshGoods = false;
  GoodsInfoDataCache.setGoodsInfoByID(1001, 42, false);
  expect([count(1001), AccountInfo.score, GoodsInfoDataCache.refreshGoods]).toEqual([42, 100, false]);
});

test('registered goods have their own events', () => {
  const events: string[] = [];
  for (let time = 0; time < 2; time++) GoodsInfoDataCache.bindRegisterGoodsList([1201]);
  for (const field of ['1201', '1202'] as const)
    BindTool.bind(GoodsInfoDataCache, field, ({ value }) => events.push(`${field} ${value}`));
  GoodsInfoDataCache.setGoodsInfoByID(1201, 5);
  GoodsInfoDataCache.setGoodsInfoByID(1202, 5);
  HallGoodsInfo.setGoodsListInfo([item(1201, 4), item(1202, 4)]);
  // The second event fires although the value was true already. 1202 was not registered, so its
  // binding stays silent.
  expect(events).toEqual(['1201 true', '1201 true']);
});

test('all goods have pictures', () => {
  const goods = Object.values(GoodsInfoDataCache.getGoodsInfoList()).flatMap((one) => one ?? []);
  const pictures = goods.flatMap(({ goodsIcon, goodsBigIcon, goodsBg }) => [goodsIcon, goodsBigIcon, goodsBg]);
  expect(pictures.filter((picture) => !pictureOf(`hall/goods/${picture}`))).toEqual([]);
});

test('a returned record is a copy', () => {
  GoodsInfoDataCache.getGoodsInfoByID(1201).goodsCount = 1;
  expect(count(1201)).toBe(100);
});

test("timed goods run out, endless ones don't", () => {
  const left = () => [1211, 1201, 1110].map((id) => GoodsInfoDataCache.getGoodsInfoByID(id).useTime);
  HallGoodsInfo.setGoodsListInfo([item(1211, 1, 3), item(1201, 1, 3), item(1110, 1, -1)]);
  clock.advance(2);
  expect(left()).toEqual([1, 3, -1]);
  // Five more seconds pass with only one left, which shows that the count stops at 0.
  clock.advance(5);
  expect(left()).toEqual([0, 3, -1]);
});

test('the room may request the whole list once in five seconds', () => {
  // Lets the period that began in `init` pass, so that the first call below succeeds.
  clock.advance(5);
  const asked = Array.from({ length: 12 }, () => {
    clock.advance(1);
    return GoodsInfoDataCache.cheackIsResquestGoodsInfo();
  });
  // Calls come at seconds 1 to 12, and those at 1, 6 and 11 succeed.
  expect(asked.filter(Boolean)).toHaveLength(3);
});
