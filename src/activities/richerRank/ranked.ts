import type { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';

export type RicherRanking = NonNullable<typeof TaskSystemInfo.MammonInfo>;
type Player = RicherRanking['todayDaylist'][number];

/** A player with his place and what it brings. */
export interface Ranked extends Player {
  rank: number;
  gold: number;
  /** Vouchers. */
  present: number;
}

/** The first places stand on cards of their own. */
export const CARDS = 3;

/** The players of a day with their places and rewards; their order is the ranking. */
export const rankedOf = (players: Player[], rewards: RicherRanking['rewardList']): Ranked[] =>
  players.map((player, index) => ({
    ...player,
    nickName: player.nickName || `ID_${player.userID}`,
    rank: index + 1,
    gold: rewards[index]?.gold ?? 0,
    present: rewards[index]?.present ?? 0,
  }));
