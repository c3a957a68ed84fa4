import type { Box, Node } from '../node';
import { touches } from '../touch';
import type { WebView } from '../widgets/webView';
import { overlay, putOn } from './overlay';
import { screen } from './screen';

/** Shows a page from the web in an iframe over the canvas. */
export class WebFrame {
  readonly display = null;
  private readonly frame = document.createElement('iframe');
  private loads = 0;

  constructor(private readonly component: WebView) {
    this.frame.sandbox.add('allow-scripts', 'allow-forms', 'allow-popups');
    this.frame.style.cssText = 'position:absolute;border:0;display:none';
    overlay.append(this.frame);
  }

  refresh() {
    const { url, loads } = this.component;
    if (loads === this.loads) return;
    this.loads = loads;
    // Setting `src` would add an entry to the browser's history.
    this.frame.contentWindow!.location.replace(url || 'about:blank');
  }

  step() {
    const { node, url, radius } = this.component;
    const { style } = this.frame;
    style.display = node.isLive && !node.isArriving && url ? 'block' : 'none';
    // Browsers send a mouse click after each tap. It would hit the page that the tap has just opened.
    style.pointerEvents = touches.isPaused ? 'none' : 'auto';
    if (!node.isLive) return false;
    putOn(this.frame, node, 1);
    style.borderRadius = `${radius * screen.scale}px`;
    style.clipPath = clipPathFor(coverOf(node), node.worldBox());
    return false;
  }

  destroy() {
    this.frame.remove();
  }
}

/** The canvas lies below the iframe. Where the game draws over the node, the iframe is cut out. */
function clipPathFor(cover: Box | null, { x, y, width, height }: Box) {
  if (!cover) return '';
  const { scale } = screen;
  const rectangle = (left: number, top: number, box: Pick<Box, 'width' | 'height'>) =>
    `M${left * scale} ${top * scale}h${box.width * scale}v${box.height * scale}h${-box.width * scale}z`;
  const hole = rectangle(cover.x - x, y + height - cover.y - cover.height, cover);
  return `path(evenodd,"${rectangle(0, 0, { width, height })}${hole}")`;
}

/** The box around everything that the game draws over a node. */
function coverOf(node: Node): Box | null {
  const own = node.worldBox();
  let cover: Box | null = null;
  const add = (above: Node) => {
    if (!above.isLive) return;
    const box = above.worldBox();
    if (above.components.length && isMeeting(own, box)) cover = around(cover, box);
    for (const child of above.children) add(child);
  };
  for (let at = node; at.parent; at = at.parent) {
    const { children } = at.parent;
    for (const sibling of children.slice(children.indexOf(at) + 1)) add(sibling);
  }
  return cover;
}

const isMeeting = (one: Box, other: Box) =>
  one.x < other.x + other.width &&
  other.x < one.x + one.width &&
  one.y < other.y + other.height &&
  other.y < one.y + one.height;

function around(one: Box | null, other: Box): Box {
  if (!one) return other;
  const x = Math.min(one.x, other.x);
  const y = Math.min(one.y, other.y);
  const width = Math.max(one.x + one.width, other.x + other.width) - x;
  return { x, y, width, height: Math.max(one.y + one.height, other.y + other.height) - y };
}
