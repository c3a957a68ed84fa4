// The popup of a pack for sale. Its hero stands on the ribbon, in front of turning rays. A layout adds only the
// contents: `packPopup({ title, hero, close }, worth(…), extras(…), payButton('6元抢购', buy))`.

import type { Node } from '~/engine/node';
import { onEnamel } from '../look';
import { rays } from '../rays';
import { button } from './buttons';
import { halo, lit } from './lights';
import { column, row } from './lines';
import { isPart, label, node, type Part, picture, sprite, toPart } from './parts';
import { strip } from './plate';
import { overAll, type PanelOptions, panel } from './popups';
import { card } from './surfaces';

interface PackOptions extends PanelOptions {
  /** The name of a picture in "hall/hero/", or any part. */
  hero: string | Part;
  heroScale?: number;
}
const HERO = { width: 440, height: 320 };
/** How many pixels of the hero's foot lie behind the panel. */
const FOOT = 46;
const COINS: [x: number, y: number, scale: number, angle: number, isTilted?: boolean][] = [
  [-344, 77, 1.05, 0],
  [-238, 196, 0.7, -20],
  [227, 216, 0.75, 30, true],
  [340, 132, 0.9, 10],
  [376, -40, 0.8, -30, true],
  [-386, -78, 0.8, 60, true],
];

export function packPopup({ hero, heroScale = 1.45, ...options }: PackOptions, ...children: Part[]): Node {
  const coins = COINS.map(([x, y, scale, angle, isTilted]) =>
    sprite(isTilted ? 'effs/eff_coins_common/coins_common/tilt' : 'fishing/game/coin', { x, y, scale, angle }),
  );
  const stage = node(
    { width: heroScale * HERO.width, height: heroScale * HERO.height },
    rays(1100),
    sprite('hall/light/glow', { scale: 2.5, opacity: 140 }),
    ...coins,
    toPart(hero, (name) => sprite(`hall/hero/${name}`, { scale: heroScale, name: 'hero' })),
  );
  // Hero and panel form one column, so that they pop in together. The hero stands behind the panel.
  return overAll(column({ name: 'panel', gap: -FOOT }, stage, panel(options, ...children)), options);
}

const WIDTH = 824;
type Extra = [image: string, text: Part | string, amount?: Part];

/**
 * The extras of a pack: a card for each, all of the same width, with a picture and a text on a strip. If an amount is
 * given, text and amount stand beside the picture instead.
 */
export function extras(...goods: Extra[]): Node {
  const width = (WIDTH - 16 * (goods.length - 1)) / goods.length;
  return row({ gap: 16 }, ...goods.map((one) => extra(width, one)));
}
function extra(width: number, [image, text, amount]: Extra): Node {
  const side = width / 2 - 20;
  const words = toPart(text, (line) =>
    label(line, { ...onEnamel(34, 'violet', amount ? 0xffffff : 0xfff3b0), fit: amount ? side : width - 40 }),
  );
  if (amount)
    return card(
      width,
      226,
      'violet',
      {},
      halo(side + 60, 190, '#ffffff', { x: -width / 4 }),
      picture(image, side, 160, { x: -width / 4 }),
      column({ width: side, x: width / 4 - 6 }, words, amount),
    );
  return card(
    width,
    226,
    'violet',
    {},
    halo(width - 40, 170, '#ffffff', { y: 24 }),
    picture(image, width - 60, 140, { y: 28 }),
    isPart(words) && strip('violet', width - 24, 52, { y: -76 }, words),
  );
}

/** The button with the price, the only lit one of the popup. */
export const payButton = (text: string | number, click: () => void, width = 560) =>
  lit(button(text, 'gold', click, { size: 'huge', width }));
