import type { Node } from '../node';
import { view } from '../view';

/** Page elements stand here, over the canvas, in design pixels. */
export const overlay = document.createElement('div');
overlay.style.cssText = `position:absolute;left:0;top:0;width:0;height:0;transform-origin:0 0`;

/** Puts a page element on a node's rectangle. */
export function putOn(element: HTMLElement, node: Node) {
  const { x, y, width, height } = node.worldBox();
  const { style } = element;
  style.position = 'absolute';
  style.left = `${x}px`;
  style.top = `${view.height - y - height}px`;
  style.width = `${width}px`;
  style.height = `${height}px`;
}
