import { FormatNumToString } from '~/common/tool/format';
import { headPicture } from '~/common/widget/assets';
import { amount, card, column, head, inside, label, node, sprite, strip, swept, WIDE } from '~/common/widget/kit';
import { type Enamel, onEnamel } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import type { Ranked } from './ranked';

const WIDTH = 304;
const HEIGHT = 440;
const FRAME = 186;
/** The size of all three cards together. */
export const CARDS_SIZE = { width: inside(WIDE), height: HEIGHT };
const REWARDS = 104;
/** The cards by place: the first is in the middle and higher. The crowns of the others stand above their cards. */
const PLACES: { set: Enamel; x: number; height: number; crown: number }[] = [
  { set: 'gold', x: 0, height: HEIGHT, crown: 8 },
  { set: 'lilac', x: -324, height: 396, crown: -10 },
  { set: 'bronze', x: 324, height: 396, crown: -10 },
];

function winnerCard({ rank, nickName, faceID, mammon, gold, present }: Ranked): Node {
  const { set, x, height, crown } = PLACES[rank - 1]!;
  const face = height / 2 - crown - FRAME / 2;
  const foot = 16 + REWARDS - height / 2;
  const rewards = column(
    { gap: 2, align: 'start' },
    amount('hall/common/icon_jinbi', FormatNumToString(gold), 34),
    amount('hall/goods/1003', FormatNumToString(present), 34),
  );
  return card(
    WIDTH,
    height,
    set,
    { x, y: (height - HEIGHT) / 2 },
    node(
      { y: face },
      head(headPicture(faceID), 108),
      sprite(`hall/rank/frame${rank}`, { width: FRAME, height: FRAME }, { stretch: true }),
    ),
    column(
      { y: (face - FRAME / 2 + foot) / 2, gap: -8 },
      label(nickName, { ...onEnamel(38, set), fit: WIDTH - 24 }),
      label(FormatNumToString(mammon), onEnamel(44, set, 0xfff3b0)),
    ),
    strip(set, WIDTH - 24, REWARDS, { y: foot - REWARDS / 2 }, rewards),
  );
}

/** The cards of the first three. A place that nobody has stays empty. */
export const winnerCards = (winners: Ranked[]): Node => node(CARDS_SIZE, ...winners.map(winnerCard));
/** The same cards with a light that passes over them. */
export const sweptCards = (winners: Ranked[]): Node => {
  const cards = winnerCards(winners);
  for (const one of cards.children) swept(one);
  return cards;
};
