import { type GoodsCount, WORD_CARDS } from '~/common/define/goods';
import type { RewardGoodsEntry } from '~/common/ui/screens';

/** A prize of the festival: each word card for the box, and the other goods, shown after it. */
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

/** Separates word cards from other goods. */
export const prizeOf = (granted: GoodsCount[]): Prize => ({
  wordList: granted.filter(isWord).flatMap(({ goodsID, goodsCount }) => Array<number>(goodsCount).fill(goodsID)),
  listtabel: granted.filter((goods) => !isWord(goods)),
});
