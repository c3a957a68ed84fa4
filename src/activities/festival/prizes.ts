import { type GoodsCount, WORD_CARDS } from '~/common/define/goods';
import type { RewardGoodsEntry } from '~/common/ui/screens';

/** Won at the festival: the word cards one by one, for the box to deal, and the goods that are shown behind it. */
export interface Prize {
  wordList: number[];
  listtabel: RewardGoodsEntry[];
}

declare module '~/engine/events' {
  interface Events {
    getLoginPrize: Prize;
  }
}

const isWord = ({ goodsID }: GoodsCount) => WORD_CARDS.includes(goodsID);

/** Parts what was granted. */
export const prizeOf = (granted: GoodsCount[]): Prize => ({
  wordList: granted.filter(isWord).flatMap(({ goodsID, goodsCount }) => Array<number>(goodsCount).fill(goodsID)),
  listtabel: granted.filter((goods) => !isWord(goods)),
});
