import {
  currencies,
  GOODS_TYPE_LOCK,
  GOODS_TYPE_SCATTER,
  GOODS_TYPE_STRONG,
  GOODS_TYPE_WILD,
  type GoodsCount,
  goodsList,
} from '../define/goods';

/** The goods in a text such as "1203:1|1001:5000|", sorted by id. If an id is listed twice, the last count is used. */
export function OnceGoldSplit(text: string | undefined): GoodsCount[] {
  const counts = new Map(goodsList(text).map(({ goodsID, goodsCount }) => [goodsID, goodsCount]));
  return [...counts].sort(([a], [b]) => a - b).map(([goodsID, goodsCount]) => ({ goodsID, goodsCount }));
}

/** Goods in a server's message about a grant. */
interface GrantedGoods {
  goodsInfoList: GoodsCount[];
  gold: number;
  gift: number;
  present: number;
}

const CARDS: number[] = [GOODS_TYPE_WILD, GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER];

/** Which goods are shown: skill cards, all goods, or all goods unless strengthening stones are among them. */
export type Shown = 'cards' | 'all' | 'no stone';

/** The goods of a grant that the reward popup shows, including the currencies. */
export function grantedGoods({ goodsInfoList, ...purse }: GrantedGoods, shown: Shown): GoodsCount[] {
  const granted = [
    ...goodsInfoList.filter(({ goodsID }) => shown !== 'cards' || CARDS.includes(goodsID)),
    ...currencies(purse),
  ].filter(({ goodsCount }) => goodsCount > 0);
  return shown === 'no stone' ? withoutStones(granted) : granted;
}

/** Returns nothing if strengthening stones are among the goods. */
export const withoutStones = (goods: GoodsCount[]) =>
  goods.some(({ goodsID }) => goodsID === GOODS_TYPE_STRONG) ? [] : goods;
