import { GOODS_TYPE_COIN, GOODS_TYPE_GEM, goodsList } from '../../define/goods';
import type { RewardGoodsEntry } from '../../ui/screens';
import type { OrderItem } from './offers';

/** Whether the first purchase of coins and diamonds was made; 0 means that it still counts double. */
export interface AwardMarks {
  goldAward: number;
  diamondAward: number;
}

/** The coins or diamonds of a shop's pack. A first purchase counts double, and sets its mark. */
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

/** The goods that the reward popup shows for a payment: those of the pack, or those listed in the notice. */
export function rewardsOf(item: OrderItem | null, itemList: string, marks: AwardMarks): RewardGoodsEntry[] {
  if (item?.rewards) return item.rewards;
  const listed = goodsList(itemList);
  const sold = item && soldIn(item, marks);
  if (!sold) return listed;
  // The notice may contain only the extra goods.
  const { goodsID } = sold;
  return [listed.find((one) => one.goodsID === goodsID) ?? sold, ...listed.filter((one) => one.goodsID !== goodsID)];
}
