import type { Action, Point } from './actions';
import { Component } from './component';
import { log } from './log';
import type { TouchListener } from './touch';
import { turnsOf } from './turns';

// The kinds of changes to a node, as bits.
export const PLACE = 1;
/** Its angle or its scale. */
export const TURN = 2;
/** Its opacity or its tint. */
export const LOOK = 4;
export const CONTENT = 8;
export const CHILDREN = 16;
/** The node was destroyed. */
export const GONE = 32;
/** The nodes that the renderer has to update. Without a renderer `watched` is false, and none are collected. */
export const changes = { watched: false, nodes: [] as Node[] };

/** A running action, which `stopAction` can end. */
export interface Running {
  readonly action: Action;
  readonly tag: number | string | undefined;
  live: boolean;
}

/** Nodes with running actions. */
const busy = new Set<Node>();
const stepping: Node[] = [];
/** Destroyed nodes, which are removed at the end of the frame. */
let doomed: Node[] = [];

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/**
 * One element of the scene tree. y points up, angles are in degrees and turn counter-clockwise, children are placed
 * from their parent's anchor point. Targets, bullets and effects are subclasses.
 */
export class Node {
  name: string;
  parent: Node | null = null;
  /**
   * In drawing order: by `order`, then in the order of adding. Don't change this list: use `addChild` and similar
   * methods.
   */
  readonly children: Node[] = [];
  readonly components: Component[] = [];
  readonly touchListeners: TouchListener[] = [];
  /** The collision group of its colliders. */
  group = '';
  /** Rows, columns and grids don't move it: for a mark on a corner, or a light in the background. */
  floats = false;
  /** Its actions, and those of its children, pause while the game is hidden: a popup never closes by itself unseen. */
  pausesWhileHidden = false;
  /** True in the running scene, if the node and all its parents are active. */
  isLive = false;
  isValid = true;
  /** For the renderer: what has changed since it last drew the node, as bits, and the objects that it draws. */
  dirty = 0;
  view: { update(bits: number): void; isHidden: boolean } | null = null;

  private _x = 0;
  private _y = 0;
  private _width = 0;
  private _height = 0;
  private _scaleX = 1;
  private _scaleY = 1;
  private _angle = 0;
  private _anchorX = 0.5;
  private _anchorY = 0.5;
  private _opacity = 255;
  private _color = 0xffffff;
  private _active = true;
  private _clips = false;
  private _order = 0;
  private ended = false;
  private running: Running[] = [];

  constructor(name = '') {
    this.name = name;
  }

  get x() {
    return this._x;
  }
  set x(value: number) {
    if (value === this._x) return;
    this._x = value;
    this.changed(PLACE);
  }
  get y() {
    return this._y;
  }
  set y(value: number) {
    if (value === this._y) return;
    this._y = value;
    this.changed(PLACE);
  }
  get scaleX() {
    return this._scaleX;
  }
  set scaleX(value: number) {
    if (value === this._scaleX) return;
    this._scaleX = value;
    this.changed(TURN);
  }
  get scaleY() {
    return this._scaleY;
  }
  set scaleY(value: number) {
    if (value === this._scaleY) return;
    this._scaleY = value;
    this.changed(TURN);
  }
  /** Both scales at once; reads the horizontal one. */
  get scale() {
    return this._scaleX;
  }
  set scale(value: number) {
    this.scaleX = value;
    this.scaleY = value;
  }
  get angle() {
    return this._angle;
  }
  set angle(value: number) {
    if (value === this._angle) return;
    this._angle = value;
    this.changed(TURN);
  }
  get width() {
    return this._width;
  }
  set width(value: number) {
    if (value === this._width) return;
    this._width = value;
    this.changed(CONTENT);
  }
  get height() {
    return this._height;
  }
  set height(value: number) {
    if (value === this._height) return;
    this._height = value;
    this.changed(CONTENT);
  }
  get anchorX() {
    return this._anchorX;
  }
  set anchorX(value: number) {
    if (value === this._anchorX) return;
    this._anchorX = value;
    this.changed(CONTENT);
  }
  get anchorY() {
    return this._anchorY;
  }
  set anchorY(value: number) {
    if (value === this._anchorY) return;
    this._anchorY = value;
    this.changed(CONTENT);
  }
  /** 0 to 255; fades the whole subtree. */
  get opacity() {
    return this._opacity;
  }
  set opacity(value: number) {
    if (value === this._opacity) return;
    this._opacity = value;
    this.changed(LOOK);
  }
  /** The tint of the node and all below it, as 0xRRGGBB. */
  get color() {
    return this._color;
  }
  set color(value: number) {
    if (value === this._color) return;
    this._color = value;
    this.changed(LOOK);
  }
  /** Hides what its children draw outside its rectangle, and ignores touches there. */
  get clips() {
    return this._clips;
  }
  set clips(value: boolean) {
    this._clips = value;
    this.changed(CONTENT);
  }
  get order() {
    return this._order;
  }
  set order(value: number) {
    if (value === this._order) return;
    this._order = value;
    const { parent } = this;
    if (!parent) return;
    parent.children.splice(parent.children.indexOf(this), 1);
    parent.insert(this);
  }

