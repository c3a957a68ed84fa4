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
