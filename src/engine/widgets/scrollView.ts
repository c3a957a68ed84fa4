import { cubicOut, type Point, to } from '../actions';
import { clamp } from '../clamp';
import { Component } from '../component';
import type { Node, Running } from '../node';
import type { Touch } from '../touch';

/** Pixels that a finger moves before it drags the content. Only then do the rows lose the touch. */
const DRAG_START = 24;
/**
 * The shares that remain after one second: of a glide's speed, and of the distance that the content was pulled beyond
 * an end.
 */
const GLIDE = 0.1;
const PULL = 0.0001;
/** Pixels a second below which a glide ends. */
const REST = 10;
/** Pixels a second above which a tap only stops the list: nobody can aim at a row that moves so fast. */
const FAST = 100;
/** Seconds that the content takes to follow the wheel. */
const TURN = 0.2;

/** Where the content may stand on one axis. */
type Range = [low: number, high: number];
const within = ([low, high]: Range, at: number) => clamp(at, low, high);

/** Shows a part of a larger content node, which the player can move. */
export class ScrollView extends Component {
  horizontal: boolean;
  vertical: boolean;
  #isGliding = false;
  /** The finger that moves the content: of several, the first that begins to drag it. Others may rest on the list. */
  #finger?: number;
  /** The content's speed in pixels a second, and the place at which it was last measured. */
  #speed = { x: 0, y: 0 };
  #last = { x: 0, y: 0 };
  /** The running scroll, and the place where it ends. */
  #way?: Running;
  #goal: Point = { x: 0, y: 0 };
  /** The content's size in the last frame. */
  readonly #size = { width: 0, height: 0 };

  constructor(
    readonly content: Node,
    { horizontal = false, vertical = true }: { horizontal?: boolean; vertical?: boolean } = {},
  ) {
    super();
    this.horizontal = horizontal;
    this.vertical = vertical;
  }

  get isDragging() {
    return this.#finger !== undefined;
  }

  override attached() {
    this.node.clips = true;
  }