  get active() {
    return this._active;
  }
  set active(value: boolean) {
    if (value === this._active) return;
    this._active = value;
    this.parent?.changed(CHILDREN);
    if (this.parent?.isLive) this.setLive(value);
  }

  setPosition(x: number, y: number) {
    this.x = x;
    this.y = y;
    return this;
  }
  setSize(width: number, height: number) {
    this.width = width;
    this.height = height;
    return this;
  }
  setAnchor(x: number, y: number) {
    this.anchorX = x;
    this.anchorY = y;
    return this;
  }

  // The tree

  /** Adds a child. In a live tree its components' `onLoad` and `onEnable` run inside this call. */
  addChild<T extends Node>(child: T, order = child.order, name = child.name): T {
    child.removeFromParent();
    child.name = name;
    child._order = order;
    child.parent = this;
    this.insert(child);
    if (this.isLive && child._active) child.setLive(true);
    return child;
  }

  /** Takes the node out of the tree without destroying it: it may be added again. */
  removeFromParent() {
    const { parent } = this;
    if (!parent) return;
    if (this.isLive) this.setLive(false);
    // An `onDisable` may have taken it out already.
    if (this.parent !== parent) return;
    parent.children.splice(parent.children.indexOf(this), 1);
    this.parent = null;
    parent.changed(CHILDREN);
  }

  /** Destroys every child, at once. */
  removeAllChildren() {
    for (const child of [...this.children]) {
      child.removeFromParent();
      child.end();
    }
  }

  /** The first direct child of that name. */
  getChild(name: string): Node | undefined {
    return this.children.find((child) => child.name === name);
  }

  /** A node below this one by its path, "bg/btn1". */
  find(path: string): Node | undefined {
    let node: Node | undefined = this;
    for (const name of path.split('/')) node = node?.getChild(name);
    return node;
  }

  /** Makes the node invalid at once and removes it at the end of the frame. A second call does nothing. */
  destroy() {
    if (!this.isValid) return;
    this.isValid = false;
    doomed.push(this);
  }

  // Components

  addComponent<T extends Component>(component: T): T {
    component.node = this;
    this.components.push(component);
    component.attached?.();
    this.changed(CONTENT);
    if (this.isLive) {
      Component.load(component);
      Component.refresh(component);
    }
    return component;
  }

  getComponent<T extends Component>(kind: abstract new (...args: never[]) => T): T | undefined {
    return this.components.find((component): component is T => component instanceof kind);
  }

