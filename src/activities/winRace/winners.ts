import type { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';

type User = NonNullable<typeof TaskSystemInfo.WinRaceInfo>['list'][number]['userList'][number];

/** A player with his place, from 1. */
export type Winner = User & { place: number };

/** Players in each row. */
export const COLUMNS = 6;

/** The winners of a tier, sorted by place and divided into rows. */
export function winnerRows(users: User[]): Winner[][] {
  const winners = users.map((user, index) => ({ ...user, place: index + 1 }));
  const rows = Array.from({ length: Math.ceil(users.length / COLUMNS) }, (_, row) => row * COLUMNS);
  return rows.map((first) => winners.slice(first, first + COLUMNS));
}
