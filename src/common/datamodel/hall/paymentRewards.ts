import { GOODS_TYPE_COIN, GOODS_TYPE_GEM, goodsList } from '~/common/define/goods';
import type { RewardGoodsEntry } from '../../ui/screens';
import type { OrderItem } from './offers';

/** For the shop's coins and diamonds. At 0 the tab's first purchase is still to come and counts double. */
export interface AwardMarks {
  goldAward: number;
  diamondAward: number;
}

/** The coins or diamonds of a shop's pack; a first purchase uses up its mark. */
function soldIn({ goodsType, gold = 0, goldExtra = 0, gift = 0, giftExtra = 0 }: OrderItem, marks: AwardMarks) {
  const times = (mark: keyof AwardMarks) => {
    const isFirst = marks[mark] === 0;
    marks[mark] = 1;
    return isFirst ? 2 : 1;
  };
  if (goodsType === 1) return { goodsID: GOODS_TYPE_COIN, goodsCount: (gold + goldExtra) * times('goldAward') };
  if (goodsType === 2) return { goodsID: GOODS_TYPE_GEM, goodsCount: (gift + giftExtra) * times('diamondAward') };
  return undefined;
}

/** What the reward popup shows of a payment: what the pack says of itself, or else what the notice lists. */
export function rewardsOf(item: OrderItem | null, itemList: string, marks: AwardMarks): RewardGoodsEntry[] {
  if (item?.rewards) return item.rewards;
  const listed = goodsList(itemList);
  const sold = item && soldIn(item, marks);
  if (!sold) return listed;
  // The notice may list only the extras.
  const { goodsID } = sold;
  return [listed.find((one) => one.goodsID === goodsID) ?? sold, ...listed.filter((one) => one.goodsID !== goodsID)];
}
