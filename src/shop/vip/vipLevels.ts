import type { Read } from '~/common/net/ProtoBuilder';

export type VipLevel = Read<'loginServer.pay.s2c.VipPrivilegeInfoList'>['vipPrivilegeInfo'][number];

/** Whether a list of goods contains any. Some lists say "nil". */
export const hasGoods = (goods: string) => goods !== '' && goods !== 'nil';

/** Whether a player of level `own` can claim this level's reward. */
export const isRewardWaiting = ({ vipLevel, rewardState, rewardStr }: VipLevel, own: number) =>
  vipLevel <= own && !rewardState && hasGoods(rewardStr);
