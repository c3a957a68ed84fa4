import { isCovered, openPrefab } from '~/common/ui/screens';
import type { Point } from '~/engine/actions';
import { clock } from '~/engine/clock';
import type { Node } from '~/engine/node';
import type { RewardPrompt } from '../effects/RewardPrompt';
import { RoomFeature } from './RoomFeature';

/** Opacity that a banner loses in each frame. */
const FADE = 25;

/**
 * Shows announcements, praise and prompts in the middle of the screen, one at a time. None appears while the player
 * plays a weapon or a game of his own, or has a popup open.
 */
export class Banners extends RoomFeature {
  private waiting: { open(): Node | undefined; until: number }[] = [];
  private shown: Node | undefined;
  private isNews = false;

  /**
   * Shows a banner as soon as possible, or not at all if that takes more than `seconds`. Its node has to remove itself.
   */
  show(open: () => Node | undefined, seconds = Number.POSITIVE_INFINITY) {
    this.waiting.push({ open, until: clock.now + seconds });
    this.next();
  }

  /**
   * Shows the total win of a weapon or a game of the own seat, if there is one. `path` and `clip` name the animation of
   * the plane or skin that won it.
   */
  celebrate(won: number, path: string, clip?: string, offset?: Point) {
    const { superLayer } = this.room;
    const before = (prompt: RewardPrompt) => prompt.initData(won, path, offset, clip);
    if (won > 0) this.show(() => openPrefab('RewardPrompt', superLayer, { before })?.node);
  }

  /** Whether the player has nothing of his own to see to: no prompt, popup, weapon or game. News doesn't count. */
  get isPlayerFree() {
    const hasPrompt = this.lasting >= 0 || (this.shown?.isValid && !this.isNews);
    return !hasPrompt && !this.room.skills.isPaused && !isCovered();
  }

  override update() {
    const { shown, isNews, room } = this;
    // News fades out when the player's own game begins. Prompts stay, because they may wait for a tap.
    if (isNews && shown?.isValid && room.skills.isPaused) shown.opacity = Math.max(0, shown.opacity - FADE);
    this.next();
  }

  private next() {
    if (!this.waiting.length || this.shown?.isValid || this.room.skills.isPaused || isCovered()) return;
    this.waiting = this.waiting.filter(({ until }) => until >= clock.now);
    // The player's own wins come before news, so that nothing separates the reels from their prize.
    const { lasting } = this;
    const [next] = this.waiting.splice(Math.max(0, lasting), 1);
    this.isNews = lasting < 0;
    this.shown = next?.open();
  }

  /** The place in the queue of the first banner that is no news, or -1. */
  private get lasting() {
    return this.waiting.findIndex(({ until }) => !Number.isFinite(until));
  }
}
