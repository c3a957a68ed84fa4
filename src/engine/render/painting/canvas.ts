export type Context = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;

type Canvas = HTMLCanvasElement | OffscreenCanvas;

/** Emptied canvases for the next pictures: a new one takes longer than painting a small picture. */
const emptied: Canvas[] = [];

/**
 * Takes a canvas, on the page or in a worker. The main processor paints it, not the graphics processor: that gives finer
 * edges, and is much faster where graphics are weak.
 */
export function newContext(width: number, height: number): Context {
  const canvas =
    emptied.pop() ?? (globalThis.document ? document.createElement('canvas') : new OffscreenCanvas(width, height));
  // This also resets the context of a canvas that was used before.
  Object.assign(canvas, { width, height });
  // Browsers paint on the main processor if the pixels will be read.
  return canvas.getContext('2d', { willReadFrequently: true }) as Context;
}

/** Frees a canvas's memory at once. The browser may do so much later. */
export function freeCanvas(canvas: Canvas) {
  canvas.width = canvas.height = 0;
  emptied.push(canvas);
}
