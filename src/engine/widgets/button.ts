import { call, sequence, to } from '../actions';
import { Component } from '../component';
import { attempt } from '../log';
import type { Node } from '../node';

/** The least width and height of the area where a finger hits a control. */
export const REACH = 88;
const PRESSED = 0xddddee;

/** Tags an action that lets a button appear: until its end, the button has no looks to return to after a press. */
export const APPEARING = 'appearing';

/** Takes taps on its node. */
export class Button extends Component {
  /** Called in this order. The list may be replaced at any time. */
  clicks: (() => void)[];
  /** Called after the clicks, for every tap that counted. */
  onClicked?: () => void;
  /** Called when `interactable` is set, to draw the grey state. */
  onInteractable?: (interactable: boolean) => void;
  /** Ignores taps while it waits for something, but looks as usual. */
  isDeaf = false;
  private _interactable = true;
  /** The looks before it was pressed, until it has returned to them. */
  #rest: Pick<Node, 'scaleX' | 'scaleY' | 'color'> | null = null;

  constructor(...clicks: Button['clicks']) {
    super();
    this.clicks = clicks;
  }

  get interactable() {
    return this._interactable;
  }
  /** A disabled button still keeps touches from what lies beneath. */
  set interactable(interactable: boolean) {
    this._interactable = interactable;
    this.onInteractable?.(interactable);
  }

  override onLoad() {
    this.touch({
      reach: REACH,
      start: () => this.look(true),
      end: () => {
        this.look(false);
        this.click();
      },
      cancel: () => this.look(false),
    });
  }

  /** Hidden nodes get no touch events, so the end of this press would be missed. */
  override onDisable() {
    if (!this.#rest) return;
    this.node.stopActionByTag('press');
    Object.assign(this.node, this.#rest);
    this.#rest = null;
  }

  /** Whether a tap counts now. */
  protected get isReady() {
    return this._interactable && !this.isDeaf && !this.isClosed();
  }

  click() {
    if (!this.isReady) return;
    for (const click of [...this.clicks]) attempt(`click on "${this.node.name}"`, click);
    this.onClicked?.();
  }

  /** A popup that has just closed still stands there until the end of the frame. A second tap mustn't buy again. */
  private isClosed() {
    for (let node: Node | null = this.node; node; node = node.parent) if (!node.isValid) return true;
    return false;
  }

  /** Pressed, a button shrinks a little and darkens; released, it returns to the looks it had. */
  private look(isPressed: boolean) {
    const { node } = this;
    if (isPressed && (!this._interactable || node.isRunning(APPEARING))) return;
    if (isPressed) this.#rest ??= { scaleX: node.scaleX, scaleY: node.scaleY, color: node.color };
    if (!this.#rest) return;
    const { scaleX, scaleY, color } = this.#rest;
    const size = isPressed ? 0.95 : 1;
    const settle = call(() => {
      if (!isPressed) this.#rest = null;
    });
    node.stopActionByTag('press');
    node.runAction(
      sequence(to(isPressed ? 0.08 : 0.1, { scaleX: scaleX * size, scaleY: scaleY * size }), settle),
      'press',
    );
    node.color = isPressed ? PRESSED : color;
  }
}
