import { Container, Graphics, GraphicsContext } from 'pixi.js';
import { clock } from '../clock';
import type { Component } from '../component';
import { log } from '../log';
import { CHILDREN, CONTENT, changes, GONE, LOOK, type Node, PLACE, TURN } from '../node';
import { touches } from '../touch';
import { Drawing } from '../widgets/drawing';
import { EditBox } from '../widgets/editBox';
import { Particles } from '../widgets/particles';
import { Sprite } from '../widgets/sprite';
import { WebView } from '../widgets/webView';
import { Writing } from '../widgets/writing';
import { Field } from './field';
import { Frame } from './frame';
import { Inscription } from './inscription';
import { gallery } from './paint';
import { Picture } from './picture';
import { type Area, Quad } from './quad';
import { Shapes } from './shapes';
import { Spray } from './spray';

/** Draws one component of a node. */
interface Face {
  /** What it puts into the node's view, below the children. */
  readonly display: Container | null;
  /** Follows a change of the component or of its node's rectangle. */
  refresh?(area: Area): void;
  /** Goes on by itself, every frame; true when there is something new to draw. */
  step?(dt: number): boolean;
  destroy(): void;
}

function faceOf(component: Component): Face | null {
  if (component instanceof Sprite) return new Picture(component);
  if (component instanceof Writing) return new Inscription(component);
  if (component instanceof Drawing) return new Shapes(component);
  if (component instanceof EditBox) return new Field(component);
  if (component instanceof Particles) return new Spray(component);
  if (component instanceof WebView) return new Frame(component);
  return null;
}

const RADIANS = Math.PI / 180;
/** Faces that go on by themselves. */
const moving = new Set<Face>();

/** A new view. It stays invisible until its pictures are painted. */
interface Arrival {
  view: View;
  since: number;
  isPainted(): boolean;
}
/** The new views of this frame. */
let arriving: Arrival[] = [];
/** Those of earlier frames. What came in the same frame becomes visible together. */
const arrivals = new Set<Arrival[]>();
/** Seconds that a view waits at most for what was added to it later: a table gets new targets all the time. */
const LONGEST_WAIT = 1;

/** The shape of every clipped area, scaled to its size. */
const square = new GraphicsContext().rect(0, 0, 1, 1).fill(0xffffff);

/**
 * What PixiJS draws for a node. A node that is one picture and nothing else, like most of what flies, is one sprite;
 * any other is a container with its faces and its children.
 */
export class View {
  private readonly holder = new Container();
  /** Stands for the node in its parent's view. */
  top: Container = this.holder;
  /** The face that is all there is to see. */
  private single: Quad<Component> | null = null;
  private mask: Graphics | null = null;
  private readonly faces: Face[] = [];
  /** The components that have been looked at, with or without a face. */
  private seen = 0;
  private children: View[] = [];
  isWaiting = false;

  constructor(readonly node: Node) {
    node.view = this;
    node.dirty = 0;
    this.waitFor(() => this.update(PLACE | CONTENT | CHILDREN | LOOK));
  }

  /** Hides the view until all pictures that `build` asks for are painted. */
  waitFor(build: () => void) {
    const isPainted = gallery.await(build);
    if (!isPainted) return;
    arriving.push({ view: this, since: clock.now, isPainted });
    this.isWaiting = true;
    this.look();
  }

  arrive() {
    this.isWaiting = false;
    // It may be gone again.
    if (this.node.view === this) this.look();
  }

  update(bits: number) {
    const { node } = this;
    // What flies does little else: this is the way that must be short.
    if (bits & PLACE) this.top.position.set(node.x, -node.y);
    if (bits === PLACE) return;
    if (bits & GONE) return this.destroy();
    if (bits & CONTENT) this.refresh();
    if (bits & (CONTENT | CHILDREN)) this.compose();
    if (bits & (TURN | CONTENT | CHILDREN)) this.turn();
    if (bits & LOOK) this.look();
  }

  private get area(): Area {
    const { width, height, anchorX, anchorY } = this.node;
    return { left: -anchorX * width, top: (anchorY - 1) * height, width, height };
  }

  private refresh() {
    const { node, faces, area } = this;
    for (; this.seen < node.components.length; this.seen++) {
      const face = faceOf(node.components[this.seen]!);
      if (!face) continue;
      faces.push(face);
      if (face.step) moving.add(face);
    }
    for (const face of faces) face.refresh?.(area);
  }

  private compose() {
    const { node, faces } = this;
    const [face] = faces;
    const isSingle = faces.length === 1 && !node.children.length && !node.clips;
    this.single = isSingle && face instanceof Quad ? face : null;
    this.become(this.single?.display ?? this.holder);
    if (!this.single) this.fill();
  }

