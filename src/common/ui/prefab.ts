import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';

/** A screen's component and its layout, built together. */
export interface Prefab<T extends Component = Component> {
  Screen: new () => T;
  build(): T;
  /** Fills the screen for its picture. */
  sample?(screen: T): void;
}

/** What a `*.prefab.ts` exports: the layout gets the new component and fills its properties as it builds the tree. */
export function prefab<T extends Component>(
  Screen: new () => T,
  layout: (self: T) => Node,
  sample?: (screen: T) => void,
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
