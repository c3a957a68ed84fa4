import { currencies, GOODS_TYPE_COIN, GOODS_TYPE_GEM, GOODS_TYPE_SKIN, goodsList } from '~/common/define/goods';
import type { RewardGoodsEntry } from '../../ui/screens';
import type { OrderItem } from './PayInfo';
import { TaskSystemInfo } from './TaskSystemInfo';

/** For the shop's coins and diamonds. At 0 the tab's first purchase is still to come and counts double. */
export interface AwardMarks {
  goldAward: number;
  diamondAward: number;
}

interface SkinPack {
  payRewardStr: string;
  payGold: number;
  payGift: number;
}

const skinPackRewards = ({ payRewardStr, payGold, payGift }: SkinPack, skin: number): RewardGoodsEntry[] => [
  ...goodsList(payRewardStr),
  ...currencies({ gold: payGold, gift: payGift }).filter(({ goodsCount }) => goodsCount > 0),
  { goodsID: GOODS_TYPE_SKIN, goodsCount: -1, spIcon: `hall/skins/skin_${skin}/skin`, desp: '永久' },
];

/**
 * What the reward popup shows of a payment: coins and diamonds from the shop, and the packs that bring a skin. All
 * else is shown by the screen that sold it. A first purchase uses up its mark.
 */
export function rewardsOf(item: OrderItem | null, marks: AwardMarks): RewardGoodsEntry[] {
  const { SevenNightState, MidautumnState } = TaskSystemInfo;
  if (!item) return [];
  if (item.id === SevenNightState?.payID) return skinPackRewards(SevenNightState, 4);
  if (item.id === MidautumnState?.payID) return skinPackRewards(MidautumnState, 5);

  const { goodsType, gold = 0, goldExtra = 0, gift = 0, giftExtra = 0 } = item;
  const times = (mark: keyof AwardMarks) => {
    const isFirst = marks[mark] === 0;
    marks[mark] = 1;
    return isFirst ? 2 : 1;
  };
  if (goodsType === 1) return [{ goodsID: GOODS_TYPE_COIN, goodsCount: (gold + goldExtra) * times('goldAward') }];
  if (goodsType === 2) return [{ goodsID: GOODS_TYPE_GEM, goodsCount: (gift + giftExtra) * times('diamondAward') }];
  return [];
}
