import { clock } from '~/engine/clock';
import type { Handle } from '~/engine/events';
import { log } from '~/engine/log';
import { BindTool, observable } from '~/engine/observable';
import { CMD_HALL } from '../../define/CMD_HALL';
import { currencies, GOODS_TYPE_COIN, GOODS_TYPE_GEM, GOODS_TYPE_GIFT, type GoodsCount } from '../../define/goods';
import { HallConnection, receive } from '../../net/connections';
import { loadText, type TableRecord } from '../../tool/table';
import { GameGoodsInfo } from '../game/GameGoodsInfo';
import { AccountInfo } from './AccountInfo';
import { COUNTED_IN_ROOM, type GoodsItem, HallGoodsInfo, type OffsetGoods } from './HallGoodsInfo';

/** A kind of goods, with the player's count. */
export interface GoodsInfo {
  goodsID: number;
  /** Files in "hall/goods/". */
  goodsIcon: string;
  goodsBigIcon: string;
  goodsName: string;
  goodsText: string;
  goodsBg: string;
  goodsDesc: string;
  /** 1: shown in the bag, and with `isEmptyShow` even if the count is 0. */
  isBagShow: number;
  compositingDesc: string;
  useDesc: string;
  useType: number;
  isEquip: number;
  /** 1: `useTime` counts down. */
  isUseTime: number;
  Price: number;
  isEmptyShow: number;
  diamondPrice: number;
  buyCount: number;
  isActivity: number;

  goodsCount: number;
  overTime: number;
  /** Seconds of use left; -1 is endless. */
  useTime: number;
}

/** The record of goods that are in no table. */
const emptyGoods = (goodsID = 0): GoodsInfo => ({
  goodsID,
  goodsIcon: '',
  goodsBigIcon: '',
  goodsName: '',
  goodsText: '',
  goodsBg: '',
  goodsDesc: '',
  isBagShow: 0,
  compositingDesc: '',
  useDesc: '',
  useType: 0,
  isEquip: 0,
  isUseTime: 0,
  Price: 0,
  isEmptyShow: 0,
  diamondPrice: 0,
  buyCount: 0,
  isActivity: 0,
  goodsCount: 0,
  overTime: 0,
  useTime: 0,
});

/** Converts a row of a table to a record of goods. */
function readGoods(row: TableRecord): GoodsInfo {
  const cells = Object.entries(emptyGoods()).map(([column, empty]) => {
    const cell = row[column] || empty;
    return [column, typeof empty === 'number' ? Number(cell) : cell];
  });
  return Object.fromEntries(cells);
}

const loadGoods = (path: string): GoodsInfo[] =>
  loadText(path)
    .filter((row) => row.goodsID)
    .map(readGoods);

/** The tables of goods, without the player's counts. `goodsCsv` is a short one, used until `goods` is loaded. */
const tables = { goods: [] as GoodsInfo[], goodsCsv: [] as GoodsInfo[] };

/** These counts are also fields of `AccountInfo`. */
const MIRRORED = [GOODS_TYPE_COIN, GOODS_TYPE_GEM, GOODS_TYPE_GIFT];

/** These are counted by the own seat while a room is open. */
const SEAT_COUNTS = [GOODS_TYPE_COIN, GOODS_TYPE_GIFT];

/** Seconds between two requests for the whole list in a room. */
const REQUEST_PERIOD = 5;

interface CacheFields {
  /** Set after each change, so that screens with counts update. */
  refreshGoods: boolean;
  /** Whether a room is open. */
  isGame: boolean;
  goods: Record<number, GoodsInfo | undefined>;
  /** Set when these goods change, if they were registered by `bindRegisterGoodsList`. */
  [goodsID: `${number}`]: boolean;
}

/**
 * All goods of the player. Both servers' messages update it, and in a room the own seat writes its coins here. Coins,
 * diamonds and vouchers are copied to `AccountInfo`.
 */
