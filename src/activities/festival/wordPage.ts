/*
 * Builds the page on which sets of word cards are exchanged for rewards: the player's cards on
 * top, the list of sets below. wordPage creates the component and gives it a row builder, the
 * count labels and the list's column, then attaches it to the page. For each set, wordRow compares
 * the needed cards with the owned ones and derives the size, the chest and the button's colour
 * from that.
 */
import { WORD_CARDS } from '~/common/define/goods';
import { FormatNumToStringSW } from '~/common/tool/format';
import {
  button,
  card,
  column,
  grid,
  halo,
  label,
  node,
  paint,
  picture,
  row,
  scrollWell,
  well,
} from '~/common/widget/kit';
import { onEnamel, TEXT } from '~/common/widget/look';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { collectWordLayout } from './collectWordLayout';
import { Hint } from './Hint';
import { PAGE } from './pageSize';
import { contentsOf, type Exchange, isComplete } from './words';

const STRIP = 158;
const CAPTION = 40;
const GAP = 14;
const PADDING = 20;
/** The colour of the chest, by the number of different cards in a set. Other sets have no chest. */
const BOXES: Record<number, string> = { 2: 'green', 4: 'silver', 5: 'violet', 8: 'gold' };
/** Larger sets fill two lines. */
const ONE_LINE = 5;
const BIG = { height: 373, chest: 214, card: 108, columns: 4 };
const SMALL = { height: 200, chest: 158, card: 92, columns: ONE_LINE };
const MISSING_COLOR = 0xff6a5a;

/**
 * With 3 of 5 cards the picture is dimmed and "3/5" takes the warning colour; 5 of 5 is enough.
 */
function wordCard(index: number, owned: number, needed: number, size: number): Node {
  const isShort = owned < needed;
  return column(
    { gap: -2 },
    picture(`hall/goods/${WORD_CARDS[index]}`, size, size, { opacity: isShort ? 153 : 255 }),
    label(`${owned}/${needed}`, { ...onEnamel(30, 'violet', isShort ? MISSING_COLOR : 0xfff3b0), fit: size }),
  );
}

function wordRow(self: collectWordLayout, exchange: Exchange, owned: number[]): Node {
  const width = PAGE.width - 2 * PADDING;
  // Counts different cards, not pieces: [5, 5, 0, 0, 0, 5, 5, 5] gives 5, so the row is small and
  // its chest violet.
  const wordNum = exchange.word.filter((needed) => needed > 0).length;
  const { height, chest, card: size, columns } = wordNum > ONE_LINE ? BIG : SMALL;
  // Maps the whole array without filtering it first, because the index also selects the card's
  // picture and the owned count.
  const cards = exchange.word.map((needed, index) => needed > 0 && wordCard(index, owned[index] ?? 0, needed, size));
  const box = BOXES[wordNum];
  // Keeps its size without a chest, so that the cards and the button stay in the same place in
  // such a row.
  const place = node(
    { width: chest, height: chest },
    box && halo(1.3 * chest, 1.1 * chest, height === BIG.height ? '#FFB01C' : '#ffffff'),
    box && picture(`hall/chest/${box}`, chest),
  );
  if (box) place.addComponent(new Hint(() => contentsOf(exchange.rewardStr, FormatNumToStringSW)));
  const change = button('兑换', 'gold', () => self.onClickChange(exchange), { width: 176 });
  // Grey, but a tap still shows what is missing.
  if (!isComplete(exchange, owned)) paint(change, 'grey');
  return card(
    width,
    height,
    'violet',
    {},
    row(
      { width, pack: 'spread', padding: [24, 0, 22, 0] },
      place,
      grid({ width: columns * (size + 8), columns, gap: 8, rowGap: 10 }, ...cards),
      change,
    ),
  );
}

export function wordPage(hub: Component): Node {
  const self = new collectWordLayout(hub);
  self.itemPrefab = (exchange, owned) => wordRow(self, exchange, owned);
  // In the order of WORD_CARDS. The same label objects go into the strip below, so a new text on
  // one shows there at once.
  self.counts = WORD_CARDS.map(() => label('', TEXT.reward));
  const owned = self.counts.map((count, index) =>
    column({ gap: -2 }, picture(`hall/goods/${WORD_CARDS[index]}`, 104), count),
  );
  self.content = column({ width: PAGE.width, gap: 18, padding: PADDING });
  // The heights add up to the page: 158 + 14 + 854 + 14 + 40 = 1080.
  const page = column(
    { ...PAGE, gap: GAP, pack: 'start' },
    well(PAGE.width, STRIP, {}, row({ width: PAGE.width, pack: 'spread', padding: [24, 12, 24, 0] }, ...owned)),
    scrollWell(PAGE.height - STRIP - CAPTION - 2 * GAP, self.content),
    label('按住宝箱可查看奖励', TEXT.caption),
  );
  // Attached last, when the builder, the labels and the list are all set.
  page.addComponent(self);
  return page;
}
