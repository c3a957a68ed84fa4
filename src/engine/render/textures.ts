import { Texture, TextureSource, type WebGLRenderer } from 'pixi.js';
import { type Artwork, type PaintJob, paint } from './painting/artwork';
import { freeCanvas } from './painting/canvas';
import { Uploads, upload } from './uploads';
import { paintingWorkers } from './workers';

/** Unused textures are kept up to these limits, for example for a list that scrolls back. */
const MAX_UNUSED = 300;
const MAX_UNUSED_PIXELS = 5_000_000;
/** Pixels that the page itself paints for new views in each frame, so that a coin or a label appears at once. */
const PAINTED_PER_FRAME = 50_000;
/** The longest side of a texture, in pixels, that every device supports. */
const LONGEST_SIDE = 4096;

/** What to paint, and its size in design pixels before it is stretched over its area. */
export interface Painting {
  /** Equal for paintings that look the same, and only for those. */
  key: string;
  width: number;
  height: number;
  artwork: Artwork;
  /** Whether all of it fades, like light, and needn't be sharp. */
  isSoft?: boolean;
}

/** A texture. Its pixels are only in the graphics processor's memory: if they get lost, it is painted again. */
interface Entry {
  readonly texture: Texture;
  readonly job: PaintJob;
  /** How many views show the texture. */
  users: number;
  state: 'blank' | 'sent to a worker' | 'painted';
}
const pixelsOf = ({ job }: Entry) => job.width * job.height;

/** The name of a painting's texture in the cache. */
export const nameOf = ({ key }: Painting, density: number) => `${key}|${density}`;

/** All painted textures by name: equal labels, buttons and pictures share one. */
class TextureCache {
  renderer!: WebGLRenderer;
  private readonly entries = new Map<string, Entry>();
  /** The entries without users. The first one has been unused for the longest time. */
  private readonly unused = new Map<string, Entry>();
  private unusedPixels = 0;
  /** The unpainted entries that a new view needs, while it is built; otherwise null. */
  private missing: Set<Entry> | null = null;
  /** What is left of `PAINTED_PER_FRAME`. */
  private pixelsLeft = 0;
  private readonly uploads = new Uploads();

  /** Returns the texture of a painting to a new user, who must `release` it later. */
  take(name: string, painting: Painting, density: number): Texture {
    let entry = this.entries.get(name);
    if (!entry) {
      entry = newEntry(painting, density);
      this.entries.set(name, entry);
    } else if (this.unused.delete(name)) this.unusedPixels -= pixelsOf(entry);
    entry.users++;
    if (entry.state !== 'painted') this.request(entry);
    return entry.texture;
  }

  /** Removes a user from a texture. If there are too many unused textures, the oldest ones are destroyed. */
  release(name: string) {
    const entry = this.entries.get(name);
    if (!entry || --entry.users) return;
    this.unused.set(name, entry);
    this.unusedPixels += pixelsOf(entry);
    for (const [name, oldest] of this.unused) {
      if (this.unused.size <= MAX_UNUSED && this.unusedPixels <= MAX_UNUSED_PIXELS) return;
      this.unused.delete(name);
      this.entries.delete(name);
      this.unusedPixels -= pixelsOf(oldest);
      oldest.texture.destroy(true);
    }
  }

  /** Has a worker paint something that will be needed soon. Until then it counts as unused. */
  prepare(painting: Painting, density: number) {
    const name = nameOf(painting, density);
    if (this.entries.has(name)) return;
    const entry = newEntry(painting, density);
    if (!paintingWorkers.canPaint(entry.job)) return;
    this.entries.set(name, entry);
    this.paintInWorker(entry);
    entry.users++;
    this.release(name);
  }

  /**
   * Runs `build`, then has the missing textures painted that `build` has taken. Returns a function that says whether
   * they are painted, or null if they already are.
   */
  paintFor(build: () => void): (() => boolean) | null {
    // A view inside a new view appears together with it.
    if (this.missing) {
      build();
      return null;
    }
    const missing = new Set<Entry>();
    this.missing = missing;
    try {
      build();
    } finally {
      this.missing = null;
    }
    const pixels = [...missing].reduce((sum, entry) => sum + pixelsOf(entry), 0);
    const isQuick = pixels <= this.pixelsLeft;
    if (isQuick) this.pixelsLeft -= pixels;
    for (const entry of missing) {
      if (isQuick || !paintingWorkers.canPaint(entry.job)) this.paintNow(entry);
      else if (entry.state === 'blank') this.paintInWorker(entry);
    }
    const arePainted = () => [...missing].every(({ state, users }) => state === 'painted' || !users);
    return arePainted() ? null : arePainted;
  }

  startFrame() {
    this.pixelsLeft = PAINTED_PER_FRAME;
    this.uploads.step(this.renderer);
  }

  /** Has all textures painted again, after the graphics processor has lost them. */
  repaint() {
    this.uploads.clear();
    for (const entry of this.entries.values()) {
      entry.state = 'blank';
      if (entry.users) this.request(entry);
    }
  }

  /** Paints a texture at once for a view on the screen. For a new view, `paintFor` does it after the view is built. */
  private request(entry: Entry) {
    if (this.missing) this.missing.add(entry);
    else this.paintNow(entry);
  }

  private paintNow(entry: Entry) {
    const canvas = paint(entry.job).canvas as HTMLCanvasElement;
    upload(this.renderer, entry.texture.source, canvas);
    freeCanvas(canvas);
    entry.state = 'painted';
  }

  private paintInWorker(entry: Entry) {
    entry.state = 'sent to a worker';
    const { source } = entry.texture;
    /** The page may have painted it in the meantime, or it was destroyed. */
    const isNeeded = () => entry.state === 'sent to a worker' && !source.destroyed;
    const finish = () => {
      entry.state = 'painted';
    };
    paintingWorkers.paint(entry.job, (pixels) => {
      if (!isNeeded()) return;
      if (pixels) this.uploads.add({ source, pixels, isNeeded, finish });
      else if (entry.users) this.paintNow(entry);
      else entry.state = 'blank';
    });
  }
}
export const textures = new TextureCache();

function newEntry({ width, height, artwork }: Painting, density: number): Entry {
  const resolution = Math.min(density, LONGEST_SIDE / Math.max(width, height));
  const job = {
    width: Math.max(1, Math.ceil(width * resolution)),
    height: Math.max(1, Math.ceil(height * resolution)),
    resolution,
    artwork,
  };
  const source = new TextureSource({ width: job.width, height: job.height });
  source.resolution = resolution;
  return { texture: new Texture({ source }), job, users: 0, state: 'blank' };
}
