import { CMD_GAME } from '~/common/define/CMD_GAME';
import { GOODS_TYPE_COIN } from '~/common/define/goods';
import { GameConnection, on, receive } from '~/common/net/connections';
import { BindTool, observable } from '~/engine/observable';
import { goodsFields, HallGoodsInfo, MAX_VIP } from '../hall/HallGoodsInfo';

/**
 * The player's goods as the game server tells them; the inventory itself is the goods cache's. `goodsInfo` stays empty:
 * the room's server answers with the whole list instead.
 */
class GameGoodsInfoModel extends observable('GameGoodsInfo', () => ({
  ...goodsFields(),
  /** For each list that is still to come, what shots have cost since it was asked for: it knows nothing of them. */
  spent: [] as number[],
})) {
  init() {
    // A lost connection takes its answers with it.
    BindTool.bind(GameConnection, 'socketStatus', () => {
      this.spent = [];
    });
    receive(GameConnection, {
      [CMD_GAME.GAME_GOODS_LIST_INFO]: on('loginServer.goods.s2c.GoodsInfoList', ({ Item: list }) => {
        const spent = this.spent.shift() ?? 0;
        const coins = list.find(({ goodsID }) => goodsID === GOODS_TYPE_COIN);
        if (coins) coins.goodsCount -= spent;
        this.setGoodsListInfo(list);
      }),
      [CMD_GAME.GAME_USE_GOODS]: on('loginServer.goods.s2c.BackUseItem', ({ code, msg, itemList }) =>
        this.setUseGoodsInfo({ code, msg, goodsInfoList: itemList }),
      ),
      [CMD_GAME.GAME_OFFSET_GOODS]: on('loginServer.goods.s2c.OffsetGoodsInfo', this.setOffsetGoodsInfo),
      [CMD_GAME.GAME_PUSH_USER_INFO]: on('loginServer.goods.s2c.PushUserInfo', ({ userId, memberOrder }) =>
        this.setPushUserInfo({ userId, memberOrder: Math.min(memberOrder, MAX_VIP) }),
      ),
    });
  }

  /** The whole list was asked for, be it with a shot. */
  expectList() {
    this.spent.push(0);
  }

  sendGoodslistInfoRequest() {
    this.expectList();
    GameConnection.send(CMD_GAME.GAME_GOODS_LIST_INFO, 'loginServer.goods.c2s.GoodsInfoList');
  }

  /** The own seat has fired. */
  spend(coins: number) {
    this.spent = this.spent.map((sum) => sum + coins);
  }

  sendUseGoodsRequest(goodsID: number) {
    GameConnection.send(CMD_GAME.GAME_USE_GOODS, 'loginServer.goods.c2s.UseItem', { itemId: goodsID });
  }

  /** The room's server takes no gifts, so they go through the hall. */
  sendGiveGoodsRequest(targetUserID: number, goodsID: number, goodsCount: number) {
    HallGoodsInfo.sendGiveGoodsRequest(targetUserID, goodsID, goodsCount);
  }

  /** Answered by the whole list. */
  sendGoodsInfoRequest(goodsID: number) {
    this.expectList();
    GameConnection.send(CMD_GAME.GAME_GOODS_INFO, 'loginServer.goods.c2s.GoodsInfo', { goodsID });
  }
}
export const GameGoodsInfo = new GameGoodsInfoModel();
