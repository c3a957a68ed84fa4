import type { Box, Node } from '../node';
import type { WebView } from '../widgets/webView';
import { overlay, putOn } from './overlay';

/** Shows a page from the web in a frame of its own over the canvas. */
export class Frame {
  readonly display = null;
  private readonly frame = document.createElement('iframe');
  private url = '';

  constructor(private readonly component: WebView) {
    this.frame.sandbox.add('allow-scripts', 'allow-forms', 'allow-popups');
    this.frame.style.border = '0';
    overlay.append(this.frame);
  }

  refresh() {
    const { url } = this.component;
    if (url === this.url) return;
    this.url = url;
    this.frame.src = url || 'about:blank';
  }

  step() {
    const { node } = this.component;
    const { style } = this.frame;
    style.display = node.isLive && this.url ? 'block' : 'none';
    if (!node.isLive) return false;
    putOn(this.frame, node);
    style.clipPath = holeFor(coverOf(node), node.worldBox());
    return false;
  }

  destroy() {
    this.frame.remove();
  }
}

/** The canvas lies below the frame: where something of the game covers the node, the frame has a hole. */
function holeFor(cover: Box | null, { x, y, width, height }: Box) {
  if (!cover) return '';
  const left = cover.x - x;
  const top = y + height - cover.y - cover.height;
  return `path(evenodd,"M0 0h${width}v${height}h${-width}zM${left} ${top}h${cover.width}v${cover.height}h${-cover.width}z")`;
}

/** The box around all that is drawn above a node. */
function coverOf(node: Node): Box | null {
  let cover: Box | null = null;
  const add = (above: Node) => {
    if (!above.isLive) return;
    if (above.components.length) cover = around(cover, above.worldBox());
    for (const child of above.children) add(child);
  };
  for (let at = node; at.parent; at = at.parent) {
    const { children } = at.parent;
    for (const sibling of children.slice(children.indexOf(at) + 1)) add(sibling);
  }
  return cover;
}

function around(one: Box | null, other: Box): Box {
  if (!one) return other;
  const x = Math.min(one.x, other.x);
  const y = Math.min(one.y, other.y);
  const width = Math.max(one.x + one.width, other.x + other.width) - x;
  return { x, y, width, height: Math.max(one.y + one.height, other.y + other.height) - y };
}
