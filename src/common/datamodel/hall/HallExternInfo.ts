import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection, on, receive, toHall } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { session } from '~/config/state';
import { observable } from '~/engine/observable';
import { showTips } from '../../ui/screens';

type ExchangeItem = Read<'loginServer.extern.s2c.ExchangeItem'>;
type RecentList = Read<'loginServer.extern.s2c.BackQueryExchangeRecentList'>;

/** The channels that money is paid out through. */
export const TX_ALIPAY = 1;
export const TX_WECHAT = 2;

const EXCHANGE_FOR_MONEY = 1;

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
  BackPresentToMoney: { code: 0, msg: '', num: 0, price: 0, txType: 0 },
  /** `goodsInfoList` is an item list text. */
  ExchangeGoodsInfo: { code: 0, msg: '', goodsInfoList: '' },
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.QUERY_EXCHANGE_ITEM]: on('loginServer.extern.s2c.BackQueryExchangeItem', ({ list }) => {
        // A package bought for more exchanges counts once the day's own are used up.
        for (const item of list) {
          const { goodType, giftLeftNum, selfLeftNum } = item;
          if (goodType === EXCHANGE_FOR_MONEY && giftLeftNum > 0 && selfLeftNum <= 0) item.selfLeftNum = giftLeftNum;
        }
        this.setBackQueryExchangeItem(list);
      }),
      [CMD_HALL.QUERY_EXCHANGE_RECENT]: on('loginServer.extern.s2c.BackQueryExchangeRecentList', ({ list, list2 }) => {
        this.setBackQueryExchangeRecentList(list);
        this.setExchangeRecordList(list2);
      }),
      [CMD_HALL.PRESENT_TO_MONEY]: on('loginServer.extern.s2c.BackPresentToMoney', (answer) => {
        if (answer.code === 0) this.setBackPresentToMoney(answer);
        else showTips(answer.msg || `兑换失败,错误码:${answer.code}`);
      }),
      [CMD_HALL.HALL_EXCHANGE_GOODS]: on('loginServer.extern.s2c.BackPresentToItem', ({ code, msg, items }) => {
        if (code === 0) this.setExchangeGoodsInfo({ code, msg, goodsInfoList: items });
        else showTips(msg);
      }),
    });
  }

  sendRequestQueryExchangeItem = toHall(CMD_HALL.QUERY_EXCHANGE_ITEM, 'loginServer.extern.c2s.QueryExchangeItem');
  sendQueryExchangeRecentList = toHall(
    CMD_HALL.QUERY_EXCHANGE_RECENT,
    'loginServer.extern.c2s.QueryExchangeRecentList',
  );

  /** Pays out to the player's id at Alipay or WeChat. */
  sendPresentToMoney(itemId: number, openId: string, txType: number) {
    const fields = payout(itemId, openId, txType);
    HallConnection.send(CMD_HALL.PRESENT_TO_MONEY, 'loginServer.extern.c2s.PresentToMoney', fields);
  }

  /** The same in development builds, where no money flows. */
  sendTestPresentToMoney(itemId: number, openId: string, txType: number) {
    const fields = payout(itemId, openId, txType);
    HallConnection.send(CMD_HALL.TEST_TO_MONEY, 'loginServer.extern.c2s.TestToMoney', fields);
  }

  sendExChangeGoods(itemId: number) {
    HallConnection.send(CMD_HALL.HALL_EXCHANGE_GOODS, 'loginServer.extern.c2s.PresentToItem', { itemId });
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
