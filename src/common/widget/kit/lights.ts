// Light behind and around things that can be claimed or are worth most. Use one of them on a screen at most.

import { by, call, forever, sequence, speed, to, wait } from '~/engine/actions';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { Button } from '~/engine/widgets/button';
import type { DrawStep } from '~/engine/widgets/drawing';
import { glow } from '../look';
import { drawing, node, nodeOf, type Place, sprite } from './parts';

/** White or coloured light behind a picture. */
export const halo = (width: number, height = width, color = '#ffffff', place?: Place) =>
  drawing(
    width,
    height,
    [{ kind: 'ellipse', x: width / 2, y: height / 2, rx: width / 2, ry: height / 2, fill: glow(color) }],
    place,
  ).node;

/** Stars and rays that turn slowly behind the picture of an offer. */
export function burst(size: number, place?: Place): Node {
  const { node } = sprite('hall/light/burst', { width: size, height: size, ...place }, { stretch: true });
  node.runAction(forever(by(12, { angle: -360 })));
  return node;
}

/** Pixels between a button and the light around it: both are gold, and the gap shows where the button ends. */
const APART = 7;
/** The width of the light around a button, as a share of that around a card. */
const NARROWER = 0.65;

/** Adds a pulsing light around a card or a button. `lightOf` finds it, to switch it off. */
export function lit<T extends Node | Component>(part: T, radius = 38): T {
  const parent = nodeOf(part);
  const { width, height } = parent;
  const [apart, share] = part instanceof Button ? [APART, NARROWER] : [0, 1];
  const frame = (size: number, color: string, alpha: number): DrawStep => ({
    kind: 'roundRect',
    x: -apart,
    y: -apart,
    w: width + 2 * apart,
    h: height + 6 + 2 * apart,
    r: radius + apart,
    stroke: { width: share * size, color, alpha },
  });
  const steps = [
    frame(34, '#FFB01C', 0.14),
    frame(24, '#FFC62A', 0.28),
    frame(12, '#FFE27A', 1),
    frame(4, '#FFFFFF', 1),
    spark(24, -apart),
    spark(width - 6 + apart, height + 2 + apart),
  ];
  const light = drawing(width, height, steps, { name: 'light', floats: true }).node;
  light.runAction(forever(sequence(to(0.8, { opacity: 150 }), to(0.8, { opacity: 255 }))));
  parent.addChild(light);
  return part;
}
export const lightOf = (part: Node | Component): Node => nodeOf(part).getChild('light')!;

/** Lets a light pass over a card every few seconds. */
export function swept<T extends Node | Component>(part: T, every = 3): T {
  const parent = nodeOf(part);
  const { width, height } = parent;
  const from = -width / 2 - 120;
  const light = sprite('hall/light/sweep', { x: from, height, width: 240 }, { stretch: true, additive: true }).node;
  // Smaller than the card, because of its round corners.
  const pane = node({ width: width - 20, height: height - 14, name: 'sweep', floats: true }, light);
  pane.clips = true;
  const back = call(() => light.setPosition(from, 0));
  light.runAction(forever(sequence(to(0.8, { x: -from }), back, wait(every - 0.8))));
  parent.addChild(pane);
  return part;
}

/** Blinking lamps on a machine: the pictures "…1" and "…2" alternate. A `pace.factor` above 1 makes them faster. */
export function lamps(path: string, place?: Place): Node & { pace: { factor: number } } {
  const made = node(place ?? {}, sprite(`${path}1`), sprite(`${path}2`, { active: false }));
  const change = call(() => {
    for (const lights of made.children) lights.active = !lights.active;
  });
  const pace = speed(forever(sequence(wait(0.4), change)), 1);
  made.runAction(pace);
  return Object.assign(made, { pace });
}

/** A white star of four points. */
const spark = (x: number, y: number): DrawStep => ({
  kind: 'poly',
  points: [0, -15, 3, -3, 15, 0, 3, 3, 0, 15, -3, 3, -15, 0, -3, -3].map((at, index) => at + (index % 2 ? y : x)),
  fill: '#ffffff',
});
