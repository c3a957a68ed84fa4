/*
 * Lets players exchange vouchers for money or coins. The offer tables are fixed, and what a player
 * may still take is computed by `stateOf` from the exchanges in the players' books, so no separate
 * counters need a daily reset. The list that the client sees and the checks in `exchange` use the
 * same state. A successful exchange first trades the goods and then enters the book, which lowers
 * the player's limit and the shared stock at once.
 */
import { CMD_HALL } from '~/common/define/CMD_HALL';
import { goodsList } from '~/common/define/goods';
import type { ToServer } from '~/common/net/commands';
import type { Read } from '~/common/net/ProtoBuilder';
import { hallAnswers, push } from '../core/answers';
import { trade } from '../core/goods';
import { people } from '../core/people';
import { COINS, type Player, partOf, VOUCHERS, world } from '../core/players';
import { count } from '../core/statistics';
import { seconds, startOfDay } from '../core/time';
import { endWeek, isWeekFull, noviceLeft } from './novice';
import { BOOSTER } from './packs';
import { timesBought } from './payments';

/**
 * The kinds of offers, sent to the client as `goodType`. The book keeps `COINS` in place of
 * `FOR_COINS`.
 */
const [FOR_MONEY, FOR_COINS] = [1, 2];

/**
 * An offer has either `perDay` or `ever`. If `ever` is set, `stateOf` ignores `perDay` for the
 * player's limit; with neither, nobody could take the offer.
 */
interface Offer {
  id: number;
  nameStr: string;
  /** In vouchers. */
  price: number;
  /** Fen, or coins. */
  num: number;
  vipLowest: number;
  /** How often a player may take it, in a day or ever. */
  perDay?: number;
  ever?: number;
  /** The pack that adds exchanges for the rest of the day. */
  booster?: typeof BOOSTER;
  /** How many all players together can take in a day. */
  stock?: number;
}

/** Costs no vouchers, but all seven envelopes of a new player's week. */
const TICKET: Offer = { id: 10099, nameStr: '100元', price: 0, num: 10_000, vipLowest: 0, ever: 1 };

/** Cheapest first: the last step of the tutorial points at the first offer that the player can take. */
const MONEY: Offer[] = [
  { id: 1, nameStr: '0.3元', price: 30, num: 30, vipLowest: 0, ever: 1 },
  { id: 2, nameStr: '2元', price: 200, num: 200, vipLowest: 0, ever: 3 },
  { id: 3, nameStr: '5元', price: 500, num: 500, vipLowest: 0, perDay: 1, booster: BOOSTER },
  { id: 4, nameStr: '10元', price: 1000, num: 1000, vipLowest: 1, perDay: 3 },
  { id: 5, nameStr: '50元', price: 5000, num: 5000, vipLowest: 3, perDay: 1, stock: 30 },
  { id: 6, nameStr: '100元', price: 10_000, num: 10_000, vipLowest: 5, perDay: 1, stock: 10 },
];
/**
 * Here `num` is the count of goods 1001 that the exchange adds. A stock of 0 is kept as 0 and not
 * replaced by `POOL`, so offer 16 is listed but refused for lack of stock.
 */
const GOODS: Offer[] = [
  { id: 11, nameStr: '5万金币', price: 100, num: 50_000, vipLowest: 0, perDay: 50 },
  { id: 12, nameStr: '30万金币', price: 500, num: 300_000, vipLowest: 0, perDay: 50 },
  { id: 13, nameStr: '70万金币', price: 1000, num: 700_000, vipLowest: 0, perDay: 50 },
  { id: 14, nameStr: '400万金币', price: 5000, num: 4_000_000, vipLowest: 0, perDay: 50, stock: 30 },
  { id: 15, nameStr: '900万金币', price: 10_000, num: 9_000_000, vipLowest: 0, perDay: 50, stock: 10 },
  { id: 16, nameStr: '5000万金币', price: 50_000, num: 50_000_000, vipLowest: 0, perDay: 50, stock: 0 },
];
/**
 * The daily stock of an offer that sets none of its own.
 */
const POOL = 100;

/**
 * A player's exchanges, oldest first. Limits of the kind `ever` count the whole list, so removing
 * old entries would give players those exchanges back.
 */
const book = partOf('exchanges', () => ({
  list: [] as { id: number; goodType: number; num: number; opTime: number }[],
}));

/**
 * Counts by id alone, so ids must be unique across `MONEY`, `GOODS` and the ticket. Without
 * `since`, it counts all exchanges in the book.
 */
const used = (player: Player, { id }: Offer, since = 0) =>
  book(player).list.filter((exchange) => exchange.id === id && exchange.opTime >= since).length;

/** Today's stock, shared by all players. */
const stockOf = (offer: Offer) =>
  (offer.stock ?? POOL) -
  [...world.players.values()].reduce((sum, player) => sum + used(player, offer, startOfDay()), 0);

/**
 * Exchanges from the booster are used up after the regular ones. With `perDay` 1, a booster that
 * adds 3 and 2 exchanges today, `selfLeftNum` is max(0, 1 - 2) = 0 and `giftLeftNum` is 3 - (2 -
 * 1) = 2.
 */
