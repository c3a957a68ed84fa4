// Rows, columns and grids, which place their children themselves, and scrolling content.

import type { Node } from '~/engine/node';
import { Drawing, type DrawStep } from '~/engine/widgets/drawing';
import { Layout, type LayoutOptions } from '~/engine/widgets/layout';
import { ScrollView } from '~/engine/widgets/scrollView';
import { on, type Part, type Place } from './parts';

export interface Line extends Omit<LayoutOptions, 'direction' | 'hug'>, Place {
  /** Draws the background, always as large as the node: `wellSteps`, for instance. */
  face?: (width: number, height: number) => DrawStep[];
}
function layout(direction: LayoutOptions['direction'], line: Line, children: Part[]): Node {
  const { gap, rowGap, padding, align, pack, columns, face, ...place } = line;
  const hug = (direction === 'row' ? place.height : place.width) === undefined;
  const made = on(new Layout({ direction, gap, rowGap, padding, align, pack, hug, columns }), place, ...children);
  if (face) {
    made.node.addComponent(new Drawing());
    // Looks the component up each time, since copied nodes share this function.
    made.onArranged = (node) => {
      node.getComponent(Drawing)!.steps = face(node.width, node.height);
    };
  }
  made.arrange();
  return made.node;
}
export const row = (line: Line, ...children: Part[]) => layout('row', line, children);
export const column = (line: Line, ...children: Part[]) => layout('column', line, children);
export const grid = (line: Line, ...children: Part[]) => layout('grid', line, children);

/** A rectangle in which longer content scrolls. The content is anchored at the top and grows downwards. */
export function scroll(width: number, height: number, content: Node, place?: Place): ScrollView {
  content.setAnchor(0.5, 1).setPosition(0, height / 2);
  return on(new ScrollView(content), { width, height, ...place }, content);
}
