import { clock } from '~/engine/clock';
import { type RewardGoodsEntry, showRewardLayer } from './screens';

/** Seconds within which the same goods are taken for the same grant. */
const TOGETHER = 1;

/** Which message tells of them. */
type Source = 'goods' | 'payment' | 'answer';

let last = { goods: new Set<string>(), at: Number.NEGATIVE_INFINITY, source: '' };

/**
 * Shows what has come. The hall tells of it twice, with the goods and with the notice of the payment or the answer, and
 * whichever comes first is shown. One of the two may leave something out: a part is enough to know it by.
 */
export function showRewardOnce(list: RewardGoodsEntry[], source: Source) {
  if (!list.length) return;
  const goods = list.map(({ goodsID, goodsCount }) => `${goodsID}:${goodsCount}`);
  const isTold = source !== last.source && clock.now - last.at < TOGETHER && goods.some((one) => last.goods.has(one));
  if (isTold) return;
  last = { goods: new Set(goods), at: clock.now, source };
  showRewardLayer(list);
}
