import type { Read } from '~/common/net/ProtoBuilder';

export type VipLevel = Read<'loginServer.pay.s2c.VipPrivilegeInfoList'>['vipPrivilegeInfo'][number];

/** Whether a level has what a list of goods tells: some name nothing. */
export const hasGoods = (goods: string) => goods !== '' && goods !== 'nil';

/** Whether a level's reward waits for a player who has come so far. */
export const isRewardWaiting = ({ vipLevel, rewardState, rewardStr }: VipLevel, own: number) =>
  vipLevel <= own && !rewardState && hasGoods(rewardStr);
