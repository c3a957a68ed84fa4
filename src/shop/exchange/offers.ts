import {
  EXCHANGE_FOR_MONEY,
  type ExchangeItem,
  HallExternInfo,
  isEarned,
  NOVICE_TICKET,
} from '~/common/datamodel/hall/HallExternInfo';
import { MAX_VIP } from '~/common/datamodel/hall/HallGoodsInfo';

// Facts about an offer, for the exchange's screens

/** Values of `dayType`: the limit of an offer counts for each day, or once for ever. */
const PER_DAY = 1;
const ONCE_AND_FOR_ALL = 2;
/** Players also see the offers for this many VIP levels above their own. */
const LEVELS_AHEAD = 4;

export const isForMoney = ({ goodType }: ExchangeItem) => goodType === EXCHANGE_FOR_MONEY;
export const isTicket = ({ id }: ExchangeItem) => id === NOVICE_TICKET;
export const isForLife = ({ dayType }: ExchangeItem) => dayType === ONCE_AND_FOR_ALL;
/** How often the player can still take an offer that is limited for life. */
export const leftForLife = ({ limitDays, selfUseNum }: ExchangeItem) => limitDays - selfUseNum;

/** "2元" of "2元红包". */
export const yuanOf = ({ nameStr }: ExchangeItem) => `${nameStr.split('元')[0]}元`;

const ENVELOPES = [500, 1000, 5000, 10_000];
const COINS = [500, 1000, 5000, 10_000, 50_000];
/** The higher the price, the more the picture shows. */
export function pictureOf(offer: ExchangeItem): string {
  if (isTicket(offer)) return 'hall/goods/duihuan_100_card';
  const place = (prices: number[]) => 1 + prices.filter((price) => offer.price >= price).length;
  return isForMoney(offer) ? `hall/exchangeNew/icon_${place(ENVELOPES)}` : `hall/shop/gold${place(COINS)}`;
}

const AMPLE = { image: 'hall/exchangeNew/chongzu', text: '充足', color: 'green' } as const;
const TIGHT = { image: 'hall/exchangeNew/jinzhang', text: '紧张', color: 'bronze' } as const;
const NOTHING = { image: 'hall/exchangeNew/buzu', text: '抢光', color: 'grey' } as const;
/** The stock of today, which all players share. */
export function stockMark({ leftNum, poolnum }: ExchangeItem) {
  if (leftNum === 0) return NOTHING;
  return leftNum / poolnum > 0.3 ? AMPLE : TIGHT;
}

/** The offers of one kind that a player of this VIP level sees. */
export const shownOffers = (goodType: number, level: number) =>
  HallExternInfo.BackQueryExchangeItem.filter((offer) => {
    if (offer.goodType !== goodType) return false;
    const isLeft = offer.dayType === PER_DAY || (isForLife(offer) && leftForLife(offer) > 0);
    return !isForMoney(offer) || (isLeft && offer.vipLowest <= level + LEVELS_AHEAD);
  });

/** Whether a player with so many vouchers and this VIP level can take the offer now. */
export const isOpenTo = (offer: ExchangeItem, vouchers: number, level: number) =>
  offer.leftNum > 0 && offer.selfLeftNum > 0 && offer.price <= vouchers && offer.vipLowest <= level && isEarned(offer);

const least = (offers: ExchangeItem[], value: (offer: ExchangeItem) => number) =>
  offers.toSorted((a, b) => value(a) - value(b))[0];

/**
 * Proposals after an exchange: the cheapest offer that the player can still take, and the best one of the next VIP
 * level.
 */
export function proposals(vouchers: number, level: number) {
  const offers = HallExternInfo.BackQueryExchangeItem.filter(isForMoney);
  const affordable = offers.filter(
    (offer) =>
      offer.selfLeftNum > 0 && offer.price <= vouchers && isForLife(offer) && leftForLife(offer) > 0 && isEarned(offer),
  );
  return {
    current: least(affordable, ({ price }) => price),
    next:
      level < MAX_VIP
        ? least(
            offers.filter(({ vipLowest }) => vipLowest === level + 1),
            ({ price }) => -price,
          )
        : undefined,
  };
}
