export type Context = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;

/**
 * Creates a canvas, on the page or in a worker. The main processor paints it, not the graphics processor: that gives
 * finer edges, and is much faster where graphics are weak.
 */
export function newContext(width: number, height: number): Context {
  const canvas = globalThis.document ? document.createElement('canvas') : new OffscreenCanvas(width, height);
  Object.assign(canvas, { width, height });
  // Browsers paint on the main processor if the pixels will be read.
  return canvas.getContext('2d', { willReadFrequently: true }) as Context;
}

/** Frees a canvas's memory at once. The browser may do so much later. */
export function freeCanvas(canvas: HTMLCanvasElement | OffscreenCanvas) {
  canvas.width = canvas.height = 0;
}
