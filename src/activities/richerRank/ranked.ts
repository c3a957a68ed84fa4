import type { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';

export type RicherRanking = NonNullable<typeof TaskSystemInfo.MammonInfo>;
type Player = RicherRanking['todayDaylist'][number];

/** A player with his place and reward. */
export interface Ranked extends Player {
  rank: number;
  gold: number;
  /** Vouchers. */
  present: number;
}

/** The first places have larger cards. */
export const CARDS = 3;

/** Adds places and rewards to the players of a day, who are sorted already. */
export const rankedOf = (players: Player[], rewards: RicherRanking['rewardList']): Ranked[] =>
  players.map((player, index) => ({
    ...player,
    nickName: player.nickName || `ID_${player.userID}`,
    rank: index + 1,
    gold: rewards[index]?.gold ?? 0,
    present: rewards[index]?.present ?? 0,
  }));
