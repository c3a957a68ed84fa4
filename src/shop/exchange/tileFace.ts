/*
 * Draws the face of an exchange tile as a list of parts, in which later ones lie over earlier
 * ones. The novice ticket has a face of its own, while other offers show picture, stock, name and
 * price. Both end with the same cover, which is empty unless an offer for money is used up. The
 * tile itself changes too: it is repainted, and a ticket stores a label in its `timeNode`.
 */
import type { ExchangeItem } from '~/common/datamodel/hall/HallExternInfo';
import { GOODS_TYPE_GIFT } from '~/common/define/goods';
import {
  button,
  buttonFace,
  halo,
  label,
  node,
  type Part,
  paint,
  picture,
  plated,
  stamp,
  strip,
  veil,
} from '~/common/widget/kit';
import { type Enamel, money, onEnamel } from '~/common/widget/look';
import type { exchangeItem } from './exchangeItem';
import { isForLife, isForMoney, isTicket, leftForLife, pictureOf, stockMark } from './offers';

export const TILE = { width: 296, height: 400 };
/**
 * The price and the booster button share this place, so the booster covers the price of a used-up
 * offer.
 */
const PRICE = { size: 'price', width: 256, y: -144 } as const;

/** The parts of a tile, from back to front. */
export function tileFace(tile: exchangeItem, offer: ExchangeItem): Part[] {
  paint(tile, isTicket(offer) ? 'gold' : 'violet');
  if (isTicket(offer)) return [...ticketFace(tile, offer), ...cover(tile, offer)];
  // An offer for money whose `vipLowest` is 0 gets the beginners' badge instead of a VIP level.
  // Parts that do not apply stay in the list as `false`.
  const isMoney = isForMoney(offer);
  return [
    halo(270, 230, '#ffffff', { y: 40 }),
    picture(pictureOf(offer), 232, 180, { y: 42 }),
    stock(offer),
    isMoney && (offer.vipLowest ? badge(`VIP${offer.vipLowest}`, 'gold') : badge('新手', 'green')),
    label(offer.nameStr, { ...money(isMoney ? 56 : 44), fit: 272 }, { y: -72 }),
    isMoney &&
      offer.giftLeftNum > 0 &&
      small('red', 272, { y: -10 }, label(`今日限时兑换${offer.giftLeftNum}次`, { ...onEnamel(27, 'red'), fit: 256 })),
    buttonFace(offer.price, 'gold', { ...PRICE, icon: `hall/goods/${GOODS_TYPE_GIFT}` }),
    ...cover(tile, offer),
  ];
}

/** The ticket for 100 yuan from the new player's week. */
function ticketFace(tile: exchangeItem, offer: ExchangeItem): Part[] {
  // The label starts empty and is created before the list, because the red strip below holds it.
  tile.timeNode = label('', onEnamel(32, 'red'), { y: -18 });
  return [
    halo(270, 230, '#ffffff', { y: 70 }),
    picture(pictureOf(offer), 250, 190, { y: 80 }),
    strip('red', 268, 84, { y: -56 }, label('新手专享', onEnamel(28, 'red', 0xfff3b0), { y: 18 }), tile.timeNode),
    buttonFace('x1', 'red', { ...PRICE, icon: 'hall/newPlayer7day/new7_duihuanquan' }),
  ];
}

/** Covers an offer that the player has used up: shows when it is available again, or how to get more of it today. */
function cover(tile: exchangeItem, offer: ExchangeItem): Part[] {
  // Offers for coins are not covered, even when `selfLeftNum` is 0.
  if (!isForMoney(offer) || offer.selfLeftNum > 0) return [];
  // With a `limitDays` of 2 and a `selfUseNum` of 2, a lifetime offer has 0 left, so the stamp
  // that says "tomorrow" is left out; with 1 used it appears.
  const comesBack = !isForLife(offer) || leftForLife(offer) > 0;
  const hasBooster = !isForLife(offer) && offer.canBuyGift;
  return [
    veil(TILE, false),
    comesBack && stamp('明日再来', { y: 52, scale: 1.08 }),
    hasBooster && button('加油包', 'green', () => tile.onClickBuy(), { ...PRICE, icon: 'hall/icon/booster' }),
  ];
}

function stock(offer: ExchangeItem): Part {
  // From a pool of 100, 31 left count as ample and 30 as tight, because the share must exceed 0.3;
  // 0 left means sold out.
  const { image, text, color } = stockMark(offer);
  return node({ x: -59, y: 164 }, picture(image, 158, 48), label(text, onEnamel(27, color), { x: 18 }));
}
const small = (set: Enamel, width: number, place: object, text: Part) =>
  plated(set, { r: 14, drop: 3, line: 4, gloss: false }, { width, height: 46, ...place }, text);
const badge = (text: string, set: Enamel) => small(set, 88, { x: 93, y: 164 }, label(text, onEnamel(26, set)));
