import { CMD_HALL } from '../../define/CMD_HALL';
import type { Received } from '../../net/commands';
import { HallConnection, receive, toHall } from '../../net/connections';
import { hallModel } from '../model';

export type GoodsItem = Received<typeof CMD_HALL.HALL_GOODS_INFO>;
export type OffsetGoods = Received<typeof CMD_HALL.HALL_OFFSET_GOODS>;

export const MAX_VIP = 9;
/** The type of a change that the room has already shown and counted. */
export const COUNTED_IN_ROOM = 55;

/** How often a list may be requested again at once: some servers report a change with each of them. */
const MOST_REPEATS = 3;

/** The fields for messages about goods, shared by both servers. */
export const goodsFields = () => ({
  goodsListInfo: [] as GoodsItem[],
  /** One kind of goods. */
  goodsInfo: { goodsID: 0, goodsCount: 0, overTime: 0, useTime: 0 } as GoodsItem,
  /** Goods that were given or taken. Each count is a change. */
  offsetGoodsInfo: { tp: 0, userId: 0, goodsInfoList: [], gold: 0, gift: 0, present: 0 } as OffsetGoods,
  useGoodsInfo: { code: 0, msg: '', goodsInfoList: [] as GoodsItem[] },
  /** The new VIP level of a user. */
  pushUserInfo: { userId: 0, memberOrder: 0 },
});

const ANSWERS = {
  goodsInfo: CMD_HALL.HALL_GOODS_INFO,
  offsetGoodsInfo: CMD_HALL.HALL_OFFSET_GOODS,
  composeGoodsInfo: CMD_HALL.HALL_COMPOSE_GOODS,
  giveGoodsInfo: CMD_HALL.HALL_GIVE_GOODS,
};

/** The hall's messages about goods. `GoodsInfoDataCache` follows them and keeps the counts. */
class HallGoodsInfoModel extends hallModel('HallGoodsInfo', ANSWERS, () => ({
  ...goodsFields(),
  giveGoodsInfo: { code: 0, msg: '' },
  giveHistory: [] as Received<typeof CMD_HALL.HALL_GIVE_HISTORY>['list'],
  queryUserInfo: { code: 0, msg: '', userID: 0, nickname: '', faceId: 0, vip: 0, gameId: 0 },
  composeGoodsInfo: { code: 0, msg: '', itemId: 0, tp: 0 },
  /** Goods have changed since the list was requested, which may have been made before. */
  isListOld: false,
})) {
  /** How often the list was requested again in a row, because goods had changed before it came. */
  private repeats = 0;

  override init() {
    super.init();
    receive(HallConnection, {
      [CMD_HALL.HALL_GOODS_LIST_INFO]: ({ Item }) => {
        this.setGoodsListInfo(Item);
        this.repeats = this.isListOld && this.repeats < MOST_REPEATS ? this.repeats + 1 : 0;
        if (this.repeats) this.sendGoodslistInfoRequest();
      },
      [CMD_HALL.HALL_USE_GOODS]: ({ code, msg, itemList }) =>
        this.setUseGoodsInfo({ code, msg, goodsInfoList: itemList }),
      [CMD_HALL.HALL_PUSH_USER_INFO]: ({ userId, memberOrder }) =>
        this.setPushUserInfo({ userId, memberOrder: Math.min(memberOrder, MAX_VIP) }),
      [CMD_HALL.HALL_GIVE_HISTORY]: ({ list }) => this.setGiveHistory(list),
      [CMD_HALL.HALL_QUERY_USER_INFO]: ({ userId, ...user }) => this.setQueryUserInfo({ ...user, userID: userId }),
    });
  }

  sendGoodslistInfoRequest = () => {
    this.isListOld = false;
    HallConnection.send(CMD_HALL.HALL_GOODS_LIST_INFO);
  };

  sendGiveGoodsRequest(targetUserId: number, itemId: number, itemNum: number) {
    HallConnection.send(CMD_HALL.HALL_GIVE_GOODS, { targetUserId, itemId, itemNum });
  }

  sendQueryGiveHistory = toHall(CMD_HALL.HALL_GIVE_HISTORY);

  // For callers outside the game: the phone app, host pages and the console

  sendGoodsInfoRequest(goodsID: number) {
    HallConnection.send(CMD_HALL.HALL_GOODS_INFO, { goodsID });
  }

  sendUseGoodsRequest(itemId: number) {
    HallConnection.send(CMD_HALL.HALL_USE_GOODS, { itemId });
  }

  sendQueryUserInfosRequest(userId: number, gameId: number) {
    HallConnection.send(CMD_HALL.HALL_QUERY_USER_INFO, { userId, gameId });
  }

  /** Finds the receiver of a gift by the id that players see. The answer sets `queryUserInfo`. */
  sendGiveUserInfoRequest(gameId: number) {
    this.sendQueryUserInfosRequest(0, Number.isNaN(gameId) ? -1 : gameId);
  }

  sendComposeGoods(itemId: number) {
    HallConnection.send(CMD_HALL.HALL_COMPOSE_GOODS, { itemId });
  }

  /** Exchanges jade and warheads for each other. The new goods arrive as a change. */
  sendYuShiAndDantouExchangeGoodsInfo(itemId: number, itemNum: number, targetItemId: number) {
    HallConnection.send(CMD_HALL.Hall_YUSHI_AND_DANTOU_EXCHANGE, { itemId, itemNum, targetItemId });
  }
}
export const HallGoodsInfo = new HallGoodsInfoModel();