class GoodsInfoDataCacheModel extends observable(
  'GoodsInfoDataCache',
  (): CacheFields => ({ refreshGoods: false, isGame: false, goods: {} }),
) {
  /** The setters of registered goods, by id. */
  private readonly registered = new Map<number, (isChanged: boolean) => void>();
  private subscriptions: Handle[] = [];
  private nextRequest = 0;

  init() {
    tables.goods = loadGoods('goods');
    tables.goodsCsv = loadGoods('goodsCsv');
    this.describeGoods();
    this.nextRequest = clock.now + REQUEST_PERIOD;
    clock.every(1, () => this.runDown());
    this.subscriptions = [HallGoodsInfo, GameGoodsInfo].flatMap((source) => [
      BindTool.bind(source, 'goodsListInfo', ({ value }) => this.refreshGoodsInfoList(value, source === HallGoodsInfo)),
      BindTool.bind(source, 'goodsInfo', ({ value }) => {
        if (!this.isSeatCount(value, source === HallGoodsInfo)) this.refreshPushGoodsInfo(value);
      }),
      BindTool.bind(source, 'offsetGoodsInfo', ({ value }) => this.refreshoffsetGoodsInfo(value)),
      BindTool.bind(source, 'pushUserInfo', ({ value }) => {
        // A server may repeat the level, and screens request new data for each one.
        if (AccountInfo.isMe(value.userId) && value.memberOrder !== AccountInfo.menberOrder)
          AccountInfo.setMenberOrder(value.memberOrder);
      }),
    ]);
    receive(HallConnection, {
      [CMD_HALL.USER_SCORE]: (score) => this.refreshUserScore(score),
    });
  }

  /** Clears the player's counts, but keeps the descriptions of the goods. */
  override resetFields() {
    super.resetFields();
    this.describeGoods();
  }

  /** Returns a copy, so that callers may change its count. */
  getGoodsInfoByID(goodsID: number | string): GoodsInfo {
    const id = Number(goodsID);
    const known = this.goods[id];
    if (known) return { ...known };
    const row = this.getCsvGoodsInfoByID(id);
    if (!row) log.debug('找不到该物品信息 goodsID = ', goodsID);
    return { ...(row ?? emptyGoods(id)) };
  }

  getCsvGoodsInfoByID(goodsID: number): GoodsInfo | undefined {
    return tables.goodsCsv.findLast((row) => row.goodsID === goodsID);
  }

  /** All goods, by id. */
  getGoodsInfoList() {
    return this.goods;
  }

  /** With `isRefreshGoods` false only the count changes, without events: the own seat calls this for every shot. */
  setGoodsInfoByID(goodsID: number, goodsCount: number, isRefreshGoods = true) {
    this.recordOf(goodsID).goodsCount = goodsCount;
    if (!isRefreshGoods) return;
    this.publish(goodsID);
    this.setRefreshGoods(true);
  }

  /** Gives each of these goods its own field, for screens that show only a few. */
  bindRegisterGoodsList(ids: number[]) {
    for (const id of ids)
      if (!this.registered.has(id)) this.registered.set(id, BindTool.register(this, `${id}`, false));
  }

  /** Whether the next shot may request the whole list: at most once in five seconds. */
  cheackIsResquestGoodsInfo(): boolean {
    if (clock.now < this.nextRequest) return false;
    this.nextRequest = clock.now + REQUEST_PERIOD;
    return true;
  }

  sendGiveGoodsRequest(userID: number, goodsID: number, count: number) {
    this.server.sendGiveGoodsRequest(userID, goodsID, count);
  }
  private get server() {
    return this.isGame ? GameGoodsInfo : HallGoodsInfo;
  }

  /** Adds the descriptions from the table, and keeps counts that arrived before it. */
  private describeGoods() {
    for (const row of tables.goods) {
      const { goodsCount, overTime, useTime } = this.goods[row.goodsID] ?? row;
      this.goods[row.goodsID] = { ...row, goodsCount, overTime, useTime };
    }
  }

  private recordOf(goodsID: number): GoodsInfo {
    this.goods[goodsID] ??= this.getGoodsInfoByID(goodsID);
    return this.goods[goodsID];
  }

  /**
   * While a room is open, its seat knows coins and vouchers better than the hall. It also knows the coins better than
   * the room, if these only differ by the latest shots.
   */
  isSeatCount({ goodsID, goodsCount }: GoodsCount, isOfHall = false) {
    if (!this.isGame || !SEAT_COUNTS.includes(goodsID)) return false;
    const { underway, isAnswer } = GameGoodsInfo;
    const difference = Math.abs(goodsCount - this.recordOf(goodsID).goodsCount);
    return isOfHall || (goodsID === GOODS_TYPE_COIN && !isAnswer && difference <= underway);
  }

  /** Goods missing in a list don't change. */
  private refreshGoodsInfoList(list: GoodsItem[], isOfHall: boolean) {
    for (const item of list) if (!this.isSeatCount(item, isOfHall)) Object.assign(this.recordOf(item.goodsID), item);
    for (const id of new Set([...MIRRORED, ...list.map(({ goodsID }) => goodsID)])) this.publish(id);
    this.setRefreshGoods(true);
  }

  private refreshPushGoodsInfo(item: GoodsItem) {
    HallGoodsInfo.isListOld = true;
    const known = this.goods[item.goodsID];
    if (known) Object.assign(known, item);
    this.publish(item.goodsID);
    this.setRefreshGoods(true);
  }

  private refreshoffsetGoodsInfo({ tp, userId, goodsInfoList, ...purse }: OffsetGoods) {
    if (tp === COUNTED_IN_ROOM || !AccountInfo.isMe(userId)) return;
    HallGoodsInfo.isListOld = true;
    this.offsetGoodsInfo([...currencies(purse), ...goodsInfoList]);
  }

  /** Adds these changes to the counts. */
  offsetGoodsInfo(list: GoodsCount[]) {
    for (const { goodsID, goodsCount } of list) {
      const known = this.goods[goodsID];
      if (!known || !goodsCount) continue;
      known.goodsCount += goodsCount;
      this.publish(goodsID);
    }
    this.setRefreshGoods(true);
  }

  /** Sets the hall's balances, where 0 means "not included". While a room is open, its seat knows them better. */
  private refreshUserScore(purse: { gold: number; gift: number; present: number }) {
    if (this.isGame) return;
    HallGoodsInfo.isListOld = true;
    for (const { goodsID, goodsCount } of currencies(purse)) this.setGoodsInfoByID(goodsID, goodsCount);
  }

  /** Fires the events of one kind of goods, and copies its count to `AccountInfo`. */
  private publish(goodsID: number) {
    const count = this.goods[goodsID]?.goodsCount;
    if (count === undefined) return;
    this.registered.get(goodsID)?.(true);
    if (goodsID === GOODS_TYPE_COIN) AccountInfo.setScore(count);
    else if (goodsID === GOODS_TYPE_GEM) AccountInfo.setGift(count);
    else if (goodsID === GOODS_TYPE_GIFT) AccountInfo.setPresent(count);
  }

  private runDown() {
    for (const goods of Object.values(this.goods)) if (goods?.isUseTime === 1 && goods.useTime > 0) goods.useTime--;
  }

  // For callers outside the game: the phone app, host pages and the console

  /** Stops following both servers. */
  onExit() {
    for (const handle of this.subscriptions) BindTool.unbind(handle);
  }

  sendUseGoodsRequest(goodsID: number) {
    this.server.sendUseGoodsRequest(goodsID);
  }
}
export const GoodsInfoDataCache = new GoodsInfoDataCacheModel();
