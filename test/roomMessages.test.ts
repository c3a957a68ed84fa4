/*
 * Delivers single server messages to the client's models and checks what they hold afterwards,
 * without opening a room. The first table pairs a delivery with the state it should leave. The
 * second goes the other way: it calls a model's send method, catches the encoded bytes at
 * GameConnection and decodes them. The longer tests below send several messages in a row, because
 * there the order matters. The models are set up once and shared, so state left by one case is
 * visible to the next, and tests that depend on a clean start prepare it themselves.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { PropertyInfo } from '~/app/outside/PropertyInfo';
import { TaskInfo } from '~/app/outside/TaskInfo';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { HongBaoFanBeiInfo } from '~/common/datamodel/game/HongBaoFanBeiInfo';
import { RequestUserInfoListDataCache } from '~/common/datamodel/game/RequestUserInfoListDataCache';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { newUserRecord } from '~/common/datamodel/game/roomUsers';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { CMD_FISH } from '~/common/define/CMD_FISH';
import { CMD_GAME } from '~/common/define/CMD_GAME';
import { GOODS_TYPE_COIN } from '~/common/define/goods';
import { NO_SEAT } from '~/common/define/seats';
import type { FromServer, ToServer } from '~/common/net/commands';
import { TO_SERVER } from '~/common/net/commands';
import { GameConnection } from '~/common/net/connections';
import { decode, loadSchemas, type Sent } from '~/common/net/ProtoBuilder';
import { game } from '~/config/state';
import { clock } from '~/engine/clock';
import { BindTool } from '~/engine/observable';
import { arrive } from './help/arrive';

beforeAll(() => {
  loadSchemas();
  for (const model of [FishInfo, GameGoodsInfo, HongBaoFanBeiInfo, PropertyInfo, RoomInfo, TableInfo, TaskInfo]) {
    model.init();
  }
  DataManager.init();
});

// A row holds a name, the delivery, a way to read the result and the fields expected in it. The
// rows depend on their order: the move of an impossible chair expects a length of 1, which is the
// entry that the row before it made for chair 0.
test.each<[string, () => void, () => unknown, object]>([
  [
    'a catch: a supply crate without a weapon contains the first one, and the critical mark is renamed',
    () =>
      arrive(CMD_FISH.CATCH_FISH, {
        chairID: 1,
        fishID: 7,
        fishKind: 3,
        fishScore: 400,
        fishMulti: 4,
        baojiNum: true,
      }),
    () => FishInfo.catchFish,
    { bCrit: true, fireSupply: 1, wordNum: 0, midautumnPool: 0, catchFishGoodsItem: [] },
  ],
  [
    'the configuration: all multiples are at least 100',
    () =>
      arrive(CMD_FISH.GAME_CONFIG, {
        bulletMultipleMin: 10,
        bulletMultipleMax: 1000,
        bombRangeWidth: 0,
        bombRangeHeight: 0,
      }),
    () => FishInfo.gameConfig,
    { bulletMultipleMin: 100, bulletMultipleMax: 1000 },
  ],
  [
    'a move without a chair',
    () => arrive(CMD_FISH.MOVE_BULLET, { x: 5 }),
    () => FishInfo.userFortPosInfoList[0]?.value,
    { chairId: 0, x: 5, y: 0 },
  ],
  [
    "a move of a chair that doesn't exist",
    () => arrive(CMD_FISH.MOVE_BULLET, { chairId: 2 ** 31 - 1, x: 5 }),
    () => ({ length: FishInfo.userFortPosInfoList.length }),
    { length: 1 },
  ],
  [
    'a number of pages in the billions',
    () => {
      RequestUserInfoListDataCache.startMonitor();
      // The count is the largest unsigned number of 32 bits. A list sized by it would need
      // 4294967295 entries, so the model stops at 1000.
      arrive(CMD_GAME.USER_INFO_LIST, { list: [], userInfoListIndex: 1, userInfoListCount: 2 ** 32 - 1 });
    },
    () => ({ length: RequestUserInfoListDataCache._requestDataList.length }),
    { length: 1000 },
  ],
  [
    'a code that had two meanings',
    () => arrive(CMD_FISH.CATCH_SWEEP_FISH_NOTIFY, { chairID: 2, status: 1 }),
    () => FishInfo.MeteorStatus,
    { chairID: 2, status: 1, stoneNum: 0 },
  ],
  [
    'the shots for an envelope',
    () => arrive(CMD_FISH.QUERY_GUN_LEVE, { needBulletNum: 50, cdTime: 30 }),
    () => game,
    { PaoCount: 50 },
  ],
  [
    "the cannon's next level, which a message about the envelope leaves out",
    () => {
      arrive(CMD_FISH.QUERY_GUN_LEVE, { nextMultiple: 700, needStrong: 9, phoenixBulletNum: 40, cdTime: 30 });
      // Both messages have the same code, but this one has only the fields about the envelope. If
      // it replaced gunLevel as a whole, the 700, 9 and 40 from the message before would be lost.
      arrive(CMD_FISH.QUERY_GUN_LEVE, { needBulletNum: 50, cdTime: 30 });
    },
    () => FishInfo.gunLevel,
    { nextMultiple: 700, needStrong: 9, phoenixBulletNum: 40 },
  ],
  [
    'an empty message as an opened, empty envelope',
    () => arrive(CMD_FISH.OPEN_HONGBAO),
    () => FishInfo.hongbaoInfo,
    { code: 0, bulletNum: 0, num: 0 },
  ],
  [
    'the doubling game, with renamed fields',
    () =>
      arrive(CMD_FISH.HONGBAO_DOUBLE_INIT, {
        curNum: 50,
        curPot: 9,
        luckPlayerName: 'A',
        luckPlayerNum: 3,
        faceID: 2,
      }),
    () => HongBaoFanBeiInfo.hongBaoDoubleInit,
    { curNum: 50, luckerName: 'A', luckerNum: 3, luckerFaceId: 2, luckerPlatformFace: '' },
  ],
  [
    'a seat without a code as success',
    () => arrive(CMD_GAME.USER_SITDOWN),
    () => TableInfo,
    { userSitDownResult: true, userSitDownResultCode: 0 },
  ],
  [
    'a seat with code 0 as success',
    () => {
      // The row before leaves this true. Without the reset, the case would pass even if code 0
      // were ignored.
      TableInfo.userSitDownResult = false;
      arrive(CMD_GAME.USER_SITDOWN, { code: 0 });
    },
    () => TableInfo,
    { userSitDownResult: true, userSitDownResultCode: 0 },
  ],
  [
    'a seat with code 1 as a refusal',
    () => arrive(CMD_GAME.USER_SITDOWN, { code: 1 }),
    () => TableInfo,
    { userSitDownResultCode: 1 },
  ],
  [
    'a refusal for an unknown reason',
    () => arrive(CMD_GAME.LOGIN, { code: 99, msg: '' }),
    () => RoomInfo,
    { loginResult: false, loginResultCode: 99 },
  ],
  [
    'a VIP level of at most 9',
    () => arrive(CMD_GAME.GAME_PUSH_USER_INFO, { userId: 5, memberOrder: 12 }),
    () => GameGoodsInfo.pushUserInfo,
    { userId: 5, memberOrder: 9 },
  ],
  [
    'a task without a time',
    () =>
      arrive(CMD_GAME.TASK, {
        taskType: 3,
        taskID: 1,
        code: 0,
        limitFashShoot: 0,
        limitAutoShoot: 0,
        limitFortLevel: 0,
        limitFortMulti: 0,
      }),
    () => TaskInfo.guideBossTaskInfoList,
    { taskID: 1, taskLeftTime: 0 },
  ],
  [
    'a property with 1 for success',
    () => arrive(CMD_GAME.USE_PROPERTY, { code: 8, propertyID: 1 }),
    () => PropertyInfo,
    { usePropertyParam: null, usePropertyResult: expect.objectContaining({ code: 8 }) },
  ],
])('receives %s', (_, deliver, held, expected) => {
  deliver();
  // The state is read after the delivery, since a model may put a new object in place of the old
  // one. Fields of an object that aren't listed in the row aren't compared.
  expect(held()).toMatchObject(expected);
});

// The expected values show the conversions. Fractions are rounded down, not cut off: 100.7 becomes
// 100, but -20.2 becomes -21. The text '30' arrives as the number 30, and a combo that is
// undefined reads back as 0.
test.each<[keyof ToServer, () => void, object]>([
  [
    CMD_FISH.USER_FIRE,
    () => FishInfo.sendUserFireRequest(0, 0, 0, 500, [], -1),
    { bulletKind: 1, bulletID: 1, angle: 0, lockFishID: -1, chairID: 5 },
  ],
  [CMD_FISH.METEOR_STATUS, () => FishInfo.sendMeteorStart(100.7, -20.2), { posX: 100, posY: -21 }],
  [
    CMD_FISH.MONEYTREE_NOTICE,
    () => FishInfo.sendMoneyTreeNotice(1, 12.9, undefined, '30'),
    { clickNum: 12, combo: 0, gold: 30 },
  ],
  [
    CMD_GAME.USER_SITDOWN,
    () => TableInfo.sendUserSitdownRequest(NO_SEAT, NO_SEAT, '', 0, 0),
    { tableID: NO_SEAT, needVipLv: 0, multipleLv: 100, roomType: 0 },
  ],
  [CMD_GAME.TASK_SYNCHRONIZATION_TIME, () => TaskInfo.sendTaskSynchronizationTimeRequest(), { taskType: 1 }],
])('sends %i', (code, send, expected) => {
  // Replaced so that nothing needs a connection. The second argument of the call is the encoded
  // message, which the schema for its code can decode again.
  const sendCmd = vi.spyOn(GameConnection, 'sendCmd').mockReturnValue();
  send();
  expect(decode(TO_SERVER[code], sendCmd.mock.calls[0]![1])).toMatchObject(expected);
  sendCmd.mockRestore();
});

test("a refused upgrade leaves the cannon's level", () => {
  DataManager.getMyUserInfo().gunLevel = 700;
  const listener = vi.fn();
  const handle = BindTool.bind(FishInfo, 'paoLv', listener);
  // The refusal brings no level. Taken for a success, it would overwrite the 700.
  arrive(CMD_FISH.UP_GUN_LEVEL, { code: 3 });
  expect(listener).not.toHaveBeenCalled();
  expect(DataManager.getMyUserInfo().gunLevel).toBe(700);
  // Without a code, the upgrade counts as granted, and its level goes into the player's record.
  arrive(CMD_FISH.UP_GUN_LEVEL, { level: 800 });
  expect(DataManager.getMyUserInfo().gunLevel).toBe(800);
  BindTool.unbind(handle);
});

test('a chair keeps the multiple of its first shot, and the last look of its cannon that was sent', () => {
  // The first cost given for a chair wins, so one left from before would hide the 300.
  FishInfo.clearFortInfoData();
  FishInfo.gameScenceSetUserFortInfo(2, 300);
  FishInfo.gameScenceSetUserFortInfo(2, 500);
  for (const [fortOption, fortLevel] of [
    [3, 2],
    [0, 5],
  ] as const) {
    // The second message has fortOption 0, which doesn't replace the 3, while the level goes from
    // 2 to 5. The result therefore mixes both messages.
    arrive(CMD_FISH.USER_FORT, { chairID: 2, fortOption, fortLevel });
  }
  expect(FishInfo.getChairIDFortInfo(2)).toEqual({ chairID: 2, cost: 300, fortOption: 3, fortLevel: 5 });
});

test('a user’s record is updated in place', () => {
  // By default a user sits at table 4, in the chair with his own number. The third argument of a
  // case overrides single fields.
  const user = (userID: number, more = {}): Sent<FromServer[typeof CMD_GAME.USER_INFO]> => ({
    ...newUserRecord(),
    userID,
    tableID: 4,
    chairID: userID,
    userStatus: 5,
    ...more,
  });
  const sendPage = (list: Sent<FromServer[typeof CMD_GAME.USER_INFO]>[]) => {
    // Page 1 of 1, so the list is complete with this message.
    arrive(CMD_GAME.USER_INFO_LIST, { list, userInfoListIndex: 1, userInfoListCount: 1 });
  };
  // User 1 is the own player from here on. His table, 4, decides who belongs in tableInfo.
  AccountInfo.userId = 1;
  DataManager.initGameData();
  RoomInfo.clearUserInfoList();
  arrive(CMD_GAME.USER_INFO, user(1));
  sendPage([user(2), user(3, { tableID: 9 })]);
  // This reference is kept through the following messages. If the model replaced the record, the
  // checks on other would still see the old values.
  const other = DataManager.getUserInfoByUserID(2)!;
  // User 3 was in the same page but sits at table 9, so he is left out.
  expect(DataManager.tableInfo.map(({ userID }) => userID)).toEqual([1, 2]);

  // Rooms may leave out the signature, which the hall has sent.
  AccountInfo.underwrite = 'hi';
  // A record can come in a page or alone. The signature has to survive both ways.
  sendPage([user(1)]);
  arrive(CMD_GAME.USER_INFO, user(1));
  expect(DataManager.getMyUserInfo().signature).toBe('hi');

  sendPage([user(2, { gold: 70 })]);
  expect(other.gold).toBe(70);
  const away = { userID: 2, tableID: NO_SEAT, chairID: NO_SEAT, userStatus: 1 };
  arrive(CMD_GAME.USER_STATUS, away);
  // Who leaves the table drops out of tableInfo, but his record stays and is updated.
  expect(other.tableID).toBe(NO_SEAT);
  expect(DataManager.tableInfo.map(({ userID }) => userID)).toEqual([1]);

  // The message that the last player left his chair may have gone to others only.
  for (const userID of [5, 6]) arrive(CMD_GAME.USER_INFO, user(userID, { chairID: 3 }));
  // Both claimed chair 3. The later one keeps it, and 5 is dropped.
  expect(DataManager.tableInfo.map(({ userID }) => userID)).toEqual([1, 6]);

  // A late message names the chair that its user has left. The own player sits there now.
  arrive(CMD_GAME.USER_STATUS, { userID: 6, tableID: 4, chairID: 1, userStatus: 1 });
  // User 6 is gone from chair 3, although the message named chair 1. Removal goes by the user; by
  // the chair, it would have hit the own player.
  expect(DataManager.tableInfo.map(({ userID }) => userID)).toEqual([1]);

  // Some servers have no status at all for who has left.
  arrive(CMD_GAME.USER_INFO, user(7, { chairID: 2 }));
  // Table and chair are still those where he sat, so the status 0 alone has to remove him.
  arrive(CMD_GAME.USER_STATUS, { userID: 7, tableID: 4, chairID: 2, userStatus: 0 });
  expect(DataManager.tableInfo.map(({ userID }) => userID)).toEqual([1]);

  // So may their records.
  arrive(CMD_GAME.USER_INFO, user(8, { chairID: 1, userStatus: 1 }));
  sendPage([user(9, { chairID: 1, userStatus: 0 })]);
  // Neither 8 nor 9 takes chair 1 from the own player. A later record wins a chair only if its
  // status says that its user is seated, as with 5 and 6 above.
  expect(DataManager.tableInfo.map(({ userID }) => userID)).toEqual([1]);

  // An outdated message says that the own player has left. The answer to his request for a seat corrects it.
  arrive(CMD_GAME.USER_STATUS, { userID: 1, tableID: NO_SEAT, chairID: NO_SEAT, userStatus: 1 });
  expect(DataManager.tableInfo).toEqual([]);
  // Even an answer with code 1 puts the own player back at his table and chair.
  arrive(CMD_GAME.USER_SITDOWN, { code: 1 });
  expect(DataManager.tableInfo).toMatchObject([{ userID: 1, chairID: 1 }]);
});

test("the room's record of the player can raise his VIP level, whose own message may have been lost", () => {
  AccountInfo.userId = 1;
  AccountInfo.menberOrder = 2;
  // Each step starts from the level the last one left: 1 doesn't lower the 2, 3 raises it, and 12
  // is cut to 9.
  const levels = [1, 3, 12].map((memberOrder) => {
    arrive(CMD_GAME.USER_INFO, { ...newUserRecord(), userID: 1, memberOrder });
    return AccountInfo.menberOrder;
  });
  expect(levels).toEqual([2, 3, 9]);
  // The account is shared with the tests that follow, so the level is set back.
  AccountInfo.menberOrder = 0;
});

test("a list of goods doesn't include the shots fired since it was requested", () => {
  // Returns the count the model holds after the list, which is the server's count less the shots
  // it can't know of yet.
  const deliver = (goodsCount: number) => {
    const Item = [{ goodsID: GOODS_TYPE_COIN, goodsCount, useTime: 0 }];
    arrive(CMD_GAME.GAME_GOODS_LIST_INFO, { Item });
    return GameGoodsInfo.goodsListInfo[0]!.goodsCount;
  };
  // Spent before the request, so the server's answer already includes it and it must not be
  // subtracted again.
  GameGoodsInfo.spend(1000);
  GameGoodsInfo.sendGoodslistInfoRequest();
  GameGoodsInfo.spend(300);
  // Only the 300 spent after the request come off: 5000 - 300 = 4700.
  expect(deliver(5000)).toBe(4700);
  GameGoodsInfo.spend(300);
  // No request is open here, so the list is taken as it is, despite the 300 just spent.
  expect(deliver(5000)).toBe(5000);

  // If two lists are on their way, the second includes the shots fired before it was requested.
  GameGoodsInfo.sendGoodslistInfoRequest();
  GameGoodsInfo.spend(100);
  GameGoodsInfo.sendGoodslistInfoRequest();
  GameGoodsInfo.spend(20);
  // The first list lacks both amounts, 5000 - 100 - 20. The second was requested after the 100, so
  // only 20 come off 4900. Both give 4880.
  expect([deliver(5000), deliver(4900)]).toEqual([4880, 4880]);

  // A lost list changes nothing in the next one.
  GameGoodsInfo.sendGoodslistInfoRequest();
  GameGoodsInfo.spend(100);
  // After these five seconds the first request no longer counts. If it did, the next list would be
  // taken for its answer, and 120 would come off instead of 20, giving 4660.
  clock.advance(5);
  GameGoodsInfo.sendGoodslistInfoRequest();
  GameGoodsInfo.spend(20);
  expect(deliver(4780)).toBe(4760);
});
