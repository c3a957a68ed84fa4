import type { Node } from '../node';
import { view } from '../view';
import { screen } from './screen';

/** Contains the page elements that lie over the canvas. */
export const overlay = document.createElement('div');
overlay.style.cssText = 'position:absolute;left:0;top:0';

/** Places a page element on a node's rectangle, with its contents enlarged `zoom` times. */
export function putOn(element: HTMLElement, node: Node, zoom: number) {
  const { x, y, width, height } = node.worldBox();
  const { scale } = screen;
  const { style } = element;
  style.left = `${x * scale}px`;
  style.top = `${(view.height - y - height) * scale}px`;
  style.width = `${(width * scale) / zoom}px`;
  style.height = `${(height * scale) / zoom}px`;
  style.transform = zoom === 1 ? '' : `scale(${zoom})`;
}
