import type { ActivityIcon } from './ActivityIcon';

/** The places for icons in the hall, by the web platform's numbers: two panels that open, and two columns. */
export const PANEL = 1;
export const LEFT = 2;
export const RIGHT = 3;
export const PACKS = 4;

/** An icon's place in the hall. The platform may send the numbers as texts. */
export interface LayoutEntry {
  id: number | string;
  /** The number of the panel or column. */
  type: number | string;
  /** Icons with higher numbers come first. */
  sort: number | string;
}

/**
 * All that the hall needs to know about an activity: its icon, its default place and its red dot. Each `*.activity.ts`
 * exports one by default, and is found automatically.
 */
export interface Activity extends LayoutEntry {
  /** No two activities share one. */
  id: number;
  /** A file in "src/resources/hall/icon/", without extension. */
  picture: string;
  caption: string;
  /** When the red dot is on: while something can be done or claimed, or only until the first click on the icon. */
  dot: 'waiting' | 'unseen' | 'none';
  /** Called by a click. */
  open(): void;
  /** The click makes no sound. */
  isSilent?: boolean;
  /** Shows the icon before any answer. The others appear when an answer says so. */
  isThereFromStart?: boolean;
  /** Once the activity has ended, the icon stays hidden until the hall is opened again. */
  endsForGood?: boolean;
  /** Its own models and managers, `{ TeaInfo }`. They start after all others. */
  services?: Record<string, { init(): void }>;
  /** Requests to the hall server, sent whenever changes may have been missed. */
  requests?: (() => void)[];
  /** Follows the answers: `icon.updateFrom(PayInfo, 'OpenTask', ({ isOpen }) => ({ isThere: isOpen }))`. */
  follow?(icon: ActivityIcon): void;
}