  /** Puts another object into the place of the one that stood for the node. */
  private become(next: Container) {
    const { top } = this;
    if (next === top) return;
    const { parent } = top;
    this.top = next;
    if (parent) parent.addChildAt(next, parent.getChildIndex(top));
    top.removeFromParent();
    this.update(PLACE | LOOK);
  }

  private fill() {
    const { node, faces, holder } = this;
    for (const view of this.children) if (view.node.parent !== node || !view.node.active) holder.removeChild(view.top);
    this.children = node.children.filter((child) => child.active).map(viewOf);
    const stack: Container[] = [];
    for (const face of faces) {
      if (face instanceof Quad) face.rest();
      if (face.display) stack.push(face.display);
    }
    if (node.clips) stack.push(this.cutter());
    for (const view of this.children) stack.push(view.top);
    for (const [at, part] of stack.entries()) if (holder.children[at] !== part) holder.addChildAt(part, at);
  }

  private cutter() {
    const { holder } = this;
    const { left, top, width, height } = this.area;
    this.mask ??= new Graphics(square);
    this.mask.position.set(left, top);
    this.mask.scale.set(width, height);
    holder.mask = this.mask;
    return this.mask;
  }

  private turn() {
    const { node, top, single } = this;
    top.rotation = -node.angle * RADIANS;
    if (single) top.scale.set(node.scaleX * single.stretchX, node.scaleY * single.stretchY);
    else top.scale.set(node.scaleX, node.scaleY);
  }

  private look() {
    const { node, top } = this;
    top.alpha = node.opacity / 255;
    top.tint = node.color;
    top.visible = !this.isWaiting;
  }

  private destroy() {
    for (const face of this.faces) {
      moving.delete(face);
      face.destroy();
    }
    this.holder.mask = null;
    this.mask?.destroy();
    this.holder.destroy();
    this.node.view = null;
  }
}

const viewOf = (node: Node) => (node.view instanceof View ? node.view : new View(node));

/** Follows the node tree: what changed is caught up with once a frame. */
export class Mirror {
  /** In design pixels, y down. */
  readonly stage = new Container();
  private readonly view: View;
  /** Popups that came in the frame in which another one closed. */
  private successors: Arrival[] = [];

  constructor(private readonly root: Node) {
    changes.watched = true;
    this.view = new View(root);
    this.stage.addChild(this.view.top);
  }

  /** Whether there are views that can't be seen yet. */
  get isWaiting() {
    return arrivals.size > 0;
  }

  /** Whether a popup that replaces another one is still being painted: the old one must stay on the screen. */
  get isReplacing() {
    return arrivals.has(this.successors);
  }

  /** Gives false when there is nothing new to draw. */
  update(dt: number): boolean {
    gallery.startFrame();
    let isNew = changes.nodes.length > 0;
    for (const face of moving) isNew = face.step!(dt) || isNew;
    // Faces may ask for more while they refresh, but only for the next frame.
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
    const isClosing = nodes.some(({ pausesWhileHidden, isValid }) => pausesWhileHidden && !isValid);
    if (isClosing && arriving.some(({ view }) => view.node.pausesWhileHidden)) this.successors = arriving;
    return this.receive() || isNew;
  }

  /** Shows the new views whose pictures are painted. Returns whether there were any. */
  private receive() {
    if (arriving.length) arrivals.add(arriving);
    arriving = [];
    // A view also waits for what was added to it meanwhile.
    const unfinished = new Set<Node>();
    for (const { view, isPainted } of [...arrivals].flat())
      if (!isPainted()) for (let at = view.node.parent; at; at = at.parent) unfinished.add(at);
    const isReady = ({ view, since, isPainted }: Arrival) =>
      isPainted() && (!unfinished.has(view.node) || clock.now > since + LONGEST_WAIT);
    let isNew = false;
    for (const group of arrivals) {
      // Players can't press what they don't see yet.
      if (group.some(({ view: { node } }) => node.pausesWhileHidden || node.parent === this.root)) touches.pause();
      if (!group.every(isReady)) continue;
      for (const { view } of group) view.arrive();
      arrivals.delete(group);
      isNew = true;
    }
    return isNew;
  }

  /** Paints everything again, after the graphics processor has lost all pictures. */
  renew() {
    this.view.waitFor(() => gallery.renew());
  }

  /** Has everything painted anew, for a screen of another density. */
  repaint(node = this.root) {
    node.changed(CONTENT);
    for (const child of node.children) this.repaint(child);
  }
}
