import {
  currencies,
  GOODS_TYPE_LOCK,
  GOODS_TYPE_SCATTER,
  GOODS_TYPE_STRONG,
  GOODS_TYPE_WILD,
  type GoodsCount,
  goodsList,
} from '../define/goods';
import { showRewardLayer } from '../ui/screens';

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

/**
 * Shows in the reward popup what a server granted: the currencies, and beside them the skill cards or all goods. With
 * "no stone" it is all goods, but nothing at all when strengthening stones are among them. Tells whether anything was shown.
 */
export function ShowItems(
  { goodsInfoList, ...purse }: GrantedGoods,
  shown: 'cards' | 'all' | 'no stone' = 'cards',
): boolean {
  const granted = [
    ...goodsInfoList.filter(({ goodsID }) => shown !== 'cards' || CARDS.includes(goodsID)),
    ...currencies(purse),
  ].filter(({ goodsCount }) => goodsCount > 0);
  const isSilent = shown === 'no stone' && granted.some(({ goodsID }) => goodsID === GOODS_TYPE_STRONG);
  const isShown = granted.length > 0 && !isSilent;
  if (isShown) showRewardLayer(granted);
  return isShown;
}
