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

/** An activity's icon, and where it stands unless the platform says otherwise. */
interface Icon extends LayoutEntry {
  /** No other activity has it. */
  id: number;
  /** In "hall/icon/". */
  picture: string;
  caption: string;
  /** What a click does. */
  open(): void;
  /** The click itself is not heard. */
  isSilent?: true;
  /** The red dot says only that there is something to see, and goes with a click. */
  isSeenWithClick?: true;
  /** Once it is over, the icon stays away for this visit to the hall, whatever is said later on. */
  endsForGood?: true;
  /** Models and managers of its own, by the names that the program publishes. They start behind all others. */
  services?: Record<string, { init(): void }>;
}

/** The servers have no news of it: the icon is just there. */
interface Still {
  isThereFromStart: true;
  asks?: undefined;
  follow?: undefined;
}

interface Changing {
  /** Others are there once an answer has said so. */
  isThereFromStart?: boolean;
  /** What the hall server is asked whenever news may have been missed. */
  asks: (() => void)[];
  /** Has the icon come, go and light with the answers: `icon.hear(PayInfo, 'OpenTask', ({ isOpen }) => ({ isThere: isOpen }))`. */
  follow(icon: ActivityIcon): void;
}

/**
 * All that the hall needs to know of an activity. A `*.activity.ts` in its folder exports it by default, and is found by
 * itself.
 */
export type Activity = Icon & (Still | Changing);
