import { clock, type Timer } from '~/engine/clock';
import { BindTool } from '~/engine/observable';
import { CMD_GAME } from '../../define/CMD_GAME';
import { GOODS_TYPE_COIN } from '../../define/goods';
import { GameConnection, receive } from '../../net/connections';
import { goodsFields, HallGoodsInfo, MAX_VIP } from '../hall/HallGoodsInfo';
import { gameModel } from '../model';

/** Seconds to wait for a list. After that, the next one may be requested. */
const TIMEOUT = 4;
/** Seconds after which every message of the server includes a shot. */
const TRAVEL = 2;

interface AwaitedList {
  /** The cost of shots since the request, which the list doesn't include. */
  spent: number;
  /** Gives up on the list after `TIMEOUT` seconds; time asleep doesn't count. */
  expiry: Timer;
}

/**
 * The game server's messages about goods; `GoodsInfoDataCache` keeps the counts. `goodsInfo` stays empty, since the
 * server always answers with the whole list.
 */
class GameGoodsInfoModel extends gameModel('GameGoodsInfo', { offsetGoodsInfo: CMD_GAME.GAME_OFFSET_GOODS }, () => ({
  ...goodsFields(),
  /** Requested lists that have not arrived yet. */
  awaited: new Set<AwaitedList>(),
})) {
  /** The cost of the latest shots, which the server's counts may not include yet. */
  underway = 0;
  /** True while a requested list is published. It counts all shots, so it can correct the seat. */
  isAnswer = false;

  override init() {
    super.init();
    // After a lost connection these lists never arrive.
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
        this.isAnswer = Boolean(awaited);
        this.setGoodsListInfo(list);
        this.isAnswer = false;
      },
      [CMD_GAME.GAME_USE_GOODS]: ({ code, msg, itemList }) =>
        this.setUseGoodsInfo({ code, msg, goodsInfoList: itemList }),
      [CMD_GAME.GAME_PUSH_USER_INFO]: ({ userId, memberOrder }) =>
        this.setPushUserInfo({ userId, memberOrder: Math.min(memberOrder, MAX_VIP) }),
    });
  }

  /** Called when the whole list is requested, alone or with a shot. */
  expectList() {
    const list: AwaitedList = { spent: 0, expiry: clock.after(TIMEOUT, () => this.awaited.delete(list)) };
    this.awaited.add(list);
  }

  sendGoodslistInfoRequest() {
    this.expectList();
    GameConnection.send(CMD_GAME.GAME_GOODS_LIST_INFO);
  }

  /** Called when the own seat has fired. */
  spend(coins: number) {
    for (const list of this.awaited) list.spent += coins;
    this.underway += coins;
    clock.after(TRAVEL, () => {
      this.underway -= coins;
    });
  }

  /** The game server has no gifts, so they go through the hall. */
  sendGiveGoodsRequest(targetUserID: number, goodsID: number, goodsCount: number) {
    HallGoodsInfo.sendGiveGoodsRequest(targetUserID, goodsID, goodsCount);
  }

  // For callers outside the game: the phone app, host pages and the console

  /** The server answers with the whole list. */
  sendGoodsInfoRequest(goodsID: number) {
    this.expectList();
    GameConnection.sendOther(CMD_GAME.GAME_GOODS_INFO, { goodsID });
  }

  sendUseGoodsRequest(goodsID: number) {
    GameConnection.send(CMD_GAME.GAME_USE_GOODS, { itemId: goodsID });
  }
}
export const GameGoodsInfo = new GameGoodsInfoModel();
