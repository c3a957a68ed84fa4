// The smallest pieces of a layout: nodes, pictures, texts and drawings, each at its place.

import { Component } from '~/engine/component';
import { Node } from '~/engine/node';
import { pictureOf } from '~/engine/resources';
import type { TextStyle } from '~/engine/text';
import { touches } from '~/engine/touch';
import { Drawing, type DrawStep } from '~/engine/widgets/drawing';
import { Label } from '~/engine/widgets/label';
import { RichText } from '~/engine/widgets/richText';
import { Sprite, type SpriteOptions } from '~/engine/widgets/sprite';
import { TEXT } from '../look';

export type Part = Node | Component | false | '' | null | undefined;

export interface Place {
  name?: string;
  x?: number;
  y?: number;
  width?: number;
  height?: number;
  anchorX?: number;
  anchorY?: number;
  scale?: number;
  angle?: number;
  opacity?: number;
  color?: number;
  active?: boolean;
  /** Rows, columns and grids don't move it. */
  floats?: boolean;
}

export const isPart = (part: Part): part is Node | Component => Boolean(part);
export const nodeOf = (part: Node | Component) => (part instanceof Component ? part.node : part);

/** A plain node with its children, drawn in their order. */
export function node(place: Place, ...children: Part[]): Node {
  const made = new Node();
  for (const child of children.filter(isPart)) made.addChild(nodeOf(child));
  return Object.assign(made, place);
}

/** Puts a component on a node of its own. */
export function on<T extends Component>(component: T, place: Place = {}, ...children: Part[]): T {
  const made = node({}, ...children);
  made.addComponent(component);
  Object.assign(made, place);
  return component;
}

export const sprite = (path: string, place?: Place, options?: SpriteOptions) => on(new Sprite(path, options), place);
/** A picture as large as a space allows, but not much larger than it was drawn. */
export function picture(path: string, width: number, height = width, place?: Place) {
  const size = pictureOf(path) ?? { width, height };
  const scale = Math.min(1.25, width / size.width, height / size.height);
  return sprite(path, { ...place, width: scale * size.width, height: scale * size.height }, { stretch: true });
}
export const label = (text: string | number, style: TextStyle = TEXT.body, place?: Place) =>
  on(new Label(text, style), place);
export const rich = (text: string, style: TextStyle = TEXT.body, place?: Place) => on(new RichText(text, style), place);
export const drawing = (width: number, height: number, steps: DrawStep[], place?: Place, ...children: Part[]) =>
  on(new Drawing(steps), { width, height, ...place }, ...children);

/** Replaces all children of a node. What a finger presses there stays until it lifts. */
export function refill(parent: Node, ...children: Part[]) {
  touches.whenReleased(parent, () => {
    parent.removeAllChildren();
    for (const child of children.filter(isPart)) parent.addChild(nodeOf(child));
  });
}

/** For places that take a text or a part: turns a text into a part with the usual look. */
export const toPart = (part: Part | string | number, look: (text: string | number) => Part): Part =>
  typeof part === 'string' || typeof part === 'number' ? part !== '' && look(part) : part;
