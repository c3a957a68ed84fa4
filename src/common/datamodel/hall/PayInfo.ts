import { forPlayer } from '~/config/state';
import { clock } from '~/engine/clock';
import { CMD_HALL } from '../../define/CMD_HALL';
import {
  GOODS_TYPE_COIN,
  GOODS_TYPE_GEM,
  GOODS_TYPE_SCATTER,
  GOODS_TYPE_WILD,
  type GoodsCount,
  goodsList,
} from '../../define/goods';
import type { Received } from '../../net/commands';
import { HallConnection, receive, toHall } from '../../net/connections';
import type { Read } from '../../net/ProtoBuilder';
import type { RewardGoodsEntry } from '../../ui/screens';
import { hallModel } from '../model';
import { HallActivityInfo } from './HallActivityInfo';
import { offerOf, packOf, sells } from './offers';
import { type AwardMarks, rewardsOf } from './paymentRewards';
import { reportPurchases } from './purchaseReports';
import { TaskSystemInfo } from './TaskSystemInfo';

export type PayOrderItem = Read<'loginServer.pay.s2c.PayOrderItem'>;
export type PaymentNotifyItem = Read<'loginServer.pay.s2c.PaymentNotifyItem'>;
/** An order that the player has just paid, with the goods to show. */
export type Payment = PaymentNotifyItem & { rewards: RewardGoodsEntry[] };
type DiscountItem = Read<'loginServer.pay.s2c.DiscountItem'>;
type WeekCard = Received<typeof CMD_HALL.QUERY_WEEK_CARD>;
type InvestPlan = Read<'loginServer.qdn.s2c.InvestPlan'>;

/** An offer with its goods as a list instead of a text. */
type Unpacked<T> = Omit<T, 'itemList'> & { itemList: GoodsCount[] };
export type LimitGift = Unpacked<DiscountItem>;
type PropPack = Unpacked<Received<typeof CMD_HALL.QUERY_DAOJU_LIBAO_WILD>>;

/** Packs of skill cards, sold for diamonds. The room offers one when a card runs out. */
const CARD_PACKS = [10201, 10202, 10203];

/** Seconds between the payments of one list, so that each gets its own popup. */
const PAYMENT_GAP = 2.3;

/** Seconds that the list with a pack may come after its payment. */
const SHOP_DELAY = 1;
/** Seconds for which the notice of a payment may come after the shop that counts it. */
const NOTICE_DELAY = 10;

const ANSWERS = {
  firePayOrderItem: CMD_HALL.QUERY_PAY_FIRE_ORDER_ITEMS,
  firstChargeData: CMD_HALL.PAY_FIRST_CHARGE,
  dayDiscount: CMD_HALL.DAY_PREFERENCE_PAY,
  weekDiscount: CMD_HALL.QUERY_WEEK_DISCOUNT,
  exchagneJiayoubao: CMD_HALL.EXCHAGNEJIAYOUBAO,
  autoFireCard: CMD_HALL.AUTO_FIRE_CARD,
  hongbaoJiasu: CMD_HALL.HONGBAOJIASU,
  backBuyGiftToItems: CMD_HALL.BUY_GIFT_TO_ITEMS,
  ChargeOrderState: CMD_HALL.QUERY_CHARGE_ORDER_STATE,
  ChargeOrderInfo: CMD_HALL.QUERY_CHARGE_ORDER_INFO,

  VipReward: CMD_HALL.VIP_PRIVILEGE_REWARD,
  ZhizunCardData: CMD_HALL.QUERY_WEEK_CARDZZ,
  BackRecvWeekCardNew: CMD_HALL.RECIVE_WEEK_CARD,

  NewPlayerPackage: CMD_HALL.NEW_PLAYER_GIFT,
  RecvElevenGift: CMD_HALL.ELEVEN_GIFT_INFO,
  double11Gift: CMD_HALL.QUERY_DOUBLE11_GIFT,

  OpenTask: CMD_HALL.OPEN_TASK_INFO,
  DayTask: CMD_HALL.DAYTASK_INFO,
  DoTask: CMD_HALL.DODAYTASK,
  RewardVideoStatus: CMD_HALL.QUERY_WATCH_VIDEO,
  RewardVideoInfo: CMD_HALL.DO_WATCH_VIDEO,
};

