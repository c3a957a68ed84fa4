import { CMD_HALL } from '~/common/define/CMD_HALL';
import { currencies, GOODS_TYPE_COIN, GOODS_TYPE_GEM, GOODS_TYPE_GIFT, type GoodsCount } from '~/common/define/goods';
import { HallConnection, receive } from '~/common/net/connections';
import { clock } from '~/engine/clock';
import type { Handle } from '~/engine/events';
import { log } from '~/engine/log';
import { BindTool, observable } from '~/engine/observable';
import { loadText, type TableRecord } from '../../tool/table';
import { GameGoodsInfo } from '../game/GameGoodsInfo';
import { AccountInfo } from './AccountInfo';
import { type GoodsItem, HallGoodsInfo, type OffsetGoods } from './HallGoodsInfo';

/** What one kind of goods is, and how many of it the player has. */
export interface GoodsInfo {
  goodsID: number;
  /** Pictures in "hall/goods/". */
  goodsIcon: string;
  goodsBigIcon: string;
  goodsName: string;
  goodsText: string;
  goodsBg: string;
  goodsDesc: string;
  /** 1: the bag lists it; with `isEmptyShow` also when there is none. */
  isBagShow: number;
  compositingDesc: string;
  useDesc: string;
  useType: number;
  isEquip: number;
  /** 1: `useTime` runs down. */
  isUseTime: number;
  Price: number;
  isEmptyShow: number;
  diamondPrice: number;
  buyCount: number;
  isActivity: number;

  goodsCount: number;
  overTime: number;
  /** Seconds of use left; -1 never ends. */
  useTime: number;
}

/** Goods that no table holds: a record without a name, a picture or a count. */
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

/** A line of a goods table, its cells as the texts and numbers that the record holds. */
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

/** What the goods are, without the player's counts: the table, and the short one that stands in for it. */
const tables = { goods: [] as GoodsInfo[], goodsCsv: [] as GoodsInfo[] };

/** What `AccountInfo` shows as well. */
const MIRRORED = [GOODS_TYPE_COIN, GOODS_TYPE_GEM, GOODS_TYPE_GIFT];

/** What the own seat in a room counts by itself. */
const SEAT_COUNTS = [GOODS_TYPE_COIN, GOODS_TYPE_GIFT];

/** Seconds between two requests for the whole list from the room. */
const REQUEST_PERIOD = 5;

interface CacheFields {
  /** Set after each change: whoever shows counts reads them again. */
  refreshGoods: boolean;
  /** A room is open. */
  isGame: boolean;
  goods: Record<number, GoodsInfo | undefined>;
  /** Set when these goods change, once `bindRegisterGoodsList` has named them. */
  [goodsID: `${number}`]: boolean;
}

/**
 * The player's one inventory. Both servers report to it, and the own seat in a room writes its coins here; coins, gems
 * and vouchers are mirrored into `AccountInfo`.
 */
class GoodsInfoDataCacheModel extends observable(
  'GoodsInfoDataCache',
  (): CacheFields => ({ refreshGoods: false, isGame: false, goods: {} }),
) {
  /** The setters of goods that have a field of their own. */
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
      BindTool.bind(source, 'goodsInfo', ({ value }) => this.refreshPushGoodsInfo(value)),
      BindTool.bind(source, 'offsetGoodsInfo', ({ value }) => this.refreshoffsetGoodsInfo(value)),
      BindTool.bind(source, 'pushUserInfo', ({ value }) => {
        if (value.userId === AccountInfo.userId) AccountInfo.setMenberOrder(value.memberOrder);
      }),
    ]);
    receive(HallConnection, {
      [CMD_HALL.USER_SCORE]: (score) => this.refreshUserScore(score),
    });
  }

  /** Stops listening to both servers. */
  onExit() {
    for (const handle of this.subscriptions) BindTool.unbind(handle);
  }

  /** What the goods are stays known, what the last player had does not. */
  override resetFields() {
    super.resetFields();
    this.describeGoods();
  }

  /** A copy of the record, so that a cell may write its own count into it. */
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

  /** The inventory itself, by goods id. */
  getGoodsInfoList() {
    return this.goods;
  }

  /** Without the refresh only the count changes: the own seat writes every shot, and nobody needs to hear of it. */
  setGoodsInfoByID(goodsID: number, goodsCount: number, isRefreshGoods = true) {
    this.recordOf(goodsID).goodsCount = goodsCount;
    if (!isRefreshGoods) return;
    this.tell(goodsID);
    this.setRefreshGoods(true);
  }

  /** Gives each of these goods a field of its own, for whoever shows nothing else. */
  bindRegisterGoodsList(ids: number[]) {
    for (const id of ids)
      if (!this.registered.has(id)) this.registered.set(id, BindTool.register(this, `${id}`, false));
  }

  /** Whether the next shot may ask for the whole list: at most once in five seconds. */
  cheackIsResquestGoodsInfo(): boolean {
    if (clock.now < this.nextRequest) return false;
    this.nextRequest = clock.now + REQUEST_PERIOD;
    return true;
  }

  sendUseGoodsRequest(goodsID: number) {
    this.server.sendUseGoodsRequest(goodsID);
  }
  sendGiveGoodsRequest(userID: number, goodsID: number, count: number) {
    this.server.sendGiveGoodsRequest(userID, goodsID, count);
  }
  private get server() {
    return this.isGame ? GameGoodsInfo : HallGoodsInfo;
  }

  /** Puts every row of the table into the inventory; counts that came before the table stay. */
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
   * A list that leaves goods out says nothing about them. The hall's may be older than the last shots: while a room is open,
   * its seat knows better.
   */
  private refreshGoodsInfoList(list: GoodsItem[], isOfHall: boolean) {
    const isKnown = ({ goodsID }: GoodsItem) => isOfHall && this.isGame && SEAT_COUNTS.includes(goodsID);
    for (const item of list) if (!isKnown(item)) Object.assign(this.recordOf(item.goodsID), item);
    for (const id of new Set([...MIRRORED, ...list.map(({ goodsID }) => goodsID)])) this.tell(id);
    this.setRefreshGoods(true);
  }

  private refreshPushGoodsInfo(item: GoodsItem) {
    const known = this.goods[item.goodsID];
    if (known) Object.assign(known, item);
    this.tell(item.goodsID);
    this.setRefreshGoods(true);
  }

  /** Kind 55 is what the room has already shown and counted by itself. */
  private refreshoffsetGoodsInfo({ tp, userId, goodsInfoList, ...purse }: OffsetGoods) {
    if (tp === 55 || userId !== AccountInfo.userId) return;
    this.offsetGoodsInfo([...currencies(purse), ...goodsInfoList]);
  }

  /** Adds changes to the counts. */
  offsetGoodsInfo(list: GoodsCount[]) {
    for (const { goodsID, goodsCount } of list) {
      const known = this.goods[goodsID];
      if (!known || !goodsCount) continue;
      known.goodsCount += goodsCount;
      this.tell(goodsID);
    }
    this.setRefreshGoods(true);
  }

  /** The hall's balances. While a room is open its seat knows better; a balance of 0 means "not told". */
  private refreshUserScore(purse: { gold: number; gift: number; present: number }) {
    if (this.isGame) return;
    for (const { goodsID, goodsCount } of currencies(purse)) this.setGoodsInfoByID(goodsID, goodsCount);
  }

  /** Mirrors a count, and sets the field of goods that have one. */
  private tell(goodsID: number) {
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
}
export const GoodsInfoDataCache = new GoodsInfoDataCacheModel();
