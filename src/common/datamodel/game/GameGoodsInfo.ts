import { CMD_GAME } from '~/common/define/CMD_GAME';
import { GOODS_TYPE_COIN } from '~/common/define/goods';
import { GameConnection, receive } from '~/common/net/connections';
import { clock, type Timer } from '~/engine/clock';
import { BindTool, observable } from '~/engine/observable';
import { goodsFields, HallGoodsInfo, MAX_VIP } from '../hall/HallGoodsInfo';

/** Seconds that a list may take. The next one is asked for later. */
const PATIENCE = 4;

interface AwaitedList {
  /** What shots have cost since it was asked for: the list knows nothing of them. */
  spent: number;
  /** Ends the wait for it: by a timer, which waits through no sleep. */
  expiry: Timer;
}

/**
 * The player's goods as the game server tells them; the inventory itself is the goods cache's. `goodsInfo` stays empty:
 * the room's server answers with the whole list instead.
 */
class GameGoodsInfoModel extends observable('GameGoodsInfo', () => ({
  ...goodsFields(),
  /** The lists that are still to come. */
  awaited: new Set<AwaitedList>(),
})) {
  init() {
    // A lost connection takes its answers with it.
    BindTool.bind(GameConnection, 'socketStatus', () => {
      this.awaited.clear();
    });
    receive(GameConnection, {
      [CMD_GAME.GAME_GOODS_LIST_INFO]: ({ Item: list }) => {
        const [awaited] = this.awaited;
        const coins = list.find(({ goodsID }) => goodsID === GOODS_TYPE_COIN);
        if (awaited) {
          awaited.expiry.cancel();
          this.awaited.delete(awaited);
          if (coins) coins.goodsCount -= awaited.spent;
        }
        this.setGoodsListInfo(list);
      },
      [CMD_GAME.GAME_USE_GOODS]: ({ code, msg, itemList }) =>
        this.setUseGoodsInfo({ code, msg, goodsInfoList: itemList }),
      [CMD_GAME.GAME_OFFSET_GOODS]: this.setOffsetGoodsInfo,
      [CMD_GAME.GAME_PUSH_USER_INFO]: ({ userId, memberOrder }) =>
        this.setPushUserInfo({ userId, memberOrder: Math.min(memberOrder, MAX_VIP) }),
    });
  }

  /** The whole list was asked for, be it with a shot. */
  expectList() {
    const list: AwaitedList = { spent: 0, expiry: clock.after(PATIENCE, () => this.awaited.delete(list)) };
    this.awaited.add(list);
  }

  sendGoodslistInfoRequest() {
    this.expectList();
    GameConnection.send(CMD_GAME.GAME_GOODS_LIST_INFO);
  }

  /** The own seat has fired. */
  spend(coins: number) {
    for (const list of this.awaited) list.spent += coins;
  }

  sendUseGoodsRequest(goodsID: number) {
    GameConnection.send(CMD_GAME.GAME_USE_GOODS, { itemId: goodsID });
  }

  /** The room's server takes no gifts, so they go through the hall. */
  sendGiveGoodsRequest(targetUserID: number, goodsID: number, goodsCount: number) {
    HallGoodsInfo.sendGiveGoodsRequest(targetUserID, goodsID, goodsCount);
  }

  /** Answered by the whole list. */
  sendGoodsInfoRequest(goodsID: number) {
    this.expectList();
    GameConnection.sendOther(CMD_GAME.GAME_GOODS_INFO, { goodsID });
  }
}
export const GameGoodsInfo = new GameGoodsInfoModel();
