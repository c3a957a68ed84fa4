import type { ActivityIcon } from './ActivityIcon';

/** The hall's containers of icons, as the web platform's layout numbers them: two panels that fold out, two columns. */
export const PANEL = 1;
export const LEFT = 2;
export const RIGHT = 3;
export const PACKS = 4;

/** One icon's place in the hall; the platform may write the numbers as texts. */
export interface LayoutEntry {
  id: number | string;
  /** In which container. */
  type: number | string;
  /** Higher ones stand first. */
  sort: number | string;
}

/**
 * All that the hall needs to know of an activity: its icon, its place unless the platform says otherwise, and its news. A
 * `*.activity.ts` in its folder exports it by default, and is found by itself.
 */
export interface Activity extends LayoutEntry {
  /** No other activity has it. */
  id: number;
  /** In "hall/icon/". */
  picture: string;
  caption: string;
  /** What its red dot says: that something waits for the player, or only that there is something to see, until a click. */
  dot: 'waiting' | 'unseen' | 'none';
  /** What a click does. */
  open(): void;
  /** The click itself is not heard. */
  isSilent?: boolean;
  /** Others are there once an answer has said so. */
  isThereFromStart?: boolean;
  /** Once it is over, the icon stays away for this visit to the hall, whatever is said later on. */
  endsForGood?: boolean;
  /** Models and managers of its own, by the names that the program publishes. They start behind all others. */
  services?: Record<string, { init(): void }>;
  /** What the hall server is asked whenever news may have been missed. */
  asks?: (() => void)[];
  /** Has the icon come, go and light with the answers: `icon.hear(PayInfo, 'OpenTask', ({ isOpen }) => ({ isThere: isOpen }))`. */
  follow?(icon: ActivityIcon): void;
}
