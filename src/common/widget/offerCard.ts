import type { Node } from '~/engine/node';
import { button, card, cornerMark, halo, label, picture, seal, strip } from './kit';
import { onEnamel } from './look';

const OFFER = { width: 448, height: 356 };

export interface Offer {
  /** The path of a picture. */
  picture: string;
  /** The goods as a text. */
  contents: string;
  price: string;
  /** The icon of the currency, unless it is money. */
  priceIcon?: string;
  /** The text on the red flag: "首充双倍". */
  mark?: string;
  /** Extra goods, shown after the contents: "+6万". */
  bonus?: string;
}

/** Something for sale. The button with its price calls `buy`. */
export const offerCard = (offer: Offer, buy: () => void): Node =>
  card(
    OFFER.width,
    OFFER.height,
    'violet',
    {},
    halo(360, 208, '#ffffff', { y: 66 }),
    picture(offer.picture, 232, 203, { y: 68 }),
    strip('violet', 412, 44, { y: -58 }, label(offer.contents, { ...onEnamel(34, 'violet', 0xfff3b0), fit: 400 })),
    button(offer.price, 'gold', buy, { size: 'price', width: 300, icon: offer.priceIcon, y: -125, name: 'buy' }),
    offer.mark && cornerMark(offer.mark, { x: -144, y: 157, name: 'mark' }),
    offer.bonus && seal('加送', offer.bonus, { x: 158, y: 112 }),
  );
