import { Component } from '~/engine/component';
import { Node } from '~/engine/node';
import type { ScrollView } from '~/engine/widgets/scrollView';
import { type Place, scroll } from './kit';

/** A row that shows one item. Rows are reused for other items, so `setData` has to set every part. */
export interface ListRow<T> extends Component {
  setData(item: T): void;
}

interface ListOptions {
  /** Pixels above the first row, between rows and below the last. */
  spacing?: number;
  /** How many rows are kept beyond the visible ones. */
  spawnCount?: number;
}

/** A list of any length in a scroll view. Only the visible rows and a few more exist. */
export class ListView<T> extends Component {
  /** Called once each time the list is pulled beyond its beginning. */
  onPullDown?: () => void;
  /** Called when the last items become visible. */
  onPullUp?: () => void;

  private items: readonly T[] = [];
  private readonly rows = new Map<number, ListRow<T>>();
  private pool: ListRow<T>[] = [];
  private readonly rowLength: number;
  private readonly spacing: number;
  private readonly spawnCount: number;
  private first = 0;
  private isPulled = false;
  private isAtEnd = false;

  constructor(
    private readonly scrollView: ScrollView,
    private readonly itemTemplate: () => ListRow<T>,
    { spacing = 1, spawnCount }: ListOptions = {},
  ) {
    super();
    this.spacing = spacing;
    this.spawnCount = spawnCount || 2;
    const row = itemTemplate();
    this.pool.push(row);
    this.rowLength = (this.isHorizontal ? row.node.width : row.node.height) || 10;
    scrollView.content.setAnchor(this.isHorizontal ? 0 : 0.5, this.isHorizontal ? 0.5 : 1);
  }

  /** Shows these items, beginning with the first. The list keeps the array itself, not a copy. */
  setDataSet(items: readonly T[]) {
    this.items = items;
    this.isPulled = false;
    this.isAtEnd = false;
    this.notifyUpdate();
  }

  /** Shows newer data of the same list. The player keeps his place, and each row its button. */
  refresh(items: readonly T[]) {
    this.items = items;
    this.fitContent();
    for (const [index, row] of this.rows) {
      if (index < items.length) row.setData(items[index]!);
      else {
        this.rows.delete(index);
        this.pool.push(row);
      }
    }
    this.fill(this.first);
  }

  /** Shows the array again after changes in place, beginning with the first item. */
  notifyUpdate() {
    this.fitContent();
    this.scrollView.scrollTo(0);
    this.pool.push(...this.rows.values());
    this.rows.clear();
    this.fill(0);
  }

  override update() {
    const { offset } = this;
    const first = Math.max(0, Math.floor(offset / this.pitch));
    if (offset < 0 && !this.isPulled && this.items.length) this.onPullDown?.();
    this.isPulled = offset < 0;
    if (first !== this.first) this.fill(first);
  }

  override onDestroy() {
    for (const row of this.pool) row.node.destroy();
  }

  private get isHorizontal() {
    return this.scrollView.horizontal;
  }
  private get pitch() {
    return this.rowLength + this.spacing;
  }
  private fitContent() {
    const { content } = this.scrollView;
    const length = this.items.length * this.pitch + this.spacing;
    if (this.isHorizontal) content.width = length;
    else content.height = length;
  }
  /** How far the content has moved from its beginning. */
  private get offset() {
    const { node: view, content } = this.scrollView;
    return this.isHorizontal ? -view.width * view.anchorX - content.x : content.y - view.height * (1 - view.anchorY);
  }

  /** Gives each visible item a row. Rows that are no longer visible are reused. */
  private fill(first: number) {
    const { items, rows, spawnCount } = this;
    const { node: view, content } = this.scrollView;
    this.first = first;
    const visible = Math.ceil((this.isHorizontal ? view.width : view.height) / this.rowLength);
    const end = Math.min(first + visible + spawnCount, items.length);
    for (const [index, row] of rows) {
      if (index >= first - spawnCount && index <= end) continue;
      rows.delete(index);
      this.pool.push(row);
    }
    for (let index = first; index < end; index++) {
      if (rows.has(index)) continue;
      const row = this.pool.pop() ?? this.itemTemplate();
      rows.set(index, row);
      const at = this.spacing * (index + 1) + this.rowLength * (index + 0.5);
      row.node.setPosition(this.isHorizontal ? at : 0, this.isHorizontal ? 0 : -at);
      if (row.node.parent !== content) content.addChild(row.node);
      row.setData(items[index]!);
    }
    for (const { node } of this.pool) node.removeFromParent();
    const isAtEnd = first + visible + spawnCount > items.length;
    if (isAtEnd && !this.isAtEnd && items.length) this.onPullUp?.();
    this.isAtEnd = isAtEnd;
  }
}

/** A vertical list of rows, for layouts. */
export function list<T>(
  width: number,
  height: number,
  itemTemplate: () => ListRow<T>,
  { spacing, spawnCount, ...place }: ListOptions & Place = {},
): ListView<T> {
  const scrollView = scroll(width, height, new Node('content'), place);
  return scrollView.node.addComponent(new ListView(scrollView, itemTemplate, { spacing, spawnCount }));
}
