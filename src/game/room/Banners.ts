import type { Node } from '~/engine/node';
import { RoomFeature } from './RoomFeature';

/** Announcements, praise and prompts in the middle of the screen: each has it for itself, the others wait. */
export class Banners extends RoomFeature {
  private readonly waiting: (() => Node | undefined)[] = [];
  private shown: Node | undefined;

  /** The banner's node has to go by itself. */
  show(open: () => Node | undefined) {
    this.waiting.push(open);
    this.next();
  }

  override update() {
    this.next();
  }

  private next() {
    while (!this.shown?.isValid && this.waiting.length) this.shown = this.waiting.shift()!();
  }
}
