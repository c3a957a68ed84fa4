import type { Node } from '~/engine/node';
import type { Click } from '~/engine/widgets/button';
import { button, card, cornerMark, drawing, label, type Place, picture } from './kit';
import { box, glow, onEnamel, plate } from './look';

const OFFER = { width: 448, height: 356 };

export interface Offer {
  /** A path. */
  picture: string;
  /** What the buyer gets. */
  contents: string;
  price: string;
  /** What is paid with, unless it is money. */
  priceIcon?: string;
  /** On the red flag: "首充双倍". */
  mark?: string;
  /** Added to the contents: "+6万". */
  bonus?: string;
}

/** Something for sale, with its price to press. */
export const offerCard = (offer: Offer, buy: Click | (() => void)): Node =>
  card(
    OFFER.width,
    OFFER.height,
    'violet',
    {},
    drawing(360, 208, [{ kind: 'ellipse', x: 180, y: 104, rx: 180, ry: 104, fill: glow('#ffffff') }], { y: 66 }),
    picture(offer.picture, 232, 203, { y: 68 }),
    drawing(412, 44, [box(412, 44, 14, { fill: '#2A168480' })], { y: -58 }),
    label(offer.contents, { ...onEnamel(34, 'violet', 0xfff3b0), fit: 400 }, { y: -58 }),
    button(offer.price, 'gold', buy, { size: 'price', width: 300, icon: offer.priceIcon, y: -125, name: 'buy' }),
    offer.mark && cornerMark(offer.mark, { x: -144, y: 157, name: 'mark' }),
    offer.bonus && bonusSeal(offer.bonus, { x: 158, y: 112 }),
  );

const SEAL = 116;
/** The green seal that tells what comes on top. */
const bonusSeal = (bonus: string, place: Place) =>
  drawing(
    SEAL,
    SEAL,
    plate(SEAL, SEAL, 'green', { r: SEAL / 2, drop: 0, line: 4, gloss: false }),
    place,
    label('加送', onEnamel(24, 'green'), { y: 18 }),
    label(bonus, { ...onEnamel(26, 'green', 0xfff3a0), fit: SEAL - 24 }, { y: -11 }),
  );
