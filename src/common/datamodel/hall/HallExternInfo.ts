import { CMD_HALL } from '~/common/define/CMD_HALL';
import type { Received } from '~/common/net/commands';
import { HallConnection, receive, toHall } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { session } from '~/config/state';
import { clock, type Timer } from '~/engine/clock';
import { observable } from '~/engine/observable';
import { showTips } from '../../ui/screens';

export type ExchangeItem = Read<'loginServer.extern.s2c.ExchangeItem'>;
type RecentList = Received<typeof CMD_HALL.QUERY_EXCHANGE_RECENT>;

/** The channels that money is paid out through. */
export const TX_ALIPAY = 1;
export const TX_WECHAT = 2;

/** What an offer gives for vouchers (`goodType`). */
export const EXCHANGE_FOR_MONEY = 1;
export const EXCHANGE_FOR_COINS = 2;

/** The ticket that a new player's week is worth; it can be used once all of its tasks are done. */
export const NOVICE_TICKET = 10099;
export const isEarned = ({ id, finish7DayTask }: ExchangeItem) => id !== NOVICE_TICKET || finish7DayTask;

/** Seconds for an exchange: enough to come back from a lost connection, and to see then what became of it. */
const PATIENCE = 15;

/**
 * Red-envelope vouchers for money or goods. The fields keep the last exchange that succeeded; a refused one is told to
 * the player and changes nothing.
 */
class HallExternInfoModel extends observable('HallExternInfo', () => ({
  /** The catalogue. */
  BackQueryExchangeItem: [] as ExchangeItem[],
  /** Who exchanged last, of all players. */
  BackQueryExchangeRecentList: [] as RecentList['list'],
  /** The player's own exchanges. */
  ExchangeRecordList: [] as RecentList['list2'],
  BackPresentToMoney: { code: 0, msg: '', num: 0, price: 0, txType: 0, itemId: 0 },
  /** `goodsInfoList` is an item list text. */
  ExchangeGoodsInfo: { code: 0, msg: '', goodsInfoList: '' },
  /** One waits for its answer. Until then no other goes out, however often a button is tapped. */
  isExchanging: false,
})) {
  private patience?: Timer;

  override resetFields() {
    this.patience?.cancel();
    super.resetFields();
  }

  init() {
    receive(HallConnection, {
      [CMD_HALL.QUERY_EXCHANGE_ITEM]: ({ list }) => {
        // A package bought for more exchanges counts once the day's own are used up.
        for (const item of list) {
          const { goodType, giftLeftNum, selfLeftNum } = item;
          if (goodType === EXCHANGE_FOR_MONEY && giftLeftNum > 0 && selfLeftNum <= 0) item.selfLeftNum = giftLeftNum;
        }
        this.setBackQueryExchangeItem(list);
      },
      [CMD_HALL.QUERY_EXCHANGE_RECENT]: ({ list, list2 }) => {
        this.setBackQueryExchangeRecentList(list);
        this.setExchangeRecordList(list2);
      },
      [CMD_HALL.PRESENT_TO_MONEY]: (answer) => {
        this.endExchange();
        if (answer.code === 0) this.setBackPresentToMoney(answer);
        else showTips(answer.msg || `兑换失败,错误码:${answer.code}`);
      },
      [CMD_HALL.HALL_EXCHANGE_GOODS]: ({ code, msg, items }) => {
        this.endExchange();
        if (code === 0) this.setExchangeGoodsInfo({ code, msg, goodsInfoList: items });
        else showTips(msg);
      },
    });
  }

  sendRequestQueryExchangeItem = toHall(CMD_HALL.QUERY_EXCHANGE_ITEM);
  sendQueryExchangeRecentList = toHall(CMD_HALL.QUERY_EXCHANGE_RECENT);

  /** Pays out to the player's id at Alipay or WeChat. */
  sendPresentToMoney(itemId: number, openId: string, txType: number) {
    const fields = payout(itemId, openId, txType);
    this.exchange(() => HallConnection.send(CMD_HALL.PRESENT_TO_MONEY, fields));
  }

  /** The same in development builds, where no money flows. */
  sendTestPresentToMoney(itemId: number, openId: string, txType: number) {
    const fields = payout(itemId, openId, txType);
    this.exchange(() => HallConnection.send(CMD_HALL.TEST_TO_MONEY, fields));
  }

  sendExChangeGoods(itemId: number) {
    this.exchange(() => HallConnection.send(CMD_HALL.HALL_EXCHANGE_GOODS, { itemId }));
  }

  private exchange(send: () => void) {
    if (this.isExchanging) return;
    this.setIsExchanging(true);
    this.patience = clock.after(PATIENCE, () => {
      this.endExchange();
      showTips('未收到兑换结果，请先查看兑换记录！');
      this.sendRequestQueryExchangeItem();
      this.sendQueryExchangeRecentList();
    });
    send();
  }
  private endExchange() {
    this.patience?.cancel();
    this.setIsExchanging(false);
  }
}
export const HallExternInfo = new HallExternInfoModel();

const payout = (itemId: number, openId: string, txType: number) => ({
  itemId,
  openId,
  appId: session.APP_ID,
  channel: session.APP_CHANNEL,
  txType,
});
