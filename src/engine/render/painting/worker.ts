import '../../older';
import { type PaintJob, paint } from './artwork';
import { freeCanvas, newContext } from './canvas';

/** A red pixel and an empty one. */
const TEST_PICTURE = [255, 0, 0, 255, 0, 0, 0, 0];

/** Some browsers return noise for what a canvas contains, so that nobody can recognise them by it. */
function canRead() {
  const context = newContext(2, 1);
  context.fillStyle = '#ff0000';
  context.fillRect(0, 0, 1, 1);
  const { data } = context.getImageData(0, 0, 2, 1);
  // Others change the colours by one, which nobody sees.
  return data.every((value, at) => Math.abs(value - TEST_PICTURE[at]!) <= 1);
}
// Then the page paints everything itself: its own canvases reach the screen without being read.
if (!canRead()) throw new Error('the browser hides what a canvas contains');

/**
 * Paints each job and returns its pixels. They are already premultiplied, as the graphics processor needs them, because
 * converting them would take the page long.
 */
addEventListener('message', ({ data: [number, job] }: MessageEvent<[number, PaintJob]>) => {
  const context = paint(job);
  const { data } = context.getImageData(0, 0, job.width, job.height);
  freeCanvas(context.canvas);
  premultiply(new Uint32Array(data.buffer));
  postMessage([number, data.buffer], { transfer: [data.buffer] });
});

/** Multiplies the colours of each pixel by its opacity. Calculates red and blue together, which is faster. */
function premultiply(pixels: Uint32Array) {
  for (let at = 0; at < pixels.length; at++) {
    const pixel = pixels[at]!;
    const opacity = pixel >>> 24;
    if (opacity === 255) continue;
    const redBlue = (pixel & 0xff00ff) * opacity + 0x800080;
    const green = ((pixel >>> 8) & 0xff) * opacity + 0x80;
    pixels[at] =
      (opacity << 24) |
      (((redBlue + ((redBlue >>> 8) & 0xff00ff)) >>> 8) & 0xff00ff) |
      ((green + (green >>> 8)) & 0xff00);
  }
}
