import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection, on, receive, toHall } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { observable } from '~/engine/observable';

export type GoodsItem = Read<'loginServer.goods.s2c.GoodsItem'>;
export type OffsetGoods = Read<'loginServer.goods.s2c.OffsetGoodsInfo'>;

export const MAX_VIP = 9;

/** What both servers tell of goods. */
export const goodsFields = () => ({
  goodsListInfo: [] as GoodsItem[],
  /** One kind of goods. */
  goodsInfo: { goodsID: 0, goodsCount: 0, overTime: 0, useTime: 0 } as GoodsItem,
  /** What was granted or taken: every count is a change. */
  offsetGoodsInfo: { tp: 0, userId: 0, goodsInfoList: [], gold: 0, gift: 0, present: 0 } as OffsetGoods,
  useGoodsInfo: { code: 0, msg: '', goodsInfoList: [] as GoodsItem[] },
  /** A user's new VIP level. */
  pushUserInfo: { userId: 0, memberOrder: 0 },
});

/** The goods messages of the hall server. The counts are kept by `GoodsInfoDataCache`, which listens here. */
class HallGoodsInfoModel extends observable('HallGoodsInfo', () => ({
  ...goodsFields(),
  giveGoodsInfo: { code: 0, msg: '' },
  giveHistory: [] as Read<'loginServer.extern.s2c.BackQueryGiveHistory'>['list'],
  queryUserInfo: { code: 0, msg: '', userID: 0, nickname: '', faceId: 0, vip: 0, gameId: 0 },
  composeGoodsInfo: { code: 0, msg: '', itemId: 0, tp: 0 },
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.HALL_GOODS_LIST_INFO]: on('loginServer.goods.s2c.GoodsInfoList', ({ Item }) =>
        this.setGoodsListInfo(Item),
      ),
      [CMD_HALL.HALL_GOODS_INFO]: on('loginServer.goods.s2c.GoodsItem', this.setGoodsInfo),
      [CMD_HALL.HALL_OFFSET_GOODS]: on('loginServer.goods.s2c.OffsetGoodsInfo', this.setOffsetGoodsInfo),
      [CMD_HALL.HALL_USE_GOODS]: on('loginServer.goods.s2c.BackUseItem', ({ code, msg, itemList }) =>
        this.setUseGoodsInfo({ code, msg, goodsInfoList: itemList }),
      ),
      [CMD_HALL.HALL_PUSH_USER_INFO]: on('loginServer.goods.s2c.PushUserInfo', ({ userId, memberOrder }) =>
        this.setPushUserInfo({ userId, memberOrder: Math.min(memberOrder, MAX_VIP) }),
      ),
      [CMD_HALL.HALL_COMPOSE_GOODS]: on('loginServer.goods.s2c.BackComposeItem', this.setComposeGoodsInfo),
      [CMD_HALL.HALL_GIVE_GOODS]: on('loginServer.extern.s2c.BackGiveItem', this.setGiveGoodsInfo),
      [CMD_HALL.HALL_GIVE_HISTORY]: on('loginServer.extern.s2c.BackQueryGiveHistory', ({ list }) =>
        this.setGiveHistory(list),
      ),
      [CMD_HALL.HALL_QUERY_USER_INFO]: on('loginServer.extern.s2c.BackQueryUserInfo', ({ userId, ...user }) =>
        this.setQueryUserInfo({ ...user, userID: userId }),
      ),
    });
  }

  sendGoodslistInfoRequest = toHall(CMD_HALL.HALL_GOODS_LIST_INFO, 'loginServer.goods.c2s.GoodsInfoList');

  sendGoodsInfoRequest(goodsID: number) {
    HallConnection.send(CMD_HALL.HALL_GOODS_INFO, 'loginServer.goods.c2s.GoodsInfo', { goodsID });
  }

  sendUseGoodsRequest(itemId: number) {
    HallConnection.send(CMD_HALL.HALL_USE_GOODS, 'loginServer.goods.c2s.UseItem', { itemId });
  }

  sendGiveGoodsRequest(targetUserId: number, itemId: number, itemNum: number) {
    const fields = { targetUserId, itemId, itemNum };
    HallConnection.send(CMD_HALL.HALL_GIVE_GOODS, 'loginServer.extern.c2s.GiveItem', fields);
  }

  sendQueryGiveHistory = toHall(CMD_HALL.HALL_GIVE_HISTORY, 'loginServer.extern.c2s.QueryGiveHistory');

  sendQueryUserInfosRequest(userId: number, gameId: number) {
    const fields = { userId, gameId };
    HallConnection.send(CMD_HALL.HALL_QUERY_USER_INFO, 'loginServer.extern.c2s.QueryUserInfo', fields);
  }

  /** Looks up the receiver of a gift by the id that players see; the answer is `queryUserInfo`. */
  sendGiveUserInfoRequest(gameId: number) {
    this.sendQueryUserInfosRequest(0, Number.isNaN(gameId) ? -1 : gameId);
  }

  sendComposeGoods(itemId: number) {
    HallConnection.send(CMD_HALL.HALL_COMPOSE_GOODS, 'loginServer.goods.c2s.ComposeItem', { itemId });
  }

  /** Jade and warheads change into each other; what is exchanged comes as a change of goods. */
  sendYuShiAndDantouExchangeGoodsInfo(itemId: number, itemNum: number, targetItemId: number) {
    const fields = { itemId, itemNum, targetItemId };
    HallConnection.send(CMD_HALL.Hall_YUSHI_AND_DANTOU_EXCHANGE, 'loginServer.extern.c2s.GiftToItem', fields);
  }
}
export const HallGoodsInfo = new HallGoodsInfoModel();