/**
 * Everything that can be bought, and the messages about payments. Catalogues are null until they arrive; each answer
 * replaces the one before.
 */
class PayInfoModel extends hallModel('PayInfo', ANSWERS, () => ({
  orderItemList: [] as PayOrderItem[],
  limitGift: null as LimitGift | null,
  DaoJuLiBaoDataWild: null as PropPack | null,
  DaoJuLiBaoDataScatter: null as PropPack | null,

  /** The levels in order, from 0. */
  vipPrivilegeInfoList: null as Received<typeof CMD_HALL.VIP_PRIVILEGEN_INFO_LIST> | null,
  /** The sum of all payments, in fen. */
  rechargeAmount: 0,
  /** Free coins for VIP levels. Nothing requests them yet. */
  vipFreeScore: null as Read<'loginServer.pay.s2c.BackQueryVipFreeScore'> | null,
  backGetGiftScore: 0,

  /** The last list of payments. It can be empty or contain old ones, so it only means: request again what depends on them. */
  paymentNofity: null as PaymentNotifyItem[] | null,
  /** Set once for each order, when the player has just paid it. */
  paid: null as Payment | null,

  weekCardData: null as WeekCard | null,
  monthCardData: null as WeekCard | null,
  investPlan: null as InvestPlan[] | null,
  /** Successful claims only; `BackRecvInvestPlan` also contains refused ones. */
  RecvInvestPlan: null as Received<typeof CMD_HALL.BACK_INVEST_PLAN> | null,
  BackRecvInvestPlan: null as Received<typeof CMD_HALL.BACK_INVEST_PLAN> | null,

  /** The coins of a draw and of a claimed pool. Refusals are only in the two fields below. */
  double11Lottery: 0,
  double11Reword: 0,
  BackDouble11Lottery: null as Received<typeof CMD_HALL.DOUBLE11_LOTTERY> | null,
  BackDouble11Reword: null as Received<typeof CMD_HALL.DOUBLE11_GETREWORD> | null,

  /** Whether the shop still doubles the next purchase. */
  firstchargTab: { goldAward: 1, diamondAward: 1 } as AwardMarks,
  /** The same for the next notice of a payment, which may come after the shop has already counted it. */
  awardsToCome: { goldAward: 1, diamondAward: 1 } as AwardMarks,
  /** Orders that were already shown and reported. The hall repeats them until they are marked as read. */
  shownOrders: new Set<string>(),
})) {
  /** The next list of payments is an answer. */
  private isAskedForPayments = false;

  override init() {
    super.init();
    receive(HallConnection, {
      [CMD_HALL.QUERY_PAY_ORDER_ITEMS]: ({ goldAward, diamondAward, list }) => {
        this.firstchargTab = { goldAward, diamondAward };
        const { awardsToCome } = this;
        awardsToCome.goldAward &&= goldAward;
        awardsToCome.diamondAward &&= diamondAward;
        if (awardsToCome.goldAward !== goldAward || awardsToCome.diamondAward !== diamondAward)
          clock.after(NOTICE_DELAY, () => Object.assign(awardsToCome, this.firstchargTab));
        this.setOrderItemList(list);
      },
      [CMD_HALL.PAY_LIMIT_GIFT]: ({ list: [gift] }) =>
        this.setLimitGift(gift ? { ...gift, itemList: goodsList(gift.itemList) } : null),
      [CMD_HALL.QUERY_DAOJU_LIBAO_WILD]: (pack) => this.setDaoJuLiBaoDataWild(unpack(pack, GOODS_TYPE_WILD)),
      [CMD_HALL.QUERY_DAOJU_LIBAO_SCATTER]: (pack) => this.setDaoJuLiBaoDataScatter(unpack(pack, GOODS_TYPE_SCATTER)),

      [CMD_HALL.VIP_PRIVILEGEN_INFO_LIST]: (vip) => {
        const { currentCumulativeRechargeAmount: sum } = vip;
        if (sum >= 0) this.setRechargeAmount(sum);
        this.setVipPrivilegeInfoList(vip);
      },
      [CMD_HALL.RECHARGE_AMOUNT]: (answer) => this.setRechargeAmount(answer.currentCumulativeRechargeAmount),
      [CMD_HALL.PAYMENT_NOTIFY]: ({ paymentNotifyItem }) => this.onReceivePaymentNotify(paymentNotifyItem),

      [CMD_HALL.QUERY_WEEK_CARD]: (card) => {
        if (card.msgType === 1) this.setWeekCardData(card);
        if (card.msgType === 2) this.setMonthCardData(card);
      },
      [CMD_HALL.QUERY_INVEST_PLAN]: ({ list }) => this.setInvestPlan(list),
      [CMD_HALL.BACK_INVEST_PLAN]: (answer) => {
        this.setBackRecvInvestPlan(answer);
        if (answer.code === 0) this.setRecvInvestPlan(answer);
      },

      [CMD_HALL.DOUBLE11_LOTTERY]: (answer) => {
        this.setBackDouble11Lottery(answer);
        if (answer.code === 0) this.setDouble11Lottery(answer.gold);
      },
      [CMD_HALL.DOUBLE11_GETREWORD]: (answer) => {
        this.setBackDouble11Reword(answer);
        if (answer.code === 0) this.setDouble11Reword(answer.gold);
      },
    });

    sells(PayInfo, {
      orderItemList: (items) => items,
      firePayOrderItem: ({ list }) => list,
      hongbaoJiasu: ({ item }) => item ?? [],
      firstChargeData: ({ list }) => list,
      dayDiscount: ({ list }) => list,
      weekDiscount: ({ list }) => list,
      limitGift: (gift) => gift,
      exchagneJiayoubao: ({ list }) => list,
      autoFireCard: (card) => card,
      DaoJuLiBaoDataWild: (pack) => pack,
      DaoJuLiBaoDataScatter: (pack) => pack,
      vipPrivilegeInfoList: ({ vipPrivilegeInfo }) => vipPrivilegeInfo.map(packOf),
      ChargeOrderInfo: ({ priceList }) =>
        priceList.flatMap(({ price, orderList }) => orderList.map((order) => ({ ...order, price }))),
    });
  }

  /** The shop. */
  sendPayOrderItemsRequest = toHall(CMD_HALL.QUERY_PAY_ORDER_ITEMS);
  sendFirePayOrderItemsRequest = toHall(CMD_HALL.QUERY_PAY_FIRE_ORDER_ITEMS);
  sendFirstChargeRequest = toHall(CMD_HALL.PAY_FIRST_CHARGE);
  sendLimitGiftrequest = toHall(CMD_HALL.PAY_LIMIT_GIFT);

  /** The daily discounts. */
  sendQueryPayOrderItemRequset = toHall(CMD_HALL.DAY_PREFERENCE_PAY);
  sendQueryWeekDiscountRequset = toHall(CMD_HALL.QUERY_WEEK_DISCOUNT);

  /** The pack that adds exchanges to an offer. */
  sendExchangeJiayoubao(itemId: number) {
    HallConnection.send(CMD_HALL.EXCHAGNEJIAYOUBAO, { itemId });
  }

  sendAutoFireCardRequest = toHall(CMD_HALL.AUTO_FIRE_CARD);

  /** Requests the pack of berserk cards (1) or of scatter cards. */
  sendQueryDaoJuLiBaoRequest(giftType: number) {
    if (giftType === 1) HallConnection.send(CMD_HALL.QUERY_DAOJU_LIBAO_WILD, { msgType: 0 });
    else HallConnection.send(CMD_HALL.QUERY_DAOJU_LIBAO_SCATTER);
  }

  /** The speed-up pack of the red envelopes. */
  sendHongbaoJiasu = toHall(CMD_HALL.HONGBAOJIASU);

  /** Buys goods with diamonds. */
  sendBuyGiftToItemsRequest(order: { itemId: number; num: number }) {
    HallConnection.send(CMD_HALL.BUY_GIFT_TO_ITEMS, order);
  }

  sendQueryChargeOrderState = toHall(CMD_HALL.QUERY_CHARGE_ORDER_STATE);
  sendQueryChargeOrderInfo = toHall(CMD_HALL.QUERY_CHARGE_ORDER_INFO);
  sendQueryVipPrivilegenInfoList = toHall(CMD_HALL.VIP_PRIVILEGEN_INFO_LIST);

  sendTakeVipPrivilegeReward(vipLevel: number) {
    HallConnection.send(CMD_HALL.VIP_PRIVILEGE_REWARD, { vipLevel });
  }

  /** The server has no free coins for VIP levels, so these two send nothing. */
  sendQueryVipFreeScoreRequest() {}

  sendGetVipFreeScoreRequest(_memberType: number) {}

  /** Requests payments that were completed while the player was away. */
  sendPaymentNotifyRequest = () => {
    this.isAskedForPayments = true;
    HallConnection.send(CMD_HALL.PAYMENT_NOTIFY);
  };

  /** Marks the notice of a payment as read. */
  sendChangePaymentNotifyRequest(orderID: string, payID: number) {
    HallConnection.send(CMD_HALL.CHANGE_PAY_MENT_NOTIFY, { payID, orderID });
  }

  /** Buys without paying, on development servers. */
  sendTestPay(payId: number) {
    HallConnection.send(CMD_HALL.HALL_OFFSET_GOODS, { payId });
  }

  /** Requests all four cards. */
  sendQueryWeekZZCardRequest = toHall(CMD_HALL.QUERY_WEEK_CARDZZ);

  /** Claims today's reward of a card. */
  sendRecvWeekCardNew(msgType: number) {
    HallConnection.send(CMD_HALL.RECIVE_WEEK_CARD, { msgType });
  }

  sendQueryInvestPlan = toHall(CMD_HALL.QUERY_INVEST_PLAN);

  sendRecvInvestPlan(msgType: number, day: number) {
    HallConnection.send(CMD_HALL.BACK_INVEST_PLAN, { msgType, day });
  }

  sendQueryNewPlayerPackageInfo = toHall(CMD_HALL.NEW_PLAYER_GIFT);
  sendQueryElevenGiftInfo = toHall(CMD_HALL.ELEVEN_GIFT_INFO);
  sendQueryDouble11GiftRequset = toHall(CMD_HALL.QUERY_DOUBLE11_GIFT);

  /** Draws coins for one of the sale's packs, from 1. */
  sendQueryDouble11Lottery(level: number) {
    HallConnection.send(CMD_HALL.DOUBLE11_LOTTERY, { level });
  }

  /** Claims the pool of one of the sale's packs, from 1. */
  sendQueryDouble11Reword(level: number) {
    HallConnection.send(CMD_HALL.DOUBLE11_GETREWORD, { level });
  }

  sendQueryDayTaskHBState = toHall(CMD_HALL.OPEN_TASK_INFO);
  sendQueryIntoDayTask = toHall(CMD_HALL.DAYTASK_INFO);

  sendQueryDoDayTask(id: number) {
    HallConnection.send(CMD_HALL.DODAYTASK, { id });
  }

  /** Whether a pack of the shop is unknown or sold out. */
  getChargeStatusById(id: number | string): boolean {
    return !this.orderItemList.find((item) => item.id === Number(id))?.availableTimes;
  }

  cheackGiftStatus(ids: (number | string)[]): boolean {
    return ids.some((id) => this.getChargeStatusById(id));
  }

  /** The shop's packs of skill cards, for diamonds. */
  get daoju(): PayOrderItem[] {
    return this.orderItemList.filter(({ id }) => CARD_PACKS.includes(id));
  }

  /** The offer that a payment's id belongs to. */
  getSeverOrderItemInfo = offerOf;

  private onReceivePaymentNotify(items: PaymentNotifyItem[]) {
    const unread = items.filter(({ readResult }) => readResult === 0);
    // If a server repeats its state after each request, the requests below would never end.
    const isRepeated = !unread.length && JSON.stringify(items) === JSON.stringify(this.paymentNofity);
    if (isRepeated && !this.isAskedForPayments) return;
    const isEarly = this.isAskedForPayments || !this.orderItemList.length;
    this.isAskedForPayments = false;
    this.setPaymentNofity(items);
    const payments = unread
      .filter(({ orderID }) => !this.shownOrders.has(orderID))
      .map((item) => ({ ...item, rewards: this.rewardsOf(item) }));
    for (const { orderID } of payments) this.shownOrders.add(orderID);
    reportPurchases(payments);

    HallActivityInfo.sendActivityInfoListRequest();
    this.sendPayOrderItemsRequest();
    TaskSystemInfo.sendQueryZhuanzhuanleInfo();
    this.sendQueryVipPrivilegenInfoList();

    // An order that is sent again was not marked as read: the first request was lost.
    for (const { orderID, payID } of unread) this.sendChangePaymentNotifyRequest(orderID, payID);
    for (const [index, payment] of payments.entries()) {
      // At the start the notice may come before the list with its pack.
      const isUnknown = isEarly && !this.getSeverOrderItemInfo(payment.payID);
      const show = () => this.setPaid(isUnknown ? { ...payment, rewards: this.rewardsOf(payment) } : payment);
      clock.after(index * PAYMENT_GAP + Number(isUnknown) * SHOP_DELAY, forPlayer(show));
    }
  }

  private rewardsOf({ payID, itemList }: PaymentNotifyItem) {
    return rewardsOf(this.getSeverOrderItemInfo(payID), itemList, this.awardsToCome);
  }

  // For callers outside the game: the phone app, host pages and the console

  /** Free coins. This and the next request share their codes with newer ones, and get those answers. */
  sendQueryFreeScoreRequest = () => HallConnection.sendOther(CMD_HALL.QUERY_FREE_SCORE);

  /** Exchanges vouchers for coins. */
  sendGetGiftScoreRequest(gift: number) {
    HallConnection.sendOther(CMD_HALL.GET_GIFT_SCORE, { gift });
  }

  /** Requests a week card (1) or a month card (2). */
  sendQueryWeekCardRequest(msgType: number) {
    HallConnection.send(CMD_HALL.QUERY_WEEK_CARD, { msgType });
  }

  sendRewardVideoStatus = toHall(CMD_HALL.QUERY_WATCH_VIDEO);
  sendGetRewardVideo = toHall(CMD_HALL.DO_WATCH_VIDEO);

  /** The pack for one yuan. */
  cheackOneMoneyStatus(): boolean {
    return this.cheackGiftStatus([47]);
  }

  /** The super-value pack. */
  cheackSuperGiftStatus(): boolean {
    return this.cheackGiftStatus([8]);
  }
}
export const PayInfo = new PayInfoModel();

/** A prop pack with its goods in the order shown: its card, coins, diamonds, the others. */
function unpack(pack: Received<typeof CMD_HALL.QUERY_DAOJU_LIBAO_WILD>, card: number): PropPack {
  const itemList: GoodsCount[] = [];
  for (const goods of goodsList(pack.itemList))
    if (goods.goodsID === card) itemList.unshift(goods);
    else itemList.push(goods);
  const coins = { goodsID: GOODS_TYPE_COIN, goodsCount: pack.gold };
  const diamonds = { goodsID: GOODS_TYPE_GEM, goodsCount: pack.gift };
  itemList.splice(1, 0, coins, diamonds);
  return { ...pack, itemList };
}
