import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import type { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { GOODS_TYPE_ANY_WORD, GOODS_TYPE_SKIN_DAYS, type GoodsCount } from '~/common/define/goods';
import { OnceGoldSplit } from '~/common/goods/goodsText';

type Words = NonNullable<typeof TaskSystemInfo.collectWordItem>;
/** So many of each word card for a reward. */
export type Exchange = Words['asubitem'][number];

export const isComplete = ({ word }: Exchange, owned: number[]) =>
  word.every((needed, index) => needed <= (owned[index] ?? 0));

function lineOf({ goodsID, goodsCount }: GoodsCount, write: (count: number) => string): string {
  if (goodsID === GOODS_TYPE_ANY_WORD) return `卡片*${goodsCount}`;
  if (goodsID === GOODS_TYPE_SKIN_DAYS) return `皮肤*${goodsCount}天`;
  return `${GoodsInfoDataCache.getGoodsInfoByID(goodsID).goodsName}*${write(goodsCount)}`;
}
/** What is in a chest, line by line. */
export const contentsOf = (rewardStr: string, write: (count: number) => string = String) =>
  OnceGoldSplit(rewardStr)
    .map((goods) => lineOf(goods, write))
    .join('\n');

/** What the cards of a pack or a gift are. */
export const randomWords = (count: number) => `随机产生其中${count}个字符`;

/** Until the server tells: no cards, and the sets without their rewards. */
export const NO_WORDS: Words = {
  word: [0, 0, 0, 0, 0, 0, 0, 0],
  asubitem: [
    [5, 5, 5, 5, 5, 5, 5, 5],
    [5, 5, 0, 0, 0, 5, 5, 5],
    [0, 0, 5, 5, 0, 5, 5, 5],
    [5, 5, 0, 0, 0, 0, 5, 5],
    [0, 0, 5, 5, 0, 0, 5, 5],
    [5, 5, 0, 0, 0, 0, 0, 0],
    [0, 0, 5, 5, 0, 0, 0, 0],
    [0, 0, 0, 0, 0, 5, 5, 5],
  ].map((word, index) => ({ id: index + 1, rewardStr: '', word })),
};
