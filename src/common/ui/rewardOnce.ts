import { clock } from '~/engine/clock';
import { type RewardGoodsEntry, showRewardLayer } from './screens';

/** Seconds within which the same goods count as the same grant. */
const TOGETHER = 1;

/** The kind of message that reports the goods. */
type Source = 'goods' | 'payment' | 'answer';

let last = { goods: new Set<string>(), at: Number.NEGATIVE_INFINITY, source: '' };

/**
 * Shows received goods once. The hall reports them twice: with the goods, and with the payment notice or the answer.
 * The first report is shown. Either may be incomplete, so the second counts as a repetition if any of its goods were in
 * the first.
 */
export function showRewardOnce(list: RewardGoodsEntry[], source: Source) {
  if (!list.length) return;
  const goods = list.map(({ goodsID, goodsCount }) => `${goodsID}:${goodsCount}`);
  const isKnown = source !== last.source && clock.now - last.at < TOGETHER && goods.some((one) => last.goods.has(one));
  if (isKnown) return;
  last = { goods: new Set(goods), at: clock.now, source };
  showRewardLayer(list);
}
