import { WORD_CARDS } from '~/common/define/goods';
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

export const isWord = ({ goodsID }: RewardGoodsEntry) => WORD_CARDS.includes(Number(goodsID));

/** Separates word cards from other goods. */
export const prizeOf = (granted: RewardGoodsEntry[]): Prize => ({
  wordList: granted
    .filter(isWord)
    .flatMap(({ goodsID, goodsCount }) => Array<number>(Number(goodsCount)).fill(Number(goodsID))),
  listtabel: granted.filter((goods) => !isWord(goods)),
});
