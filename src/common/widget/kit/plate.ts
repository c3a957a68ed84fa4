// The enamel of buttons, cards and rows. `paint(row, 'gold')` changes it, for instance when a reward is ready.

import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { Drawing } from '~/engine/widgets/drawing';
import { Label } from '~/engine/widgets/label';
import { box, type Enamel, lineOf, type PlateOptions, plate, SETS } from '../look';
import { node, nodeOf, type Part, type Place } from './parts';

/** The dark background of an amount or a text. Its colour depends on the enamel beneath. */
export class Strip extends Drawing {
  lieOn(set: Enamel) {
    const { width, height } = this.node;
    this.steps = [box(width, height, 14, { fill: `${SETS[set][3]}80` })];
  }
}
export function strip(set: Enamel, width: number, height: number, place?: Place, ...children: Part[]): Node {
  const made = node({ width, height, ...place }, ...children);
  made.addComponent(new Strip()).lieOn(set);
  return made;
}

/**
 * Draws an enamel as large as its node. When the enamel changes, the texts and strips on it change their colours as
 * well.
 */
export class Plate extends Drawing {
  private isGrey = false;

  constructor(
    private set: Enamel = 'violet',
    private readonly looks: PlateOptions = {},
  ) {
    super();
  }

  override attached() {
    this.draw();
  }

  get enamel() {
    return this.set;
  }
  set enamel(enamel: Enamel) {
    this.change(enamel, this.isGrey);
  }
  /** Shows it in grey, but remembers its own enamel. */
  set grey(isGrey: boolean) {
    this.change(this.set, isGrey);
  }

  draw() {
    if (this.node) this.steps = plate(this.node.width, this.node.height, this.shown, this.looks);
  }

  private get shown(): Enamel {
    return this.isGrey ? 'grey' : this.set;
  }
  private change(set: Enamel, isGrey: boolean) {
    const old = lineOf(this.shown);
    this.set = set;
    this.isGrey = isGrey;
    this.draw();
    this.recolour(this.node, old, lineOf(this.shown));
  }
  private recolour(parent: Node, old: number, line: number) {
    for (const child of parent.children) {
      if (child.getComponent(Plate)) continue;
      child.getComponent(Strip)?.lieOn(this.shown);
      const text = child.getComponent(Label);
      const outline = text?.style.outline;
      if (outline?.color === old) text!.style = { outline: { ...outline, color: line } };
      this.recolour(child, old, line);
    }
  }
}

/** Changes the enamel of a card, a row or a button. */
export function paint(part: Node | Component, set: Enamel) {
  const face = nodeOf(part).getComponent(Plate);
  if (face) face.enamel = set;
}

export function plated(set: Enamel, looks: PlateOptions, place: Place, ...children: Part[]): Node {
  const made = node(place, ...children);
  made.addComponent(new Plate(set, looks));
  return made;
}
