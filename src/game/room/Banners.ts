import { isCovered, openPrefab } from '~/common/ui/screens';
import type { Point } from '~/engine/actions';
import { clock } from '~/engine/clock';
import type { Node } from '~/engine/node';
import type { RewardPrompt } from '../effects/RewardPrompt';
import { RoomFeature } from './RoomFeature';

/** A frame. */
const FADE = 25;

/**
 * Announcements, praise and prompts in the middle of the screen: each has it for itself, and none comes while the player
 * plays a weapon or a game of his own, or has a popup open.
 */
export class Banners extends RoomFeature {
  private waiting: { open(): Node | undefined; until: number }[] = [];
  private shown: Node | undefined;
  private isNews = false;

  /** The banner's node has to go by itself. What is no news any more after so many seconds is not shown then. */
  show(open: () => Node | undefined, seconds = Number.POSITIVE_INFINITY) {
    this.waiting.push({ open, until: clock.now + seconds });
    this.next();
  }

  /**
   * Shows what a great weapon or game of the own seat has won, over the plane or skin that won it: an animation and a
   * clip of it. Whoever won nothing sees none.
   */
  celebrate(won: number, path: string, clip?: string, offset?: Point) {
    const { superLayer } = this.room;
    const before = (prompt: RewardPrompt) => prompt.initData(won, path, offset, clip);
    if (won > 0) this.show(() => openPrefab('RewardPrompt', superLayer, { before })?.node);
  }

  override update() {
    const { shown, isNews, room } = this;
    // News makes way for the player's own game; what may wait for a tap has to be seen.
    if (isNews && shown?.isValid && room.skills.isPaused) shown.opacity = Math.max(0, shown.opacity - FADE);
    this.next();
  }

  private next() {
    if (!this.waiting.length || this.shown?.isValid || this.room.skills.isPaused || isCovered()) return;
    this.waiting = this.waiting.filter(({ until }) => until >= clock.now);
    // What the player has won himself comes before all news: nothing parts the reels from their prize.
    const lasting = this.waiting.findIndex(({ until }) => !Number.isFinite(until));
    const [next] = this.waiting.splice(Math.max(0, lasting), 1);
    this.isNews = lasting < 0;
    this.shown = next?.open();
  }
}
