import { BESIDE, BEYOND, free, view } from '../view';
import { screen } from './screen';

/**
 * What covers the screen ends at least this many of the device's pixels outside the canvas. Corners are rounded to whole
 * pixels, so the last line could stay free otherwise.
 */
const RIM = 2;

/** The window. While the player types on a phone, its height includes the area under the keyboard. */
const seen = { width: 0, height: 0, notch: 0, homeBar: 0 };

/** A hidden frame has no size. */
export const hasSize = () => innerWidth > 0 && innerHeight > 0;

/** Measures the window, and how much of it `host` leaves to the phone's notch and home bar. */
export function measureWindow(host: HTMLElement) {
  const hasKeyboard = matchMedia('(pointer: coarse)').matches && document.activeElement?.matches('input, textarea');
  if (hasKeyboard && innerWidth === seen.width && innerHeight < seen.height) return;
  const { top, bottom } = getComputedStyle(host);
  const [notch, homeBar] = [Number.parseFloat(top) || 0, Number.parseFloat(bottom) || 0];
  Object.assign(seen, { width: innerWidth, height: innerHeight, notch, homeBar });
  Object.assign(free, { width: innerWidth, height: innerHeight - notch - homeBar });
}

/**
 * Makes the screen as large as fits into the free part of the window. Returns the canvas's size in the device's pixels,
 * and how many of them lie on each side of the screen, and above and below it.
 */
export function fitWindow() {
  screen.scale = Math.min(free.width / view.width, free.height / view.height);
  screen.density = screen.scale * devicePixelRatio;
  const { scale, density } = screen;
  const pixels = (length: number, most: number) =>
    Math.round(Math.min(length * devicePixelRatio, most * density - RIM));
  const spare = (free.height - view.height * scale) / 2;
  const beside = pixels((free.width - view.width * scale) / 2, BESIDE);
  const above = pixels(spare + seen.notch, BEYOND);
  const below = pixels(spare + seen.homeBar, BEYOND);
  const width = Math.round(view.width * density) + 2 * beside;
  return { width, height: Math.round(view.height * density) + above + below, beside, above };
}