  /** All components of a kind on this node and below it, in drawing order. */
  getComponentsInChildren<T extends Component>(kind: abstract new (...args: never[]) => T): T[] {
    const own = this.components.filter((component): component is T => component instanceof kind);
    return own.concat(...this.children.map((child) => child.getComponentsInChildren(kind)));
  }

  // Actions: they pause while the node is outside the running scene, and end with the node

  runAction(action: Action, tag?: number | string): Running {
    const running: Running = { action, tag, live: true };
    this.running.push(running);
    action.begin(this);
    if (this.isLive) busy.add(this);
    return running;
  }

  stopAction(running: Running | null | undefined) {
    if (!running?.live) return;
    running.live = false;
    running.action.halt();
    this.running = this.running.filter((one) => one !== running);
  }

  stopActionByTag(tag: number | string) {
    for (const running of this.running) if (running.tag === tag) this.stopAction(running);
  }

  stopAllActions() {
    for (const running of this.running) this.stopAction(running);
  }

  isRunning(tag: number | string) {
    return this.running.some((one) => one.tag === tag);
  }

  /** How many actions are running. */
  get actionCount() {
    return this.running.length;
  }

  // Coordinates

  /**
   * Converts a point from this node's space (origin at its anchor point) to the world's (origin at the bottom left).
   */
  toWorld(point: Point = { x: 0, y: 0 }): Point {
    const place = [point.x, point.y];
    this.liftToWorld(place);
    return { x: place[0]!, y: place[1]! };
  }

  /** The same for many points. Changes the list, which holds pairs of x and y. */
  liftToWorld(points: number[]) {
    for (let node: Node | null = this; node; node = node.parent) {
      const { _x: x, _y: y, _scaleX: scaleX, _scaleY: scaleY, _angle: angle } = node;
      if (!x && !y && scaleX === 1 && scaleY === 1 && !angle) continue;
      const cos = angle ? Math.cos((angle * Math.PI) / 180) : 1;
      const sin = angle ? Math.sin((angle * Math.PI) / 180) : 0;
      for (let i = 0; i < points.length; i += 2) {
        const px = points[i]! * scaleX;
        const py = points[i + 1]! * scaleY;
        points[i] = px * cos - py * sin + x;
        points[i + 1] = px * sin + py * cos + y;
      }
    }
  }

  toLocal(world: Point): Point {
    let { x, y } = this.parent ? this.parent.toLocal(world) : world;
    x -= this._x;
    y -= this._y;
    if (this._angle) {
      const radians = (-this._angle * Math.PI) / 180;
      const cos = Math.cos(radians);
      const sin = Math.sin(radians);
      [x, y] = [x * cos - y * sin, x * sin + y * cos];
    }
    return { x: x / (this._scaleX || 1e-9), y: y / (this._scaleY || 1e-9) };
  }

  /** Whether a point of the world lies on the node's rectangle, which counts as at least `least` wide and high. */
  contains(world: Point, least = 0) {
    const { x, y } = this.toLocal(world);
    const beside = Math.max(0, least - this._width) / 2;
    const above = Math.max(0, least - this._height) / 2;
    const left = -this._anchorX * this._width;
    const bottom = -this._anchorY * this._height;
    return (
      x >= left - beside &&
      x <= left + this._width + beside &&
      y >= bottom - above &&
      y <= bottom + this._height + above
    );
  }

  /** The upright box around the node's rectangle in the world. */
  worldBox(): Box {
    // The rectangle's middle, and the vectors from there to its right and its upper side, converted parent by parent.
    let x = (0.5 - this._anchorX) * this._width;
    let y = (0.5 - this._anchorY) * this._height;
    let [rightX, rightY, upX, upY] = [this._width / 2, 0, 0, this._height / 2];
    for (let node: Node | null = this; node; node = node.parent) {
      const radians = (node._angle * Math.PI) / 180;
      const [cos, sin] = [Math.cos(radians), Math.sin(radians)];
      const { _scaleX: sx, _scaleY: sy } = node;
      [x, y] = [x * sx * cos - y * sy * sin + node._x, x * sx * sin + y * sy * cos + node._y];
      [rightX, rightY] = [rightX * sx * cos - rightY * sy * sin, rightX * sx * sin + rightY * sy * cos];
      [upX, upY] = [upX * sx * cos - upY * sy * sin, upX * sx * sin + upY * sy * cos];
    }
    const width = 2 * (Math.abs(rightX) + Math.abs(upX));
    const height = 2 * (Math.abs(rightY) + Math.abs(upY));
    return { x: x - width / 2, y: y - height / 2, width, height };
  }

