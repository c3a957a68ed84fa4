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

/** New views are hidden until their textures are painted. The views of one frame appear together. */
class HiddenViews {
  /** The views that were added since the last update. */
  private latest: HiddenView[] = [];
  /** All others, in one group for each frame. */
  private readonly groups = new Set<HiddenView[]>();
  /** The last group with a popup that replaces another one. */
  private replacement: HiddenView[] = [];

  get isEmpty() {
    return !this.groups.size;
  }

  /** Whether a popup is still hidden that replaces another one: the old one must stay on the screen. */
  get isReplacingPopup() {
    return this.groups.has(this.replacement);
  }

  add(view: HiddenView['view'], isPainted: () => boolean) {
    this.latest.push({ view, since: clock.now, isPainted });
  }

  /**
   * Shows the groups that are painted, and returns whether there were any. Called in each frame with the stage, and
   * with whether a popup has closed in this frame.
   */
  update(stage: Node, hasPopupClosed: boolean) {
    const { latest, groups } = this;
    if (latest.length) groups.add(latest);
    this.latest = [];
    // After a tap, the new popup was added one update earlier than the old one has closed.
    const hasPopup = (group: HiddenView[]) => group.some(({ view }) => isPopup(view.node));
    if (hasPopupClosed) this.replacement = [...groups].findLast(hasPopup) ?? [];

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
      hasShown = true;
    }
    return hasShown;
  }
}
export const hiddenViews = new HiddenViews();
