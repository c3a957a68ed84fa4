import { cubicOut, to } from '../actions';
import { Component } from '../component';
import type { Node } from '../node';
import type { Touch } from '../touch';

/** A finger moves this far before it drags the content and takes the touch from the rows. */
const DRAG_START = 12;
/** How much of its speed the content keeps after one second of gliding. */
const GLIDE = 0.04;

/** Moves a larger content node behind its own rectangle, which cuts it off. */
export class ScrollView extends Component {
  horizontal: boolean;
  vertical: boolean;
  /** Each time the content has moved. */
  onScroll?: () => void;
  /** When a finger or the glide lets go of the content. */
  onRest?: () => void;
  isDragging = false;
  private speed = { x: 0, y: 0 };
  private isGliding = false;

  constructor(
    readonly content: Node,
    { horizontal = false, vertical = true }: { horizontal?: boolean; vertical?: boolean } = {},
  ) {
    super();
    this.horizontal = horizontal;
    this.vertical = vertical;
  }

  override attached() {
    this.node.clips = true;
  }

  override onLoad() {
    this.touch({
      watches: true,
      start: () => {
        this.content.stopActionByTag('scroll');
        this.speed = { x: 0, y: 0 };
        this.isGliding = false;
      },
      move: (touch) => this.drag(touch),
      end: () => this.letGo(),
      cancel: () => this.letGo(),
    });
  }

  /** How far the content may go: from its beginning (top, left) to its end. */
  private get limits() {
    const { node, content } = this;
    const top = node.height * (1 - node.anchorY) - content.height * (1 - content.anchorY);
    const bottom = Math.max(top, -node.height * node.anchorY + content.height * content.anchorY);
    const left = -node.width * node.anchorX + content.width * content.anchorX;
    const right = Math.min(left, node.width * (1 - node.anchorX) - content.width * (1 - content.anchorX));
    return { top, bottom, left, right };
  }

  /** Shows the place `share` of the way down or across; 0 is the beginning. */
  scrollTo(share: number, seconds = 0) {
    const { top, bottom, left, right } = this.limits;
    const goal = {
      ...(this.vertical && { y: top + (bottom - top) * share }),
      ...(this.horizontal && { x: left + (right - left) * share }),
    };
    this.isGliding = false;
    this.content.stopActionByTag('scroll');
    if (seconds > 0) this.content.runAction(to(seconds, goal, cubicOut), 'scroll');
    else Object.assign(this.content, goal);
    this.onScroll?.();
  }
  scrollToTop(seconds = 0) {
    this.scrollTo(0, seconds);
  }
  scrollToBottom(seconds = 0) {
    this.scrollTo(1, seconds);
  }

  private drag(touch: Touch) {
    if (!this.isDragging) {
      const far =
        (this.vertical && Math.abs(touch.y - touch.start.y) > DRAG_START) ||
        (this.horizontal && Math.abs(touch.x - touch.start.x) > DRAG_START);
      if (!far) return;
      this.isDragging = true;
      touch.steal();
    }
    const { top, bottom, left, right } = this.limits;
    const { content } = this;
    // Beyond an end the content follows at half the finger's pace.
    if (this.vertical) {
      const dy = content.y < top || content.y > bottom ? touch.dy / 2 : touch.dy;
      content.y += dy;
      this.speed.y = dy;
    }
    if (this.horizontal) {
      const dx = content.x > left || content.x < right ? touch.dx / 2 : touch.dx;
      content.x += dx;
      this.speed.x = dx;
    }
    this.onScroll?.();
  }

  private letGo() {
    this.isGliding = this.isDragging;
    this.isDragging = false;
    this.speed = { x: this.speed.x * 60, y: this.speed.y * 60 };
  }

  override update(dt: number) {
    if (!this.isGliding) return;
    const { top, bottom, left, right } = this.limits;
    const { content, speed } = this;
    const keep = GLIDE ** Math.min(dt, 0.1);
    const glide = (at: number, pace: number, low: number, high: number): [number, number] => {
      const goal = Math.min(high, Math.max(low, at));
      if (goal !== at) {
        const next = goal + (at - goal) * 0.0001 ** Math.min(dt, 0.1);
        return [Math.abs(next - goal) < 0.5 ? goal : next, 0];
      }
      return [at + pace * Math.min(dt, 0.1), Math.abs(pace) < 10 ? 0 : pace * keep];
    };
    const before = { x: content.x, y: content.y };
    if (this.vertical) [content.y, speed.y] = glide(content.y, speed.y, top, bottom);
    if (this.horizontal) [content.x, speed.x] = glide(content.x, speed.x, right, left);
    if (before.x === content.x && before.y === content.y) {
      this.isGliding = false;
      this.onRest?.();
    } else this.onScroll?.();
  }
}
