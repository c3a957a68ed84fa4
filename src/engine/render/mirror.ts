import { Container, Graphics, GraphicsContext } from 'pixi.js';
import type { Component } from '../component';
import { log } from '../log';
import { CHILDREN, CONTENT, changes, GONE, LOOK, type Node, PLACE, TURN } from '../node';
import { Drawing } from '../widgets/drawing';
import { EditBox } from '../widgets/editBox';
import { Particles } from '../widgets/particles';
import { Sprite } from '../widgets/sprite';
import { WebView } from '../widgets/webView';
import { Writing } from '../widgets/writing';
import { Field } from './field';
import { hiddenViews } from './hiddenViews';
import { LabelText } from './labelText';
import { Picture } from './picture';
import { type Area, Quad } from './quad';
import { Shapes } from './shapes';
import { Spray } from './spray';
import { textures } from './textures';
import { WebFrame } from './webFrame';

// How a node gets to the screen: `Mirror` creates a view for each node, and the view a face for each component that can
// be seen. The faces (`picture.ts`, `textQuad.ts`, `shapes.ts`) describe what to paint, and `quad.ts` takes a texture for
// it from the cache in `textures.ts`. The cache decides who paints a missing texture: workers paint those of a large new
// view, the page paints all others at once. `uploads.ts` copies the pixels to the graphics processor's memory.
// `hiddenViews.ts` shows a new view when all its textures are there. Then PixiJS draws it.

/** Draws one component of a node. */
interface Face {
  /** The PixiJS object that it adds to the node's view, below the children. */
  readonly display: Container | null;
  /** Called after a change of the component or of its node's rectangle. */
  refresh?(area: Area): void;
  /** Called in each frame. Returns whether there is something new to draw. */
  step?(dt: number): boolean;
  destroy(): void;
}

function faceOf(component: Component): Face | null {
  if (component instanceof Sprite) return new Picture(component);
  if (component instanceof Writing) return new LabelText(component);
  if (component instanceof Drawing) return new Shapes(component);
  if (component instanceof EditBox) return new Field(component);
  if (component instanceof Particles) return new Spray(component);
  if (component instanceof WebView) return new WebFrame(component);
  return null;
}

const RADIANS = Math.PI / 180;
/** The faces with a `step`. */
const moving = new Set<Face>();

/** The mask of every node that clips, scaled to its size. */
const square = new GraphicsContext().rect(0, 0, 1, 1).fill(0xffffff);

/**
 * The PixiJS objects of a node: a container with its faces and its children. For a node that is only one picture, like
 * most targets and bullets, it is just a sprite, which is faster.
 */
export class View {
  private readonly container = new Container();
  /** The object that the parent's view contains: the container or the only sprite. */
  display: Container = this.container;
  /** The face of a node that is only one picture. */
  private single: Quad<Component> | null = null;
  private mask: Graphics | null = null;
  private readonly faces: Face[] = [];
  /** How many of the node's components have been checked for a face. */
  private componentCount = 0;
  private children: View[] = [];
  /** Hidden until its textures are painted. */
  isHidden = false;

  constructor(readonly node: Node) {
    node.view = this;
    node.dirty = 0;
    this.hideUntilPainted(() => this.update(PLACE | CONTENT | CHILDREN | LOOK));
  }

  /** Runs `build`, and hides the view until all textures are painted that `build` has taken. */
  hideUntilPainted(build: () => void) {
    const arePainted = textures.paintFor(build);
    if (!arePainted) return;
    hiddenViews.add(this, arePainted);
    this.isHidden = true;
    this.updateLook();
  }

  show() {
    this.isHidden = false;
    // The node may have been destroyed in the meantime.
    if (this.node.view === this) this.updateLook();
  }

  update(bits: number) {
    const { node } = this;
    // Most changes are moves, so these have to be fast.
    if (bits & PLACE) this.display.position.set(node.x, -node.y);
    if (bits === PLACE) return;
    if (bits & GONE) return this.destroy();
    if (bits & CONTENT) this.updateFaces();
    if (bits & (CONTENT | CHILDREN)) this.updateDisplay();
    if (bits & (TURN | CONTENT | CHILDREN)) this.updateTurn();
    if (bits & LOOK) this.updateLook();
  }

