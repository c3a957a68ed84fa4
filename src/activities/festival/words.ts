import type { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';

type Words = NonNullable<typeof TaskSystemInfo.collectWordItem>;
/** So many of each word card for a reward. */
export type Exchange = Words['asubitem'][number];

export const isComplete = ({ word }: Exchange, owned: number[]) =>
  word.every((needed, index) => needed <= (owned[index] ?? 0));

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