  /** Notes for the renderer what has changed. */
  changed(bits: number) {
    if (changes.watched && !this.dirty) changes.nodes.push(this);
    this.dirty |= bits;
  }

  /** Runs when the node is destroyed, for subclasses that have something to clean up. */
  protected onDestroy() {}

  private insert(child: Node) {
    let at = this.children.length;
    while (at > 0 && this.children[at - 1]!._order > child._order) at--;
    this.children.splice(at, 0, child);
    this.changed(CHILDREN);
  }

  /**
   * Sets `isLive` for the whole subtree. Its components first run all `onLoad`, then all `onEnable` (or `onDisable`).
   */
  setLive(live: boolean) {
    const subtree: Node[] = [];
    this.collect(live, subtree);
    for (const node of subtree) {
      node.isLive = live;
      if (live && node.running.length) busy.add(node);
    }
    // Loops by index, since a component may add others. A second call does nothing for these.
    if (live)
      for (const { components } of subtree) for (let i = 0; i < components.length; i++) Component.load(components[i]!);
    for (const { components } of subtree) for (let i = 0; i < components.length; i++) Component.refresh(components[i]!);
  }

  private collect(live: boolean, into: Node[]) {
    if (this.isLive === live) return;
    into.push(this);
    for (const child of this.children) if (child._active) child.collect(live, into);
  }

  private stepActions(dt: number) {
    const { running: list } = this;
    // Actions that start during this loop take their first step in the next frame.
    for (let i = 0, { length } = list; i < length; i++) {
      const running = list[i]!;
      if (!running.live) continue;
      let left = 0;
      try {
        left = running.action.step(dt);
      } catch (error) {
        log.error(`action of "${this.name}" failed:`, error);
      }
      if (left >= 0) this.stopAction(running);
    }
  }

  /** Destroys the node and all below it at once. */
  private end() {
    if (this.ended) return;
    this.ended = true;
    if (this.isLive) this.setLive(false);
    this.isValid = false;
    this.stopAllActions();
    busy.delete(this);
    for (const component of [...this.components]) Component.unload(component);
    this.touchListeners.length = 0;
    this.onDestroy();
    for (const child of [...this.children]) child.end();
    this.changed(GONE);
  }

  private get isPausedWhileHidden(): boolean {
    return this.pausesWhileHidden || (this.parent?.isPausedWhileHidden ?? false);
  }

  /** True while its pictures, or those of a parent, are being painted: until then it isn't on the screen. */
  get isArriving(): boolean {
    return (this.view?.isHidden ?? false) || (this.parent?.isArriving ?? false);
  }

  /** Continues the actions of all live nodes. `isSeen` is false while the game is hidden. */
  static stepAll(dt: number, isSeen = true) {
    for (const node of turnsOf(busy, stepping)) {
      if (node.isArriving || (!isSeen && node.isPausedWhileHidden)) continue;
      if (node.isLive) node.stepActions(dt);
      if (!node.isLive || !node.running.length) busy.delete(node);
    }
  }

  /** Removes the nodes that were destroyed since the last call. */
  static flushDestroyed() {
    while (doomed.length) {
      const nodes = doomed;
      doomed = [];
      for (const node of nodes) {
        node.removeFromParent();
        node.end();
      }
    }
  }
}