  private get area(): Area {
    const { width, height, anchorX, anchorY } = this.node;
    return { left: -anchorX * width, top: (anchorY - 1) * height, width, height };
  }

  private updateFaces() {
    const { node, faces, area } = this;
    for (; this.componentCount < node.components.length; this.componentCount++) {
      const face = faceOf(node.components[this.componentCount]!);
      if (!face) continue;
      faces.push(face);
      if (face.step) moving.add(face);
    }
    for (const face of faces) face.refresh?.(area);
  }

  /** Chooses between the container and a single sprite. */
  private updateDisplay() {
    const { node, faces } = this;
    const [face] = faces;
    const isSingle = faces.length === 1 && !node.children.length && !node.clips;
    this.single = isSingle && face instanceof Quad ? face : null;
    this.replaceDisplay(this.single?.display ?? this.container);
    if (!this.single) this.fillContainer();
  }

  private replaceDisplay(next: Container) {
    const { display } = this;
    if (next === display) return;
    const { parent } = display;
    this.display = next;
    if (parent) parent.addChildAt(next, parent.getChildIndex(display));
    display.removeFromParent();
    this.update(PLACE | LOOK);
  }

  private fillContainer() {
    const { node, faces, container } = this;
    for (const view of this.children)
      if (view.node.parent !== node || !view.node.active) {
        container.removeChild(view.display);
        hiddenViews.noteRemoval(view.node, node);
      }
    this.children = node.children.filter((child) => child.active).map(viewOf);
    const objects: Container[] = [];
    for (const face of faces) {
      if (face instanceof Quad) face.resetDisplay();
      if (face.display) objects.push(face.display);
    }
    if (node.clips) objects.push(this.updateMask());
    for (const view of this.children) objects.push(view.display);
    for (const [at, object] of objects.entries())
      if (container.children[at] !== object) container.addChildAt(object, at);
  }

  private updateMask() {
    const { left, top, width, height } = this.area;
    this.mask ??= new Graphics(square);
    this.mask.position.set(left, top);
    this.mask.scale.set(width, height);
    this.container.mask = this.mask;
    return this.mask;
  }

  private updateTurn() {
    const { node, display, single } = this;
    display.rotation = -node.angle * RADIANS;
    if (single) display.scale.set(node.scaleX * single.stretchX, node.scaleY * single.stretchY);
    else display.scale.set(node.scaleX, node.scaleY);
  }

  private updateLook() {
    const { node, display } = this;
    display.alpha = node.opacity / 255;
    display.tint = node.color;
    // Otherwise a transparent picture would cost the graphics processor as much as any other.
    display.visible = !this.isHidden && node.opacity > 0;
  }

  private destroy() {
    for (const face of this.faces) {
      moving.delete(face);
      face.destroy();
    }
    this.container.mask = null;
    this.mask?.destroy();
    this.container.destroy();
    this.node.view = null;
  }
}

const viewOf = (node: Node) => (node.view instanceof View ? node.view : new View(node));

/** Draws the node tree with PixiJS. Once a frame, it updates the views of all nodes that have changed. */
export class Mirror {
  /** In design pixels, y down. */
  readonly stage = new Container();
  private readonly view: View;

  constructor(private readonly root: Node) {
    changes.watched = true;
    this.view = new View(root);
    this.stage.addChild(this.view.display);
  }

  /** Returns whether there is something new to draw. */
  update(dt: number): boolean {
    textures.startFrame();
    let isNew = changes.nodes.length > 0;
    for (const face of moving) isNew = face.step!(dt) || isNew;
    // Changes that are made during this loop are for the next frame.
    const { nodes } = changes;
    changes.nodes = [];
    for (const node of nodes) {
      const { dirty } = node;
      node.dirty = 0;
      try {
        if (dirty) node.view?.update(dirty);
      } catch (error) {
        log.error(`"${node.name}" can't be drawn:`, error);
      }
    }
    return hiddenViews.update(this.root) || isNew;
  }

  /** Paints all textures again, after the graphics processor has lost them. */
  restoreTextures() {
    this.view.hideUntilPainted(() => textures.repaint());
  }

  /** Updates all pictures: more may have been loaded, or the screen may have another density. */
  refreshAll(node = this.root) {
    node.changed(CONTENT);
    for (const child of node.children) this.refreshAll(child);
  }
}
