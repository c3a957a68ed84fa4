import { call, sequence, to } from '../actions';
import { Component } from '../component';
import { attempt, log } from '../log';
import type { Node } from '../node';

export interface ClickEvent {
  /** The node that was clicked. */
  target: Node;
}

/**
 * What a click calls: a method of a component, with the event and the datum that the layout gave. Kept as a record,
 * so that the copy of a node calls into the copy where the target was copied too.
 */
export interface Click {
  target: Component;
  method: string;
  data?: unknown;
}

type Methods<T> = { [K in keyof T & string]: T[K] extends (...args: never[]) => unknown ? K : never }[keyof T & string];

export const onClick = <T extends Component>(target: T, method: Methods<T>, data?: unknown): Click => ({
  target,
  method,
  data,
});

function runClick({ target, method, data }: Click, event: ClickEvent) {
  const handler = (target as unknown as Record<string, unknown>)[method];
  if (typeof handler === 'function' && target.isValid) handler.call(target, event, data);
  else log.warn(`click: no "${method}" on ${target.constructor.name}`);
}

/** What a finger needs at least to find a control. */
export const REACH = 88;
const PRESSED = 0xddddee;

/** Takes taps on its node. */
export class Button extends Component {
  /** In this order; a copy of the list may take its place at any time. */
  clicks: (Click | ((event: ClickEvent) => void))[];
  /** Fired on every tap that counted, behind the clicks. */
  onClicked?: (event: ClickEvent) => void;
  /** Follows `interactable`: kits draw the grey state in it. A copy draws itself, so it is told which button it is. */
  onInteractable?: (interactable: boolean, button: Button) => void;
  /** Taps don't count while it waits for something; it looks as always. */
  isDeaf = false;
  private _interactable = true;
  /** The looks to return to, until it is back at them. */
  #rest: Pick<Node, 'scaleX' | 'scaleY' | 'color'> | null = null;

  constructor(...clicks: Button['clicks']) {
    super();
    this.clicks = clicks;
  }

  get interactable() {
    return this._interactable;
  }
  /** Off, it still covers what lies beneath. */
  set interactable(interactable: boolean) {
    this._interactable = interactable;
    this.onInteractable?.(interactable, this);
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

  click() {
    if (!this._interactable || this.isDeaf) return;
    const event: ClickEvent = { target: this.node };
    for (const click of [...this.clicks])
      attempt(`click on "${this.node.name}"`, () =>
        typeof click === 'function' ? click(event) : runClick(click, event),
      );
    this.onClicked?.(event);
  }

  /** Pressed, a button shrinks a little and darkens; released, it returns to the looks it had. */
  private look(isPressed: boolean) {
    const { node } = this;
    if (isPressed && !this._interactable) return;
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
