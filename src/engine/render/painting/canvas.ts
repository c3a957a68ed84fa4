export type Context = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;

/** A new canvas, on the page and in a worker alike. The processor paints it: that gives finer edges, also on weak graphics. */
export function newContext(width: number, height: number): Context {
  const canvas = globalThis.document ? document.createElement('canvas') : new OffscreenCanvas(width, height);
  Object.assign(canvas, { width, height });
  return canvas.getContext('2d', { willReadFrequently: true }) as Context;
}

/** Gives a canvas's memory back: whoever still holds it, it may be long until the browser collects it. */
export function empty(canvas: HTMLCanvasElement | OffscreenCanvas) {
  canvas.width = canvas.height = 0;
}
