import { clock } from '../clock';
import type { Node } from '../node';
import { touches } from '../touch';

/** Seconds that a view waits at most for those inside it. A table always gets new ones, so it would never appear. */
const LONGEST_WAIT = 1;

interface HiddenView {
  view: { readonly node: Node; show(): void };
  /** When it was added. */
  since: number;
  isPainted(): boolean;
}

const isPopup = (node: Node) => node.pausesWhileHidden;

/** The popup that a node is in, or is itself. */
function popupOf(node: Node): Node | null {
  let popup: Node | null = node;
  while (popup && !isPopup(popup)) popup = popup.parent;
  return popup;
}

/** New views are hidden until their textures are painted. The views of one frame appear together. */
class HiddenViews {
  /** The views that were added since the last update. */
  private latest: HiddenView[] = [];
  /** All others, in one group for each frame. */
  private readonly groups = new Set<HiddenView[]>();
  /** The groups that replace a popup, or a part of one. */
  private readonly replacements = new Set<HiddenView[]>();
  /** Since the last update: whether a popup has closed, and the popups that have lost a part. */
  private hasPopupClosed = false;
  private readonly reduced = new Set<Node | null>();

  get isEmpty() {
    return !this.groups.size;
  }

  /** Whether a view is still hidden that replaces a popup or a part of one: the old one must stay on the screen. */
  get isReplacing() {
    return this.replacements.size > 0;
  }

  add(view: HiddenView['view'], isPainted: () => boolean) {
    this.latest.push({ view, since: clock.now, isPainted });
  }

  /** Called when a parent no longer shows a node. */
  noteRemoval(node: Node, parent: Node) {
    if (isPopup(node)) this.hasPopupClosed = true;
    else this.reduced.add(popupOf(parent));
  }

  /** Shows the groups that are painted, and returns whether there were any. Called in each frame with the stage. */
  update(stage: Node) {
    const { latest, groups, replacements } = this;
    if (latest.length) groups.add(latest);
    this.latest = [];
    this.findReplacements();

    /** All nodes above unpainted views. */
    const incomplete = new Set<Node>();
    for (const { view, isPainted } of [...groups].flat())
      if (!isPainted()) for (let node = view.node.parent; node; node = node.parent) incomplete.add(node);
    const isReady = ({ view, since, isPainted }: HiddenView) =>
      isPainted() && (!incomplete.has(view.node) || clock.now > since + LONGEST_WAIT);

    let hasShown = false;
    for (const group of groups) {
      // Players can't tap a scene or a popup that they don't see yet.
      if (group.some(({ view: { node } }) => isPopup(node) || node.parent === stage)) touches.pause();
      if (!group.every(isReady)) continue;
      for (const { view } of group) view.show();
      groups.delete(group);
      replacements.delete(group);
      hasShown = true;
    }
    return hasShown;
  }

  /** A tap adds new views one update earlier than it removes a popup, so older groups count as well. */
  private findReplacements() {
    const { groups, replacements, reduced } = this;
    reduced.delete(null);
    const replaces = ({ view: { node } }: HiddenView) =>
      isPopup(node) ? this.hasPopupClosed : reduced.has(popupOf(node));
    if (this.hasPopupClosed || reduced.size)
      for (const group of groups) if (group.some(replaces)) replacements.add(group);
    this.hasPopupClosed = false;
    reduced.clear();
  }
}
export const hiddenViews = new HiddenViews();
