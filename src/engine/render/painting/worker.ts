import '../../older';
import { type Order, paint } from './artwork';
import { empty } from './canvas';

/** Answers each order with its pixels, in the form that the graphics processor needs: converting takes the page long. */
addEventListener('message', ({ data: [number, order] }: MessageEvent<[number, Order]>) => {
  const context = paint(order);
  const { data } = context.getImageData(0, 0, order.width, order.height);
  empty(context.canvas);
  multiply(new Uint32Array(data.buffer));
  postMessage([number, data.buffer], { transfer: [data.buffer] });
});

/** Multiplies the colours of each pixel by its opacity, red and blue at once. */
function multiply(pixels: Uint32Array) {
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
