import type { CMD_HALL } from '~/common/define/CMD_HALL';
import type { Received } from '~/common/net/commands';

export type VipLevel = Received<typeof CMD_HALL.VIP_PRIVILEGEN_INFO_LIST>['vipPrivilegeInfo'][number];

/** Whether a list of goods contains any. Some lists say "nil". */
export const hasGoods = (goods: string) => goods !== '' && goods !== 'nil';

/** Whether a player of level `own` can claim this level's reward. */
export const isRewardWaiting = ({ vipLevel, rewardState, rewardStr }: VipLevel, own: number) =>
  vipLevel <= own && !rewardState && hasGoods(rewardStr);
