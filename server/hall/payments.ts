import { CMD_GAME } from '~/common/define/CMD_GAME';
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { currencies, type GoodsCount, goodsList } from '~/common/define/goods';
import { SMT_TIP } from '~/common/define/systemMessages';
import { settings } from '~/config/settings';
import { hallAnswers, push } from '../core/answers';
import { trade } from '../core/goods';
import { newToken, type Player, partOf } from '../core/players';
import { seconds } from '../core/time';

/** A pack for money, in the fields of the catalogues. */
export interface Pack {
  /** The id that purchases name. No two packs share one. */
  id: number;
  name: string;
  /** In yuan. */
  price: number;
  gold?: number;
  /** Diamonds. */
  gift?: number;
  /** Vouchers. */
  present?: number;
  itemList?: string;
}

/** What a feature can define for the packs that it sells. */
interface Terms<P> {
  /** How often the player can still buy it; without this, there is no limit. */
  left?(player: Player, pack: P): number;
  /** What the player gets, if that differs from the pack's own goods. */
  goods?(player: Player, pack: P): GoodsCount[];
  /** Called after a purchase, when the goods are given. */
  bought?(player: Player, pack: P): void;
}

interface Order {
  payID: number;
  orderID: string;
  /** In fen. */
  price: number;
  time: number;
  isRead: boolean;
  itemList: string;
}

/** All purchases of a player. Totals, VIP levels and limits are computed from them. */
const book = partOf('payments', () => ({ orders: [] as Order[] }));

/** A pack on sale, with the definitions of its feature. */
interface Sale {
  pack: Pack;
  left(player: Player): number;
  goods(player: Player): GoodsCount[];
  bought(player: Player): void;
}
const sales = new Map<number, Sale>();

/** Puts packs on sale: `sell([{ id: 181, … }], { left: … })`. */
export function sell<P extends Pack>(list: P[], terms: Terms<P> = {}) {
  for (const pack of list) {
    sales.set(pack.id, {
      pack,
      left: (player) => terms.left?.(player, pack) ?? 1,
      goods: (player) => terms.goods?.(player, pack) ?? goodsOf(pack),
      bought: (player) => terms.bought?.(player, pack),
    });
  }
}

export const packOf = (id: number): Pack | undefined => sales.get(id)?.pack;

/** All goods in a pack. */
export const goodsOf = (pack: Pack): GoodsCount[] => [...currencies(pack), ...goodsList(pack.itemList)];

/** How often a player bought a pack, since a time. */
export const timesBought = (player: Player, id: number, since = 0) =>
  book(player).orders.filter(({ payID, time }) => payID === id && time >= since).length;

/** When a player last bought a pack; 0 if never. */
export const lastBought = (player: Player, id: number) =>
  book(player).orders.findLast(({ payID }) => payID === id)?.time ?? 0;

/** How much a player has paid since a time, in fen. */
export const paid = (player: Player, since = 0) =>
  book(player).orders.reduce((sum, { price, time }) => sum + (time >= since ? price : 0), 0);

/** The total payments, in fen, for each VIP level. */
export const VIP_LEVELS = [0, 600, 3000, 10_000, 20_000, 50_000, 100_000, 300_000, 1_000_000, 3_000_000];

/** Yuan. Larger payments are refused, so that a refusal can be tested. */
const LARGEST_PAYMENT = 500;

/** Called after each purchase, when the goods are given. */
export const purchaseListeners: ((player: Player) => void)[] = [];

function refuse(player: Player, msg: string) {
  push(player, CMD_HALL.SYSTEM_MESSAGE, { type: SMT_TIP, msg });
  return msg;
}

/**
 * Completes a payment: stores it, gives the goods and sends all changes. A refused payment changes nothing, and the
 * reason is returned.
 */
export function purchase(player: Player, payID: number): string | undefined {
  const sale = sales.get(payID);
  if (!sale) return refuse(player, '支付失败：没有这件商品');
  if (sale.pack.price > LARGEST_PAYMENT) return refuse(player, `支付失败：单笔金额不能超过${LARGEST_PAYMENT}元`);
  if (sale.left(player) < 1) return refuse(player, '支付失败：该商品已售完');

  const goods = sale.goods(player);
  const order: Order = {
    payID,
    orderID: newToken(),
    price: Math.round(sale.pack.price * 100),
    time: seconds(),
    isRead: false,
    itemList: goods.map(({ goodsID, goodsCount }) => `${goodsID}:${goodsCount}`).join('|'),
  };
  book(player).orders.push(order);
  trade(player, goods);
  sale.bought(player);
  raiseLevel(player);
  push(player, CMD_HALL.PAYMENT_NOTIFY, { paymentNotifyItem: [noticeOf(order)] });
  for (const listener of purchaseListeners) listener(player);
  return undefined;
}

function raiseLevel(player: Player) {
  const total = paid(player);
  push(player, CMD_HALL.RECHARGE_AMOUNT, {
    currentCumulativeRechargeAmount: total,
  });
  const memberOrder = VIP_LEVELS.findLastIndex((amount) => total >= amount);
  if (memberOrder <= player.memberOrder) return;
  player.memberOrder = memberOrder;
  // In a room, the others see the new level at the player's seat.
  const code = player.game ? CMD_GAME.GAME_PUSH_USER_INFO : CMD_HALL.HALL_PUSH_USER_INFO;
  push(player, code, { userId: player.userId, memberOrder });
}

const noticeOf = ({ isRead, ...order }: Order) => ({ ...order, readResult: Number(isRead) });

export default hallAnswers({
  [CMD_HALL.HALL_OFFSET_GOODS]: (player, { payId }) => {
    if (settings.IS_DEBUG_SHOP) purchase(player, payId);
    return undefined;
  },

  [CMD_HALL.PAYMENT_NOTIFY]: (player) => {
    const unread = book(player).orders.filter(({ isRead }) => !isRead);
    return { paymentNotifyItem: unread.map(noticeOf) };
  },

  [CMD_HALL.CHANGE_PAY_MENT_NOTIFY]: (player, { orderID }) => {
    const order = book(player).orders.find((one) => one.orderID === orderID);
    if (order) order.isRead = true;
    return undefined;
  },
});
