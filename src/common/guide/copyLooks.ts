import type { Component } from '~/engine/component';
import { Node } from '~/engine/node';
import { Drawing } from '~/engine/widgets/drawing';
import { RIG, Skeleton } from '~/engine/widgets/skeleton';
import { Sprite } from '~/engine/widgets/sprite';
import { Writing } from '~/engine/widgets/writing';

/** A new node that looks as this one does now, with all below it. It takes no touches and follows no data. */
export function copyLooks(source: Node): Node {
  const copy = new Node(source.name);
  for (const component of source.components) copyLook(component, copy);
  for (const child of source.children) if (child.name !== RIG) copy.addChild(copyLooks(child), child.order);
  const { scaleX, scaleY, angle, opacity, color, active, clips } = source;
  Object.assign(copy, { scaleX, scaleY, angle, opacity, color, active, clips });
  // The size comes last, since the components have set another one.
  return copy
    .setPosition(source.x, source.y)
    .setAnchor(source.anchorX, source.anchorY)
    .setSize(source.width, source.height);
}

function copyLook(look: Component, copy: Node) {
  // A drawing keeps its shapes, whatever has drawn them.
  if (look instanceof Drawing) copy.addComponent(new Drawing([...look.steps]));
  if (look instanceof Sprite) {
    const { path, address, grey, share } = look;
    copy.addComponent(Object.assign(new Sprite(path, look), { address, grey, share }));
  }
  if (look instanceof Writing) {
    const Kind = look.constructor as new (...settings: [string, Writing['style']]) => Writing;
    copy.addComponent(new Kind(look.text, look.style));
  }
  if (look instanceof Skeleton) {
    const clip = look.current();
    const skeleton = copy.addComponent(new Skeleton(look.path));
    if (clip) skeleton.setAnimation(0, clip, true);
  }
}
