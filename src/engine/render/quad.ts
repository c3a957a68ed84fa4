import { type Container, type NineSliceSprite, Sprite, Texture } from 'pixi.js';
import type { Component } from '../component';
import type { Node } from '../node';
import { Skeleton } from '../widgets/skeleton';
import { screen } from './screen';
import { nameOf, type Painting, textures } from './textures';

/** A rectangle from the node's anchor point, y down. */
export interface Area {
  left: number;
  top: number;
  width: number;
  height: number;
}

/** A picture that is shown larger or smaller is also painted larger or smaller, by one of these factors. */
const FACTORS = [0.5, 1, 1.5, 2, 3];
/** Pictures with more design pixels are not painted enlarged, and soft lights only at half their size. */
const MANY_PIXELS = 600_000;

/** The pieces of an animation are fewer than this many levels below its node. */
const PIECE_LEVELS = 4;
/** By how much a node is enlarged: by its own scale, and by that of the animation that it is a piece of. */
function enlargement(node: Node): number {
  const own = Math.max(1, Math.abs(node.scaleX));
  let above = node.parent;
  for (let level = 1; above && level < PIECE_LEVELS; level++) {
    if (above.getComponent(Skeleton)) return own * Math.max(1, Math.abs(above.scaleX));
    above = above.parent;
  }
  return own;
}

/** Draws a component as one rectangle with a painted texture. Texts, pictures and shapes are all drawn like this. */
export abstract class Quad<T extends Component, S extends Sprite | NineSliceSprite = Sprite> {
  /** The size of the rectangle, divided by that of the painting. */
  stretchX = 1;
  stretchY = 1;
  /** The name of the texture, if there is one. */
  private textureName = '';

  constructor(
    protected readonly component: T,
    protected readonly sprite: S = new Sprite() as S,
  ) {}

  /** The view of its node contains this object, or consists of it. */
  get display(): Container {
    return this.sprite;
  }

  /** Undoes what the node's view has set while it consisted of this object only. */
  resetDisplay() {
    const { display } = this;
    display.position.set(0, 0);
    display.rotation = 0;
    display.scale.set(this.stretchX, this.stretchY);
    display.alpha = 1;
    display.tint = 0xffffff;
    display.visible = true;
  }

  destroy() {
    this.hide();
    this.sprite.destroy();
  }

  protected show(area: Area, painting: Painting) {
    const { width, height, isSoft } = painting;
    if (!area.width || !area.height) return this.hide();
    this.stretchX = area.width / width;
    this.stretchY = area.height / height;
    const scale = Math.min(this.stretchX, this.stretchY) * enlargement(this.component.node);
    const sharp = FACTORS.find((factor) => factor >= scale * 0.95) ?? FACTORS.at(-1)!;
    const isLarge = sharp ** 2 * width * height > MANY_PIXELS;
    const factor = isLarge ? Math.min(sharp, isSoft ? 0.5 : 1) : sharp;
    const density = screen.density * factor;
    const name = nameOf(painting, density);
    const { sprite } = this;
    if (name !== this.textureName) {
      sprite.texture = textures.take(name, painting, density);
      if (this.textureName) textures.release(this.textureName);
      this.textureName = name;
    }
    this.place(area.left / this.stretchX, area.top / this.stretchY);
    sprite.renderable = true;
  }

  /** Moves the texture's top left corner to this position, seen from the node's anchor point. */
  protected place(left: number, top: number) {
    const { texture, anchor } = this.sprite;
    anchor.set(-left / texture.width, -top / texture.height);
  }

  protected hide() {
    this.sprite.renderable = false;
    if (!this.textureName) return;
    this.sprite.texture = Texture.EMPTY;
    textures.release(this.textureName);
    this.textureName = '';
  }
}
