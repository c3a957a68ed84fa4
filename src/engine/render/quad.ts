import { type Container, Sprite, Texture } from 'pixi.js';
import type { Component } from '../component';
import type { Node } from '../node';
import { Skeleton } from '../widgets/skeleton';
import { gallery, nameOf, type Painting, screen } from './paint';

/** A rectangle from the node's anchor point, y down. */
export interface Area {
  left: number;
  top: number;
  width: number;
  height: number;
}

/** What is shown larger is painted anew, in these steps, to stay sharp. */
const QUALITIES = [0.5, 1, 1.5, 2, 3];
/** The most design pixels of an enlarged picture. Only soft light is larger: it is painted as it was drawn. */
const MOST_ENLARGED = 600_000;

/** The pieces of an animation lie this far below its node at most. */
const PIECES = 4;
/** How much larger than drawn a node is shown, by itself and by the animation that it is a piece of. */
function enlargement(node: Node): number {
  const own = Math.max(1, Math.abs(node.scaleX));
  let above = node.parent;
  for (let level = 1; above && level < PIECES; level++) {
    if (above.getComponent(Skeleton)) return own * Math.max(1, Math.abs(above.scaleX));
    above = above.parent;
  }
  return own;
}

/** Draws a component as a painted rectangle: every label, button and picture is one in the end. */
export abstract class Quad<T extends Component> {
  protected readonly sprite = new Sprite();
  /** How much larger than painted it is shown. */
  stretchX = 1;
  stretchY = 1;
  private key = '';

  constructor(protected readonly component: T) {}

  /** What stands in its node's view, or for it. */
  get display(): Container {
    return this.sprite;
  }

  /** Stands in its node's view, no longer for it. */
  rest() {
    const { display } = this;
    display.position.set(0, 0);
    display.rotation = 0;
    display.scale.set(this.stretchX, this.stretchY);
    display.alpha = 1;
    display.tint = 0xffffff;
  }

  destroy() {
    this.hide();
    this.sprite.destroy();
  }

  protected show(area: Area, painting: Painting) {
    const { width, height } = painting;
    if (!area.width || !area.height) return this.hide();
    this.stretchX = area.width / width;
    this.stretchY = area.height / height;
    const need = Math.min(this.stretchX, this.stretchY) * enlargement(this.component.node);
    const wanted = QUALITIES.find((step) => step >= need * 0.95) ?? QUALITIES.at(-1)!;
    const quality = wanted ** 2 * width * height > MOST_ENLARGED ? Math.min(1, wanted) : wanted;
    const density = screen.density * quality;
    const name = nameOf(painting, density);
    const { sprite } = this;
    if (name !== this.key) {
      sprite.texture = gallery.take(name, painting, density);
      if (this.key) gallery.drop(this.key);
      this.key = name;
    }
    const { texture } = sprite;
    sprite.anchor.set(-area.left / this.stretchX / texture.width, -area.top / this.stretchY / texture.height);
    sprite.renderable = true;
  }

  /** Shows nothing for now. */
  protected hide() {
    this.sprite.renderable = false;
    if (!this.key) return;
    this.sprite.texture = Texture.EMPTY;
    gallery.drop(this.key);
    this.key = '';
  }
}
