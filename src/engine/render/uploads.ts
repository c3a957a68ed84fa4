import { ExtensionType, extensions, type GlTexture, type TextureSource, type WebGLRenderer } from 'pixi.js';

/** Pixels that are copied in each frame. With many more, the page would have to wait for the graphics processor. */
const COPIED_PER_FRAME = 1_000_000;

/** `rows` rows of a picture, from `top` on. The other members describe the whole picture. */
interface Strip {
  pixels: Uint8Array;
  width: number;
  height: number;
  top: number;
  rows: number;
}

interface Upload {
  source: TextureSource;
  /** Their colours are premultiplied. */
  pixels: Uint8Array;
  /** Whether nobody else has filled or destroyed the texture meanwhile. */
  isNeeded(): boolean;
  finish(): void;
}

extensions.add({
  extension: { type: ExtensionType.TextureUploaderWebGL, name: 'strip' },
  id: 'strip',
  upload({ resource }: TextureSource<Strip>, texture: GlTexture, gl: WebGL2RenderingContext) {
    const { target, internalFormat, format, type } = texture;
    const { pixels, width, height, top, rows } = resource;
    if (!top) gl.texImage2D(target, 0, internalFormat, width, height, 0, format, type, null);
    const strip = pixels.subarray(4 * width * top, 4 * width * (top + rows));
    gl.texSubImage2D(target, 0, 0, top, width, rows, format, type, strip);
  },
});

/** Copies a canvas or a strip to the graphics processor's memory. */
export function upload(renderer: WebGLRenderer, source: TextureSource, resource: HTMLCanvasElement | Strip) {
  const isCanvas = resource instanceof HTMLCanvasElement;
  source.resource = resource;
  source.uploadMethodId = isCanvas ? 'image' : 'strip';
  source.alphaMode = isCanvas ? 'premultiply-alpha-on-upload' : 'premultiplied-alpha';
  // `update` uploads to a texture that was already drawn while it was empty, `initSource` to any other.
  source.update();
  renderer.texture.initSource(source);
  source.resource = null;
  source.uploadMethodId = 'unknown';
}

/** The workers' pixels on their way to the graphics processor's memory. Each frame copies some rows of them. */
export class Uploads {
  private waiting: Upload[] = [];
  /** How many rows of the first one are copied. */
  private rowsDone = 0;

  add(next: Upload) {
    this.waiting.push(next);
  }

  clear() {
    this.waiting = [];
    this.rowsDone = 0;
  }

  /** Called in each frame. */
  step(renderer: WebGLRenderer) {
    let left = COPIED_PER_FRAME;
    while (left > 0 && this.waiting[0]) {
      const { source, pixels, isNeeded, finish } = this.waiting[0];
      if (isNeeded()) {
        const { pixelWidth: width, pixelHeight: height } = source;
        const rows = Math.min(height - this.rowsDone, Math.ceil(left / width));
        upload(renderer, source, { pixels, width, height, top: this.rowsDone, rows });
        left -= rows * width;
        this.rowsDone += rows;
        if (this.rowsDone < height) return;
        finish();
      }
      this.waiting.shift();
      this.rowsDone = 0;
    }
  }
}
