import { ImageSource, Texture } from 'pixi.js';

export const screen = {
  /** The page's pixels for each design pixel. */
  scale: 1,
  /** The device's pixels for each design pixel: what is painted for them is sharp on any screen. */
  density: 1,
};

/** Pictures that nothing shows any more are kept up to this many pixels: a list that scrolls back finds them. */
const IDLE_PIXELS = 12_000_000;
/** The longest side that every device takes. */
const LONGEST = 4096;

interface Entry {
  texture: Texture;
  pixels: number;
  users: number;
}

/** All that is painted, by what it shows: equal labels, buttons and pictures are painted once. */
class Gallery {
  private readonly entries = new Map<string, Entry>();
  private idlePixels = 0;

  /** Gives a painting to one more user. Sizes are in design pixels. */
  take(
    key: string,
    width: number,
    height: number,
    density: number,
    paint: (context: CanvasRenderingContext2D) => void,
  ) {
    let entry = this.entries.get(key);
    if (!entry) {
      const canvas = document.createElement('canvas');
      const resolution = Math.min(density, LONGEST / Math.max(width, height));
      canvas.width = Math.max(1, Math.ceil(width * resolution));
      canvas.height = Math.max(1, Math.ceil(height * resolution));
      // Painted by the processor: that gives finer edges and is there at once, also on weak graphics.
      const context = canvas.getContext('2d', { willReadFrequently: true })!;
      context.scale(resolution, resolution);
      paint(context);
      // Not as a canvas: such a source sets the size again, which clears it where the resolution has decimals.
      const source = new ImageSource({ resource: canvas, resolution });
      entry = { texture: new Texture({ source }), pixels: canvas.width * canvas.height, users: 0 };
      this.entries.set(key, entry);
    } else if (!entry.users) this.idlePixels -= entry.pixels;
    entry.users++;
    return entry.texture;
  }

  /** A user is done with a painting; the one that was last used longest ago makes room. */
  drop(key: string) {
    const entry = this.entries.get(key);
    if (!entry || --entry.users) return;
    this.entries.delete(key);
    this.entries.set(key, entry);
    this.idlePixels += entry.pixels;
    for (const [name, { texture, pixels, users }] of this.entries) {
      if (this.idlePixels <= IDLE_PIXELS) return;
      if (users) continue;
      this.entries.delete(name);
      this.idlePixels -= pixels;
      texture.destroy(true);
    }
  }
}
export const gallery = new Gallery();
