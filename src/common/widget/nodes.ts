import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { Sprite } from '~/engine/widgets/sprite';

/** The first node with this name, searched depth first from the node itself. */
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
 * Calls back when a finger touches a screen outside of these nodes. Whatever it touches gets the touch as well.
 * `screen` is a component of the screen's root.
 */
export function onTouchOutside(screen: Component, callback: () => void, ...inside: Node[]) {
  screen.touch({
    start(touch) {
      if (!inside.some((node) => node.active && node.contains(touch))) callback();
    },
    passes: true,
    watches: true,
    late: true,
  });
}
