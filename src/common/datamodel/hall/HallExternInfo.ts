import { session } from '~/config/state';
import { clock, type Timer } from '~/engine/clock';
import { bus, type Handle } from '~/engine/events';
import { BindTool, observable } from '~/engine/observable';
import { presence } from '~/engine/presence';
import { CMD_HALL } from '../../define/CMD_HALL';
import type { Received } from '../../net/commands';
import { HallConnection, receive, toHall } from '../../net/connections';
import type { Read } from '../../net/ProtoBuilder';
import { showTips } from '../../ui/screens';
import { AccountInfo } from './AccountInfo';

export type ExchangeItem = Read<'loginServer.extern.s2c.ExchangeItem'>;
type RecentList = Received<typeof CMD_HALL.QUERY_EXCHANGE_RECENT>;

/** The services for paying out money. */
export const TX_ALIPAY = 1;
export const TX_WECHAT = 2;

/** What an offer gives (`goodType`). */
export const EXCHANGE_FOR_MONEY = 1;
export const EXCHANGE_FOR_COINS = 2;

/** The ticket for a new player's week. It can be used when all tasks are done. */
export const NOVICE_TICKET = 10099;
export const isEarned = ({ id, finish7DayTask }: ExchangeItem) => id !== NOVICE_TICKET || finish7DayTask;

/** Seconds to wait for an exchange: enough to reconnect and receive its result. */
const TIMEOUT = 15;
/** Seconds after an absence until a dead connection is noticed. One that is still open by then can be used. */
const CHECK = 3;

/**
 * Exchanges of vouchers for money or goods. The fields contain the last successful exchange; a refused one only shows a
 * tip.
 */
class HallExternInfoModel extends observable('HallExternInfo', () => ({
  /** All offers. */
  BackQueryExchangeItem: [] as ExchangeItem[],
  /** The latest exchanges of all players. */
  BackQueryExchangeRecentList: [] as RecentList['list'],
  /** The player's own exchanges. */
  ExchangeRecordList: [] as RecentList['list2'],
  BackPresentToMoney: { code: 0, msg: '', num: 0, price: 0, txType: 0, itemId: 0 },
  /** `goodsInfoList` is a text like "1001:5000|1203:1". */
  ExchangeGoodsInfo: { code: 0, msg: '', goodsInfoList: '' },
  /** Whether an exchange has no answer yet. Until then no other one is sent. */
  isExchanging: false,
})) {
  private timeout?: Timer;
  /** The offer and the service of the last payout. */
  private requested = { itemId: 0, txType: 0 };
  /** When the player came back from his last absence. */
  private returned = Number.NEGATIVE_INFINITY;
  /** What an exchange may have to wait for: the end of this check, and the next login. */
  private check?: Timer;
  private login?: Handle;

  override resetFields() {
    this.stopWaiting();
    super.resetFields();
  }

  init() {
    bus.on('onReturn', () => {
      this.returned = clock.now;
    });
    receive(HallConnection, {
      [CMD_HALL.QUERY_EXCHANGE_ITEM]: ({ list }) => {
        // Exchanges that were bought count when the day's own are used up.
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
        if (answer.code === 0) this.setBackPresentToMoney({ ...answer, ...this.payoutOf(answer) });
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

  /** Pays money to the player's account at Alipay or WeChat. */
  sendPresentToMoney(itemId: number, openId: string, txType: number) {
    this.payOut(CMD_HALL.PRESENT_TO_MONEY, itemId, openId, txType);
  }

  /** The same for development builds, where no money flows. */
  sendTestPresentToMoney(itemId: number, openId: string, txType: number) {
    this.payOut(CMD_HALL.TEST_TO_MONEY, itemId, openId, txType);
  }

  sendExChangeGoods(itemId: number) {
    this.exchange(() => HallConnection.send(CMD_HALL.HALL_EXCHANGE_GOODS, { itemId }));
  }

  private payOut(
    code: typeof CMD_HALL.PRESENT_TO_MONEY | typeof CMD_HALL.TEST_TO_MONEY,
    itemId: number,
    openId: string,
    txType: number,
  ) {
    const fields = { itemId, openId, appId: session.APP_ID, channel: session.APP_CHANNEL, txType };
    this.exchange(() => {
      this.requested = { itemId, txType };
      HallConnection.send(code, fields);
    });
  }

  /** What the answer to a payout leaves out is known from the request and its offer, which has the yuan in its name. */
  private payoutOf({ itemId, txType, price, num }: Received<typeof CMD_HALL.PRESENT_TO_MONEY>) {
    const { requested } = this;
    const offer = this.BackQueryExchangeItem.find(({ id }) => id === requested.itemId);
    return {
      itemId: itemId || requested.itemId,
      txType: txType || requested.txType,
      price: price || (offer?.price ?? 0),
      num: num || 100 * (Number.parseFloat(offer?.nameStr ?? '') || 0),
    };
  }

  private exchange(send: () => void) {
    if (this.isExchanging) return;
    this.setIsExchanging(true);
    this.timeout = clock.after(TIMEOUT, () => {
      this.endExchange();
      showTips('未收到兑换结果，请先查看兑换记录！');
      this.sendRequestQueryExchangeItem();
      this.sendQueryExchangeRecentList();
    });
    // To allow a payout, the player visits another app. Its answer may be the first sign of his return.
    presence.wake();
    const left = presence.isAway ? CHECK : this.returned + CHECK - clock.now;
    if (left > 0) this.check = clock.after(left, () => this.sendWhenIn(send));
    else this.sendWhenIn(send);
  }
  private sendWhenIn(send: () => void) {
    if (HallConnection.isIn) send();
    else
      this.login = BindTool.bind(AccountInfo, 'userInfoAccount', () => {
        BindTool.unbind(this.login);
        send();
      });
  }
  private endExchange() {
    this.stopWaiting();
    this.setIsExchanging(false);
  }
  private stopWaiting() {
    this.timeout?.cancel();
    this.check?.cancel();
    BindTool.unbind(this.login);
  }
}
export const HallExternInfo = new HallExternInfoModel();
