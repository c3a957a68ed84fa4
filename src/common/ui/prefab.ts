import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';

/**
 * A sample yields seconds to wait, or the name of a picture to take ('' for the screen's own). Right after some seconds
 * the picture is taken at that moment, otherwise once nothing moves any more.
 */
export type Moment = number | string;

/**
 * Fills a screen for its picture, or plays it from one picture to the next: `yield 'won'` takes "name-won", and
 * `yield 0.2; yield 'flash'` takes "name-flash" a fifth of a second later. `npm run shots name` saves them all.
 */
interface Samples<T> {
  fill(screen: T): void;
  play(screen: T): Generator<Moment>;
}
type Sample<T> = Samples<T>[keyof Samples<T>];

/** A screen's component and its layout, built together. */
export interface Prefab<T extends Component = Component> {
  Screen: new () => T;
  build(): T;
  sample?: Sample<T>;
}

/**
 * Makes the export of a `*.prefab.ts`. The layout gets the new component and fills its properties as it builds the
 * tree.
 */
export function prefab<T extends Component>(
  Screen: new () => T,
  layout: (self: T) => Node,
  sample?: Sample<T>,
): Prefab<T> {
  return {
    Screen,
    build() {
      const self = new Screen();
      const root = layout(self);
      root.name ||= Screen.name;
      return root.addComponent(self);
    },
    sample,
  };
}
