import { Component } from '../component';
import type { Node } from '../node';

export interface LayoutOptions {
  direction: 'row' | 'column' | 'grid';
  gap?: number;
  /** The gap between the rows of a grid. */
  rowGap?: number;
  /** Left, top, right, bottom; one number for all. */
  padding?: number | readonly [number, number, number, number];
  /** Where the children stand across the direction. */
  align?: 'start' | 'center' | 'end';
  /**
   * Keeps the node's size along the direction and places the children there: at one end, in the middle, or `spread`
   * from end to end. Without it the node takes the size of its children.
   */
  pack?: 'start' | 'center' | 'end' | 'spread';
  /** A row or a column also takes its children's size across the direction. */
  hug?: boolean;
  /** The columns of a grid; by default as many as fit the node's width. */
  columns?: number;
}

/** The share of the free space that comes before the children. */
const SHARES = { start: 0, center: 0.5, end: 1, spread: 0 };

const isShown = (child: Node) => child.active && child.isValid && !child.floats;

/**
 * Arranges the node's visible children in a row, a column or a grid, again whenever one is added, removed or resized.
 */
export class Layout extends Component {
  /**
   * The children that were arranged, with their sizes but not their scales: a pressed button shrinks without moving its
   * row.
   */
  #seen: (Node | number)[] = [];
  /** Called after each arrangement: the node may have changed its size. */
  onArranged?: (node: Node) => void;

  constructor(public options: LayoutOptions) {
    super();
  }

  override onEnable() {
    this.arrange();
  }
  override settle() {
    if (this.isStale()) this.arrange();
  }

  /** Arranges at once, for code that reads sizes or places right after a change. */
  arrange() {
    const { direction, gap = 0, rowGap = gap } = this.options;
    const { node } = this;
    for (const child of node.children) child.getComponent(Layout)?.arrange();
    const children = node.children.filter(isShown);
    if (direction === 'grid') this.grid(children, gap, rowGap);
    else this.line(children, direction === 'row', gap);
    this.#seen = [node.width, node.height, ...children.flatMap((child) => [child, child.width, child.height])];
    this.onArranged?.(node);
  }

  private get padding(): readonly [number, number, number, number] {
    const { padding = 0 } = this.options;
    return typeof padding === 'number' ? [padding, padding, padding, padding] : padding;
  }

  private isStale() {
    const { node } = this;
    const seen = this.#seen;
    if (node.width !== seen[0] || node.height !== seen[1]) return true;
    let at = 2;
    for (const child of node.children) {
      if (!isShown(child)) continue;
      if (child !== seen[at++] || child.width !== seen[at++] || child.height !== seen[at++]) return true;
    }
    return at !== seen.length;
  }

  private line(children: Node[], isRow: boolean, gap: number) {
    const { node } = this;
    const [left, top, right, bottom] = this.padding;
    const { align = 'center', pack, hug } = this.options;
    const lengths = children.map((child) => (isRow ? child.width * child.scaleX : child.height * child.scaleY));
    const depths = children.map((child) => (isRow ? child.height * child.scaleY : child.width * child.scaleX));
    const before = isRow ? left : top;
    const after = isRow ? right : bottom;
    const gaps = Math.max(0, children.length - 1);
    const used = lengths.reduce((sum, length) => sum + length, 0);
    const free = (isRow ? node.width : node.height) - before - after - used;
    const between = pack === 'spread' && gaps ? Math.max(gap, free / gaps) : gap;
    const total = used + between * gaps;
    if (!pack) {
      if (isRow) node.width = total + before + after;
      else node.height = total + before + after;
    }
    if (hug) {
      const depth = Math.max(0, ...depths);
      if (isRow) node.height = depth + top + bottom;
      else node.width = depth + left + right;
    }
    const room = (isRow ? node.width : node.height) - before - after;
    let at = before + (room - total) * SHARES[pack ?? 'start'];
    for (const [index, child] of children.entries()) {
      const space = isRow ? node.height - top - bottom : node.width - left - right;
      const offset = (space - depths[index]!) * SHARES[align];
      if (isRow) place(node, child, at, top + offset);
      else place(node, child, left + offset, at);
      at += lengths[index]! + between;
    }
  }

  private grid(children: Node[], gap: number, rowGap: number) {
    const { node } = this;
    const [left, top, right, bottom] = this.padding;
    const width = Math.max(0, ...children.map((child) => child.width * child.scaleX));
    const height = Math.max(0, ...children.map((child) => child.height * child.scaleY));
    const room = node.width - left - right;
    const columns = Math.max(1, this.options.columns ?? Math.floor((room + gap) / (width + gap || 1)));
    const { align = 'start' } = this.options;
    const rows = Math.ceil(children.length / columns);
    node.height = top + bottom + rows * height + Math.max(0, rows - 1) * rowGap;
    for (const [index, child] of children.entries()) {
      const row = Math.floor(index / columns);
      const inRow = Math.min(columns, children.length - row * columns);
      const used = inRow * width + (inRow - 1) * gap;
      const start = left + (room - used) * SHARES[align];
      place(node, child, start + (index % columns) * (width + gap), top + row * (height + rowGap));
    }
  }
}

/** Puts a child's top left corner at a place measured from its parent's top left, y down. */
function place(parent: Node, child: Node, left: number, top: number) {
  child.x = left + child.anchorX * child.width * child.scaleX - parent.anchorX * parent.width;
  child.y = (1 - parent.anchorY) * parent.height - top - (1 - child.anchorY) * child.height * child.scaleY;
}
