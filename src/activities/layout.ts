/** One icon's place in the hall; the platform may write the numbers as texts. */
export interface LayoutEntry {
  id: number | string;
  /** Which container, from 1: a fold-out, the left and the right column, a second fold-out. */
  type: number | string;
  /** Higher ones stand first. */
  sort: number | string;
}

const ICONS = [[22, 21, 20, 17, 14, 9, 15, 19, 7, 23, 3, 2], [4, 10, 5], [18], [1, 12, 6, 13, 8, 11, 16]];

/** Where the activities' icons stand unless the platform says otherwise. */
export const layout: LayoutEntry[] = ICONS.flatMap((ids, at) =>
  ids.map((id, place) => ({ id, type: at + 1, sort: 100 - place })),
);