function stateOf(player: Player, offer: Offer) {
  const today = used(player, offer, startOfDay());
  const ever = used(player, offer);
  const { perDay = 0, booster } = offer;
  // Purchases count from the start of the day, so unused extra exchanges do not carry over to the
  // next.
  const added = booster ? booster.addNum * timesBought(player, booster.id, startOfDay()) : 0;
  return {
    leftNum: stockOf(offer),
    selfLeftNum: offer.ever ? offer.ever - ever : Math.max(0, perDay - today),
    selfUseNum: ever,
    giftLeftNum: Math.max(0, added - Math.max(0, today - perDay)),
    canBuyGift: booster !== undefined && added === 0,
  };
}

/** Includes the ticket until it is used or the new player's week is over. */
const moneyFor = (player: Player) => (noviceLeft(player) > 0 ? [MONEY[0]!, TICKET, ...MONEY.slice(1)] : MONEY);

const listed = (player: Player, offers: Offer[], goodType: number) =>
  offers.map((offer) => ({
    ...offer,
    ...stateOf(player, offer),
    goodType,
    dayType: offer.ever ? 2 : 1,
    getNum: offer.perDay,
    limitDays: offer.ever,
    poolnum: POOL,
    payID: offer.booster?.id,
    finish7DayTask: isWeekFull(player),
  }));

/** Exchanges vouchers for an offer. Returns why not, or `undefined` if it worked. */
function exchange(player: Player, offer: Offer | undefined, goodType: number): string | undefined {
  // Callers pass the result of their search by id unchecked, so an unknown id ends here.
  if (!offer) return '没有这件商品';
  const { leftNum, selfLeftNum, giftLeftNum } = stateOf(player, offer);
  if (player.memberOrder < offer.vipLowest) return `VIP${offer.vipLowest}以上才可以兑换`;
  if (leftNum < 1) return '今日库存不足';
  if (selfLeftNum < 1 && giftLeftNum < 1) return '兑换次数已用完';
  // Compares the object itself, so callers must pass the offer from `moneyFor` and not a copy as
  // `listed` makes.
  if (offer === TICKET && !isWeekFull(player)) return '100元兑换券不足';
  const price = { goodsID: VOUCHERS, goodsCount: -offer.price };
  // Coins are added in the same trade that takes the vouchers; for money, only the price is
  // traded. A failed trade returns before the book changes, so it costs neither limit nor stock.
  if (!trade(player, [price, ...(goodType === FOR_COINS ? goodsList(`1001:${offer.num}`) : [])])) return '礼券不足';
  book(player).list.push({
    id: offer.id,
    goodType: goodType === FOR_COINS ? COINS : goodType,
    num: offer.num,
    opTime: seconds(),
  });
  count(player, 'exchanges');
  if (offer === TICKET) endWeek(player);
  return undefined;
}

/**
 * Searches `moneyFor`, so the ticket's id is unknown once the new player's week is over. Without
 * an account `exchange` is not called, and nothing is charged.
 */
function payOut(
  player: Player,
  { itemId, txType }: Read<ToServer[typeof CMD_HALL.PRESENT_TO_MONEY]>,
  hasAccount: boolean,
) {
  const offer = moneyFor(player).find(({ id }) => id === itemId);
  const refused = hasAccount ? exchange(player, offer, FOR_MONEY) : '请先授权收款账号';
  if (refused) return { code: 1, msg: refused };
  return {
    code: 0,
    price: offer?.price,
    num: offer?.num,
    txType,
    itemId,
  };
}

export default hallAnswers({
  [CMD_HALL.QUERY_EXCHANGE_ITEM]: (player) => ({
    list: [...listed(player, moneyFor(player), FOR_MONEY), ...listed(player, GOODS, FOR_COINS)],
  }),

  // The first six people are shown with the amounts of the money offers in turn: 30 for the first,
  // 10,000 for the sixth. The player's own list is a reversed copy, newest first, which leaves the
  // book in its order.
  [CMD_HALL.QUERY_EXCHANGE_RECENT]: (player) => ({
    list: people.slice(0, 6).map((person, index) => ({ ...person, score: MONEY[index % MONEY.length]!.num })),
    list2: book(player).list.toReversed(),
  }),

  [CMD_HALL.PRESENT_TO_MONEY]: (player, request) => payOut(player, request, Boolean(request.openId)),

  /** Development builds send this code, which needs no account, and expect the answer of the other. */
  [CMD_HALL.TEST_TO_MONEY]: (player, request) => {
    push(player, CMD_HALL.PRESENT_TO_MONEY, payOut(player, request, true));
    return undefined;
  },

  [CMD_HALL.HALL_EXCHANGE_GOODS]: (player, { itemId }) => {
    // Only `GOODS` is searched, so the id of a money offer is refused here.
    const offer = GOODS.find(({ id }) => id === itemId);
    const refused = exchange(player, offer, FOR_COINS);
    if (refused) return { code: 1, msg: refused };
    return { code: 0, items: `1001:${offer?.num}` };
  },
});
