import {
  currencies,
  GOODS_TYPE_LOCK,
  GOODS_TYPE_SCATTER,
  GOODS_TYPE_STRONG,
  GOODS_TYPE_WILD,
  type GoodsCount,
  goodsList,
} from '../define/goods';

/** The goods of a list text such as "1203:1|1001:5000|", by rising id; one that stands there twice keeps its last count. */
export function OnceGoldSplit(text: string | undefined): GoodsCount[] {
  const counts = new Map(goodsList(text).map(({ goodsID, goodsCount }) => [goodsID, goodsCount]));
  return [...counts].sort(([a], [b]) => a - b).map(([goodsID, goodsCount]) => ({ goodsID, goodsCount }));
}

/** What a server reports as granted. */
interface GrantedGoods {
  goodsInfoList: GoodsCount[];
  gold: number;
  gift: number;
  present: number;
}

const CARDS: number[] = [GOODS_TYPE_WILD, GOODS_TYPE_LOCK, GOODS_TYPE_SCATTER];

/** Which of them are shown: skill cards, all goods, or all goods but nothing when strengthening stones are among them. */
export type Shown = 'cards' | 'all' | 'no stone';

/** What the reward popup shows of a grant: the currencies, and beside them goods. */
export function grantedGoods({ goodsInfoList, ...purse }: GrantedGoods, shown: Shown): GoodsCount[] {
  const granted = [
    ...goodsInfoList.filter(({ goodsID }) => shown !== 'cards' || CARDS.includes(goodsID)),
    ...currencies(purse),
  ].filter(({ goodsCount }) => goodsCount > 0);
  return shown === 'no stone' ? withoutStones(granted) : granted;
}

/** Nothing, if strengthening stones are among the goods. */
export const withoutStones = (goods: GoodsCount[]) =>
  goods.some(({ goodsID }) => goodsID === GOODS_TYPE_STRONG) ? [] : goods;
