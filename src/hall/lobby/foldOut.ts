/*
 * Builds a button with a panel that slides out from behind it, inside a window that clips whatever
 * lies left of its edge. Each tap runs toggle, which measures the visible icons, resizes the panel
 * and then slides it in or out. Whether it is open is not stored but derived from the position of
 * the panel, so the sliding and the back key share one source.
 */
import { closeByBackKey } from '~/common/ui/back';
import { dotOf, drawing, grid, iconButton, node } from '~/common/widget/kit';
import { plate } from '~/common/widget/look';
import { sineIn, to } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { BlockInput } from '~/engine/widgets/blockInput';
import type { Drawing } from '~/engine/widgets/drawing';

const COLUMNS = 4;
const CELL = { width: 200, height: 180 };
const ICON = { width: 128, gap: 50 };
const WIDEST = 750;
/** The distance from the open panel to the edge of its window. */
const MARGIN = 10;

/** A panel of activities that slides out next to its button. */
export class FoldOut extends Component {
  bkg!: Drawing;
  /** Clips the panel while it slides. */
  window!: Node;
  content!: Node;
  redPoint!: Node;
  /** The other panel, which closes when this one opens. */
  other?: FoldOut;

  toggle() {
    this.showRedPoint();
    this.other?.showRedPoint();
    const { node: panel } = this.bkg;
    const count = this.content.children.filter(({ active }) => active).length;
    // Five icons give a width of 750, a height of 2 * 180 = 360 and a content width of 4 * 178 -
    // 50 = 662. Three give 670, 180 and 484. Inactive icons don't count.
    panel.width = count < COLUMNS ? 70 + CELL.width * count : WIDEST;
    panel.height = CELL.height * Math.ceil(count / COLUMNS);
    this.window.height = panel.height + 2 * MARGIN;
    this.content.width = Math.min(count, COLUMNS) * (ICON.width + ICON.gap) - ICON.gap;
    this.content.x = panel.width / 2;
    this.bkg.steps = plate(panel.width, panel.height, 'panel', { r: 28, gloss: false });
    // Must follow the new width, because closedAt is computed from it.
    if (!panel.active) panel.x = this.closedAt;
    panel.active = true;
    this.other?.closeAtOnce();
    this.slide(this.isOpen ? this.closedAt : MARGIN);
  }

  close() {
    if (this.isOpen) this.slide(this.closedAt);
  }

  /** The red dot is on while any icon inside has one. */
  showRedPoint() {
    const { children } = this.content;
    // With no icons inside, the dot keeps its present state.
    if (children.length) this.redPoint.active = children.some((icon) => icon.active && dotOf(icon).active);
  }

  get isOpen() {
    const { node: panel } = this.bkg;
    // A panel that has slid back stays active, so its position decides. At a width of 750 it rests
    // at -800 and counts as open beyond -400, even in the middle of a slide.
    return panel.active && panel.x > this.closedAt / 2;
  }

  private slide(x: number) {
    const { node: panel } = this.bkg;
    panel.stopAllActions();
    // The time grows with the width: 0.4 for a distance of 800, 0.16 for 320.
    panel.runAction(to(-this.closedAt * 0.0005, { x }, sineIn));
  }

  private get closedAt() {
    return -(this.bkg.node.width + 50);
  }

  private closeAtOnce() {
    const { node: panel } = this.bkg;
    panel.stopAllActions();
    panel.x = this.closedAt;
  }
}

/** The button, with its panel to the right. */
export function foldOut(picture: string, caption: string): FoldOut {
  const self = new FoldOut();
  const button = iconButton(picture, caption, () => self.toggle());
  closeByBackKey(button, () => self.isOpen);
  self.redPoint = dotOf(button);
  self.content = grid({ columns: COLUMNS, gap: ICON.gap, rowGap: 30, padding: [0, 15, 0, 15], anchorY: 1 });
  self.bkg = drawing(0, 0, [], { anchorX: 0, anchorY: 1, y: -MARGIN, active: false }, self.content);
  self.bkg.node.addComponent(new BlockInput());
  const place = { width: WIDEST + 2 * MARGIN, anchorX: 0, anchorY: 1, x: button.width / 2, y: button.height / 2 };
  self.window = node(place, self.bkg);
  self.window.clips = true;
  // The node is only as large as the button, so the wide window takes no room of its own in a
  // column.
  return node({ width: button.width, height: button.height }, button, self.window).addComponent(self);
}
