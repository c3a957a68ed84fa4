import { Texture, TextureSource, type WebGLRenderer } from 'pixi.js';
import { type Artwork, type Order, paint } from './painting/artwork';
import { empty } from './painting/canvas';
import { studio } from './studio';

export const screen = {
  /** The page's pixels for each design pixel. */
  scale: 1,
  /** The device's pixels for each design pixel: what is painted for them is sharp on any screen. */
  density: 1,
};

/** Pictures that nothing shows any more are kept up to so many, and so many pixels: a list that scrolls back finds them. */
const MOST_IDLE = 300;
const IDLE_PIXELS = 5_000_000;
/** Pixels that the page itself paints for new views in each frame: a coin or a label need not wait for the workers. */
const PIXELS_PER_FRAME = 50_000;
/** The longest side that every device takes. */
const LONGEST = 4096;

/** What to paint, and how large it is before it is stretched over its area. */
export interface Painting {
  /** Tells it from all that looks otherwise. */
  key: string;
  width: number;
  height: number;
  artwork: Artwork;
}

/** A painting as a texture. Its pixels are only in the graphics processor's memory: if they get lost, it is painted again. */
interface Entry {
  readonly texture: Texture;
  readonly order: Order;
  users: number;
  state: 'blank' | 'ordered' | 'painted';
}
/** Tells paintings apart. */
export const nameOf = ({ key }: Painting, density: number) => `${key}|${density}`;
const pixelsOf = ({ order }: Entry) => order.width * order.height;

/** All that is painted, by what it shows: equal labels, buttons and pictures are painted once. */
class Gallery {
  renderer!: WebGLRenderer;
  private readonly entries = new Map<string, Entry>();
  /** Those without a user, the one that was last used longest ago first. */
  private readonly idle = new Map<string, Entry>();
  private idlePixels = 0;
  /** While a new view is built: the missing paintings that it needs. */
  private awaited: Set<Entry> | null = null;
  private pixelsLeft = 0;

  /** Gives a painting to one more user. */
  take(name: string, painting: Painting, density: number): Texture {
    let entry = this.entries.get(name);
    if (!entry) {
      entry = entryFor(painting, density);
      this.entries.set(name, entry);
    } else if (this.idle.delete(name)) this.idlePixels -= pixelsOf(entry);
    entry.users++;
    if (entry.state !== 'painted') this.fill(entry);
    return entry.texture;
  }

  /** Has the workers paint something that will be needed soon. Until then it is kept like what nothing shows any more. */
  prepare(painting: Painting, density: number) {
    const name = nameOf(painting, density);
    const entry = entryFor(painting, density);
    if (this.entries.has(name) || !studio.takes(entry.order)) return;
    this.entries.set(name, entry);
    this.order(entry);
    entry.users++;
    this.drop(name);
  }

  /** A user is done with a painting; the one that was last used longest ago makes room. */
  drop(name: string) {
    const entry = this.entries.get(name);
    if (!entry || --entry.users) return;
    this.idle.set(name, entry);
    this.idlePixels += pixelsOf(entry);
    for (const [name, oldest] of this.idle) {
      if (this.idle.size <= MOST_IDLE && this.idlePixels <= IDLE_PIXELS) return;
      this.idle.delete(name);
      this.entries.delete(name);
      this.idlePixels -= pixelsOf(oldest);
      oldest.texture.destroy(true);
    }
  }

  /**
   * Runs `build` and leaves the paintings that it asks for to the workers. Returns a function that tells whether all are
   * there, or null if there is nothing to wait for.
   */
  await(build: () => void): (() => boolean) | null {
    // A view inside a new view waits together with it.
    if (this.awaited) {
      build();
      return null;
    }
    const awaited = new Set<Entry>();
    this.awaited = awaited;
    try {
      build();
    } finally {
      this.awaited = null;
    }
    const pixels = [...awaited].reduce((sum, entry) => sum + pixelsOf(entry), 0);
    const isQuick = pixels <= this.pixelsLeft;
    if (isQuick) this.pixelsLeft -= pixels;
    for (const entry of awaited) {
      if (isQuick || !studio.takes(entry.order)) this.paint(entry);
      else if (entry.state === 'blank') this.order(entry);
    }
    const isThere = () => [...awaited].every(({ state, users }) => state === 'painted' || !users);
    return isThere() ? null : isThere;
  }

  startFrame() {
    this.pixelsLeft = PIXELS_PER_FRAME;
  }

  /** Paints everything again, after the graphics processor has lost it. */
  renew() {
    for (const entry of this.entries.values()) {
      entry.state = 'blank';
      if (entry.users) this.fill(entry);
    }
  }

  private fill(entry: Entry) {
    if (this.awaited) this.awaited.add(entry);
    else this.paint(entry);
  }

  private paint(entry: Entry) {
    this.hang(entry, paint(entry.order).canvas as HTMLCanvasElement);
  }

  private order(entry: Entry) {
    entry.state = 'ordered';
    studio.order(entry.order, (pixels) => {
      // The page may have painted it meanwhile, or nothing needs it any more.
      if (entry.state !== 'ordered' || entry.texture.destroyed) return;
      if (pixels) this.hang(entry, pixels);
      else if (entry.users) this.paint(entry);
      else entry.state = 'blank';
    });
  }

  /** Moves the pixels to the graphics processor's memory. */
  private hang(entry: Entry, pixels: HTMLCanvasElement | ImageData) {
    const { source } = entry.texture;
    source.resource = pixels;
    source.uploadMethodId = 'image';
    source.alphaMode = pixels instanceof ImageData ? 'premultiplied-alpha' : 'premultiply-alpha-on-upload';
    // For a texture that was drawn before, while it was still empty; the next line is for all others.
    source.update();
    this.renderer.texture.initSource(source);
    source.resource = null;
    source.uploadMethodId = 'unknown';
    if (pixels instanceof HTMLCanvasElement) empty(pixels);
    entry.state = 'painted';
  }
}
export const gallery = new Gallery();

function entryFor({ width, height, artwork }: Painting, density: number): Entry {
  const resolution = Math.min(density, LONGEST / Math.max(width, height));
  const order = {
    width: Math.max(1, Math.ceil(width * resolution)),
    height: Math.max(1, Math.ceil(height * resolution)),
    resolution,
    artwork,
  };
  const source = new TextureSource({ width: order.width, height: order.height });
  source.resolution = resolution;
  return { texture: new Texture({ source }), order, users: 0, state: 'blank' };
}
