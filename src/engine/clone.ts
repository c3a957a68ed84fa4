import { Component } from './component';
import { Node } from './node';

/** The copy of each original. */
type Copies = Map<object, object>;

type Choice = (component: Component) => boolean;

/**
 * Copies a node with all below it: looks, component properties and clicks. References to anything inside the original
 * become references to its copy; others stay as they are. Actions, timers and `#` members start afresh. Components that
 * `isWanted` rejects are left out.
 */
export function clone<T extends Node>(source: T, isWanted: Choice = () => true): T {
  const copies: Copies = new Map();
  const copy = copyNodes(source, copies, isWanted);
  fillComponents(source, copies);
  return copy as T;
}

const LOOKS = [
  ...(['x', 'y', 'scaleX', 'scaleY', 'angle', 'width', 'height', 'anchorX', 'anchorY', 'opacity', 'color'] as const),
  ...(['active', 'clips', 'group', 'floats'] as const),
];

/** Makes all nodes and empty components first, so that every reference finds its copy. */
function copyNodes(source: Node, copies: Copies, isWanted: Choice): Node {
  const copy = new (source.constructor as new (name: string) => Node)(source.name);
  Object.assign(copy, Object.fromEntries(LOOKS.map((look) => [look, source[look]])));
  copies.set(source, copy);
  for (const component of source.components.filter(isWanted))
    copies.set(component, new (component.constructor as new () => Component)());
  for (const child of source.children) copy.addChild(copyNodes(child, copies, isWanted), child.order);
  return copy;
}

function fillComponents(source: Node, copies: Copies) {
  const target = copies.get(source) as Node;
  for (const component of source.components) {
    const copy = copies.get(component) as Component | undefined;
    if (!copy) continue;
    for (const [member, value] of Object.entries(component))
      if (member !== 'node') Object.assign(copy, { [member]: redirect(value, copies) });
    target.addComponent(copy);
  }
  // Adding some components has just changed the node's size.
  target.setSize(source.width, source.height);
  for (const child of source.children) fillComponents(child, copies);
}

/** The same value, with references into the original replaced by references into the copy. */
function redirect(value: unknown, copies: Copies): unknown {
  if (typeof value !== 'object' || value === null) return value;
  const copied = copies.get(value);
  if (copied) return copied;
  if (value instanceof Node || value instanceof Component) return value;
  if (Array.isArray(value)) return value.map((member) => redirect(member, copies));
  if (Object.getPrototypeOf(value) !== Object.prototype) return value;
  return Object.fromEntries(Object.entries(value).map(([member, inner]) => [member, redirect(inner, copies)]));
}