  override onLoad() {
    this.touch({
      watches: true,
      late: true,
      start: (touch) => {
        // A tap that stops a fast list is not meant for the row under it.
        if (this.#isFast) touch.steal();
        this.hold();
      },
      move: (touch) => this.drag(touch),
      end: (touch) => this.letGoOf(touch),
      cancel: (touch) => this.letGoOf(touch),
      wheel: (dx, dy) => this.turn(dx, dy),
    });
  }

  /** Hidden nodes get no touch events, so the end of this finger's touch would be missed. */
  override onDisable() {
    if (this.isDragging) this.hold();
    this.letRun();
  }

  /** The content's y, from the beginning of the list to its end. */
  private get rangeY(): Range {
    const { node, content } = this;
    const top = node.height * (1 - node.anchorY) - content.height * (1 - content.anchorY);
    return [top, Math.max(top, content.height * content.anchorY - node.height * node.anchorY)];
  }
  /** The content's x, from the end of the list to its beginning. */
  private get rangeX(): Range {
    const { node, content } = this;
    const left = content.width * content.anchorX - node.width * node.anchorX;
    return [Math.min(left, node.width * (1 - node.anchorX) - content.width * (1 - content.anchorX)), left];
  }

  /** Scrolls to a share of the way: 0 is the beginning, 1 the end. */
  scrollTo(share: number, seconds = 0) {
    const [top, bottom] = this.rangeY;
    const [right, left] = this.rangeX;
    const { x, y } = this.content;
    const goal = {
      x: this.horizontal ? left + (right - left) * share : x,
      y: this.vertical ? top + (bottom - top) * share : y,
    };
    this.send(goal, seconds);
  }
  scrollToTop(seconds = 0) {
    this.scrollTo(0, seconds);
  }
  scrollToBottom(seconds = 0) {
    this.scrollTo(1, seconds);
  }

  /**
   * Each notch of the wheel adds to a scroll that is still running. A list that only moves sideways follows any wheel.
   */
  private turn(dx: number, dy: number) {
    const { x, y } = this.#way?.live ? this.#goal : this.content;
    const goal = {
      x: this.horizontal ? within(this.rangeX, x - (dx || dy)) : x,
      y: this.vertical ? within(this.rangeY, y + dy) : y,
    };
    this.send(goal, TURN);
  }

  private send(goal: Point, seconds: number) {
    this.hold();
    this.#goal = goal;
    if (seconds > 0) this.#way = this.content.runAction(to(seconds, goal, cubicOut));
    else Object.assign(this.content, goal);
  }

  private hold() {
    this.content.stopAction(this.#way);
    this.#isGliding = false;
    this.#speed = { x: 0, y: 0 };
  }

  private drag(touch: Touch) {
    if (this.#finger !== touch.id) {
      const isFar =
        (this.vertical && Math.abs(touch.y - touch.start.y) > DRAG_START) ||
        (this.horizontal && Math.abs(touch.x - touch.start.x) > DRAG_START);
      if (!isFar) return;
      // Also while another finger drags: a row that moves along under this one would count a tap.
      touch.steal();
      if (this.isDragging) return;
      this.#finger = touch.id;
      this.#last = { x: this.content.x, y: this.content.y };
    }
    // Beyond an end the content follows at half the finger's pace.
    const pull = (at: number, [low, high]: Range, by: number) => at + (at < low || at > high ? by / 2 : by);
    const { content } = this;
    if (this.vertical) content.y = pull(content.y, this.rangeY, touch.dy);
    if (this.horizontal) content.x = pull(content.x, this.rangeX, touch.dx);
  }

  get #isFast() {
    return this.#isGliding && Math.max(Math.abs(this.#speed.x), Math.abs(this.#speed.y)) > FAST;
  }

  private letGoOf(touch: Touch) {
    // Another finger may still drag the content.
    if (!this.isDragging || this.#finger === touch.id) this.letRun();
  }

  /**
   * Lets the content glide on, even after a mere tap: the tap may have stopped it on its way back from beyond an end.
   */
  private letRun() {
    this.#finger = undefined;
    this.#isGliding = true;
  }

  override update(dt: number) {
    if (this.isDragging) this.measure(dt);
    else if (this.#isGliding) this.glide(Math.min(dt, 0.1));
  }

  /** When the content gets shorter, moves it so that it still fills the view. */
  override settle() {
    const { content } = this;
    const { width, height } = content;
    const isShorter = width < this.#size.width || height < this.#size.height;
    this.#size.width = width;
    this.#size.height = height;
    if (!isShorter) return;
    this.hold();
    if (this.vertical) content.y = within(this.rangeY, content.y);
    if (this.horizontal) content.x = within(this.rangeX, content.x);
  }

  /** Averages the speed over the last frames, so that a finger that rests before it lifts leaves none. */
  private measure(dt: number) {
    const { content } = this;
    const mix = (speed: number, moved: number) => (speed + moved / Math.max(dt, 0.001)) / 2;
    this.#speed = {
      x: mix(this.#speed.x, content.x - this.#last.x),
      y: mix(this.#speed.y, content.y - this.#last.y),
    };
    this.#last = { x: content.x, y: content.y };
  }

  private glide(dt: number) {
    const { content } = this;
    const speed = this.#speed;
    const next = (axis: 'x' | 'y', range: Range) => {
      const at = content[axis];
      const end = within(range, at);
      if (end === at) {
        speed[axis] = Math.abs(speed[axis]) < REST ? 0 : speed[axis] * GLIDE ** dt;
        return at + speed[axis] * dt;
      }
      speed[axis] = 0;
      return Math.abs(at - end) < 0.5 ? end : end + (at - end) * PULL ** dt;
    };
    const { x, y } = content;
    if (this.vertical) content.y = next('y', this.rangeY);
    if (this.horizontal) content.x = next('x', this.rangeX);
    this.#isGliding = x !== content.x || y !== content.y;
  }
}
