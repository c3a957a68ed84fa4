import type { GoodsCount } from '~/common/define/goods';
import { goodsCell } from '~/common/goods/goodsCells';
import { FormatNumToStringSW } from '~/common/tool/format';
import { amount, card, column, cornerMark, halo, type Part, picture, refill, row } from '~/common/widget/kit';
import type { Node } from '~/engine/node';

const WIDTH = 468;
const GIFTS = ['libao', 'libao1', 'libao2', 'libao3'];

/** One of four packs side by side. Dearer packs have a larger gift. `below` contains the goods, texts and price. */
export const packCard = (index: number, mark: string, below: Part[], { height = 493, gift = 160 } = {}): Node =>
  card(
    WIDTH,
    height,
    'violet',
    {},
    halo(400, 260, '#ffffff', { y: 120 }),
    column(
      { width: WIDTH, height, pack: 'spread', padding: [0, 20, 0, 22] },
      picture(`hall/shop/${GIFTS[index]}`, gift, 0.84 * gift),
      ...below,
    ),
    cornerMark(mark, { x: 66 - WIDTH / 2, y: height / 2 - 34, scale: 1.5 }),
  );

/** Shows the goods of a pack: the first in gold, the others in cells below it. */
export function fillPack(place: Node, [first, ...others]: GoodsCount[]) {
  const text = ({ goodsCount }: GoodsCount) => `x${FormatNumToStringSW(goodsCount)}`;
  refill(
    place,
    first && amount(`hall/goods/${first.goodsID}`, text(first), 54),
    others.length > 0 && row({ gap: 10 }, ...others.map((goods) => goodsCell(goods, 94, text(goods)))),
  );
}
