import { isReviewed } from '~/config/settings';
import { plain } from '~/engine/widgets/richText';
import { inventBroadcast } from './inventedBroadcasts';

/** Kinds of broadcasts. Global ones have a queue of their own and interrupt all others. */
export const MESSAGE_ROLL = 1;
export const MESSAGE_GLOBAL = 2;
const INVENTED = 1001;
/** Another player's win. Of those that wait, only the newest few are kept, so that the line stays up to date. */
export const MESSAGE_WIN = 1002;
const MOST_WINS = 3;

/** The line of the running scene that shows one broadcast at a time. */
export interface BroadcastLine {
  scroll(text: string, onEnd: () => void): void;
}

interface Broadcast {
  text: string;
  type: number;
}
const isReal = ({ type }: Broadcast) => type !== INVENTED;
/** A broadcast interrupts one of a lower rank. */
const rankOf = ({ type }: Broadcast) => (type === MESSAGE_GLOBAL ? 2 : type === INVENTED ? 0 : 1);

/** Turns a server's "[ffff00]name[-]" into the line's markup. All else is shown as it is. */
const toMarkup = (text: string) =>
  plain(text)
    .replaceAll('[-]', '</color>')
    .replace(/\[([0-9a-f]{6})\]/gi, '<color=#$1>');

/** Queues the broadcasts and plays them on the line of the running scene. */
class ScrollMessages {
  private roll: Broadcast[] = [];
  private global: Broadcast[] = [];
  private line: BroadcastLine | null = null;
  private current: Broadcast | null = null;

  /** Sets the line of the running scene. Without one, broadcasts wait. */
  setLine(line: BroadcastLine | null) {
    this.line = line;
    this.current = null;
  }

  /** Queues a broadcast, and plays it if the line is free. */
  showScrollMessage(text: string, type = MESSAGE_ROLL) {
    this.show({ text: toMarkup(text), type });
  }

  /** Shows an invented winner, if the settings want any. */
  showInvented() {
    this.show({ text: inventBroadcast(), type: INVENTED });
  }

  clearShowScrollMessage() {
    this.roll = [];
    this.global = [];
  }

  private show(broadcast: Broadcast) {
    if (isReviewed() || !broadcast.text) return;
    const { type } = broadcast;
    if (type === MESSAGE_GLOBAL) this.global.push(broadcast);
    else {
      // A real broadcast removes the invented ones that still wait.
      if (isReal(broadcast) || this.roll.some(isReal)) this.roll = this.roll.filter(isReal);
      this.roll.push(broadcast);
      const wins = this.roll.filter((one) => one.type === MESSAGE_WIN);
      if (wins.length > MOST_WINS) this.roll = this.roll.filter((one) => one !== wins[0]);
    }
    if (!this.current || rankOf(broadcast) > rankOf(this.current)) this.play(type);
  }

  /** Plays the queue of a type to its end. */
  private play(type: number) {
    if (!this.line) return;
    this.current = (type === MESSAGE_GLOBAL ? this.global : this.roll).shift() ?? null;
    if (this.current) this.line.scroll(this.current.text, () => this.play(type));
    else this.showInvented();
  }
}
export const ScrollMessageManager = new ScrollMessages();
