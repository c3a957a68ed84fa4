import { ImageSource, Texture } from 'pixi.js';

export const screen = {
  /** The page's pixels for each design pixel. */
  scale: 1,
  /** The device's pixels for each design pixel: what is painted for them is sharp on any screen. */
  density: 1,
};

/** Pictures that nothing shows any more are kept up to so many, and so many pixels: a list that scrolls back finds them. */
const MOST_IDLE = 300;
const IDLE_PIXELS = 5_000_000;
/** The longest side that every device takes. */
const LONGEST = 4096;

interface Entry {
  texture: Texture;
  canvas: HTMLCanvasElement;
  users: number;
}
const pixelsOf = ({ canvas }: Entry) => canvas.width * canvas.height;

/** Gives a canvas's memory back: whoever still holds it, it may be long until the browser collects it. */
export function empty(canvas: HTMLCanvasElement) {
  canvas.width = canvas.height = 0;
}

/** All that is painted, by what it shows: equal labels, buttons and pictures are painted once. */
class Gallery {
  private readonly entries = new Map<string, Entry>();
  /** Those without a user, the one that was last used longest ago first. */
  private readonly idle = new Map<string, Entry>();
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
      entry = { texture: new Texture({ source }), canvas, users: 0 };
      this.entries.set(key, entry);
    } else if (this.idle.delete(key)) this.idlePixels -= pixelsOf(entry);
    entry.users++;
    return entry.texture;
  }

  /** A user is done with a painting; the one that was last used longest ago makes room. */
  drop(key: string) {
    const entry = this.entries.get(key);
    if (!entry || --entry.users) return;
    this.idle.set(key, entry);
    this.idlePixels += pixelsOf(entry);
    for (const [name, oldest] of this.idle) {
      if (this.idle.size <= MOST_IDLE && this.idlePixels <= IDLE_PIXELS) return;
      this.idle.delete(name);
      this.entries.delete(name);
      this.idlePixels -= pixelsOf(oldest);
      oldest.texture.destroy(true);
      empty(oldest.canvas);
    }
  }
}
export const gallery = new Gallery();
