import { clock } from '~/engine/clock';
import { type RewardGoodsEntry, showRewardLayer } from './screens';

/** Seconds within which the same goods are taken for the same purchase. */
const TOGETHER = 1;

let last = { goods: '', at: Number.NEGATIVE_INFINITY };

/**
 * Shows what was bought. The hall tells of it twice, with the goods and with the notice of the payment or the answer, and
 * whichever comes first is shown.
 */
export function showRewardOnce(list: RewardGoodsEntry[]) {
  const goods = list
    .map(({ goodsID, goodsCount }) => `${goodsID}:${goodsCount}`)
    .sort()
    .join('|');
  if (goods === last.goods && clock.now - last.at < TOGETHER) return;
  last = { goods, at: clock.now };
  showRewardLayer(list);
}
