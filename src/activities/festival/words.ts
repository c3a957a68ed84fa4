import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import type { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { GOODS_TYPE_ANY_WORD, GOODS_TYPE_SKIN_DAYS, type GoodsCount } from '~/common/define/goods';
import { OnceGoldSplit } from '~/common/goods/goodsText';

type Words = NonNullable<typeof TaskSystemInfo.collectWordItem>;
/** A reward, and how many of each word card it costs. */
export type Exchange = Words['asubitem'][number];

export const isComplete = ({ word }: Exchange, owned: number[]) =>
  word.every((needed, index) => needed <= (owned[index] ?? 0));

function lineOf({ goodsID, goodsCount }: GoodsCount, write: (count: number) => string): string {
  if (goodsID === GOODS_TYPE_ANY_WORD) return `卡片*${goodsCount}`;
  if (goodsID === GOODS_TYPE_SKIN_DAYS) return `皮肤*${goodsCount}天`;
  return `${GoodsInfoDataCache.getGoodsInfoByID(goodsID).goodsName}*${write(goodsCount)}`;
}
/** The contents of a chest, one kind of goods per line. */
export const contentsOf = (rewardStr: string, write: (count: number) => string = String) =>
  OnceGoldSplit(rewardStr)
    .map((goods) => lineOf(goods, write))
    .join('\n');

/** Describes the random cards of a pack or gift. */
export const randomWords = (count: number) => `随机产生其中${count}个字符`;

/** Shown before the server's data: no cards, and sets without rewards. */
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
