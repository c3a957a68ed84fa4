/*
 * Listens for the answer to a claim, shows its rewards or its error text, and then asks for the
 * tasks again. init has to run before the first claim, or the answer is not handled here.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { GOODS_TYPE_SKIN, goodsList } from '~/common/define/goods';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { type RewardGoodsEntry, showTips } from '~/common/ui/screens';
import { BindTool } from '~/engine/observable';

type Tasks = NonNullable<typeof TaskSystemInfo.SevenNightInfo>;
type Claimed = NonNullable<typeof TaskSystemInfo.SevenNightGet>;

const FOREVER = -1;
const DAY = 86_400;

/** For how long a task lends the skin. */
export const lentFor = (days: number) => (days === FOREVER ? '永久' : `${days}天`);
export const PHOENIX = 'hall/skins/skin_4/skin';

/** Handles the answers for both popups of the seven nights: rewards, and whether another one can be claimed. */
export const ActivityManager = {
  init() {
    BindTool.bind(TaskSystemInfo, 'SevenNightGet', ({ value }) => {
      if (!value) return;
      if (value.code === 0) this.showReward(value);
      else showTips(value.msg);
      // Asked after a failure too, so that the tasks match the server's state either way.
      TaskSystemInfo.sendSevenNightInfo();
    });
  },

  checkRedPoint: ({ list }: Tasks) => list.some(({ recvState, curNum, allNum }) => recvState !== 1 && curNum >= allNum),

  showReward({ items, skinTime }: Claimed) {
    const rewards: RewardGoodsEntry[] = goodsList(items);
    // Seconds become whole days, rounded down: 259200 gives 3.
    const desp = lentFor(skinTime === FOREVER ? FOREVER : Math.floor(skinTime / DAY));
    // Zero means that no skin is lent, so none is listed. FOREVER is -1 and passes this check.
    if (skinTime) rewards.push({ goodsID: GOODS_TYPE_SKIN, goodsCount: skinTime, spIcon: PHOENIX, desp });
    RewardDesk.report(rewards);
  },
};
