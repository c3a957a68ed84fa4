import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { Sprite } from '~/engine/widgets/sprite';

/** The first node of a name: the node itself, then each child with all below it before the next. */
export function seekNodeByName(node: Node | null | undefined, name: string): Node | undefined {
  if (!node || node.name === name) return node ?? undefined;
  for (const child of node.children) {
    const found = seekNodeByName(child, name);
    if (found) return found;
  }
  return undefined;
}

/** Shows a node's picture grey or as it is; `recursive` also all pictures below it. */
export function setNodeBright(node: Node, isBright: boolean, recursive = false) {
  const sprites = recursive ? node.getComponentsInChildren(Sprite) : [node.getComponent(Sprite)];
  for (const sprite of sprites) if (sprite) sprite.grey = !isBright;
}

/**
 * Calls `close` as soon as a finger touches anything on a screen but these nodes; what it meets has the touch as well.
 * `screen` is a component of the screen's root.
 */
export function closeBeside(screen: Component, close: () => void, ...inside: Node[]) {
  screen.touch({
    start(touch) {
      if (!inside.some((node) => node.active && node.contains(touch))) close();
    },
    passes: true,
    watches: true,
  });
}
