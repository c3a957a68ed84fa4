import { isReviewed } from '~/config/settings';
import { plain } from '~/engine/widgets/richText';
import { inventBroadcast } from './inventedBroadcasts';

/** Kinds of broadcasts. A global one has a queue of its own and cuts off all others. */
export const MESSAGE_ROLL = 1;
export const MESSAGE_GLOBAL = 2;
const INVENTED = 1001;

/** The line of the running scene that shows one broadcast at a time. */
export interface BroadcastLine {
  scroll(text: string, onEnd: () => void): void;
}

interface Broadcast {
  text: string;
  type: number;
}
const isReal = ({ type }: Broadcast) => type !== INVENTED;
/** A broadcast cuts off whichever has a lower rank. */
const rankOf = ({ type }: Broadcast) => (type === MESSAGE_GLOBAL ? 2 : type === INVENTED ? 0 : 1);

/** Turns a server's "[ffff00]name[-]" into the line's markup; all else of it is text. */
const toMarkup = (text: string) =>
  plain(text)
    .replaceAll('[-]', '</color>')
    .replace(/\[([0-9a-f]{6})\]/gi, '<color=#$1>');

/** Queues the broadcasts and plays them on the line of whichever scene runs. */
class ScrollMessages {
  private roll: Broadcast[] = [];
  private global: Broadcast[] = [];
  private line: BroadcastLine | null = null;
  private current: Broadcast | null = null;

  /** A scene's line takes over; without one, broadcasts wait. */
  setLine(line: BroadcastLine | null) {
    this.line = line;
    this.current = null;
  }

  /** Queues a broadcast and starts the line when it stands still. */
  showScrollMessage(text: string, type = MESSAGE_ROLL) {
    this.show({ text: toMarkup(text), type });
  }

  /** Has the line tell of an invented winner, if there shall be any. */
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
      // Real broadcasts drive out the invented ones that still wait.
      if (isReal(broadcast) || this.roll.some(isReal)) this.roll = this.roll.filter(isReal);
      this.roll.push(broadcast);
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
