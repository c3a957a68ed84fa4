import { FRAME } from '~/common/define/frame';
import type { Point } from '~/engine/actions';

/** Seconds until a formation has left the screen. It flies straight down as a whole. */
export const FORMATION_SECONDS = 45;
/** In pixels a second. */
const SPEED = 4780 / FORMATION_SECONDS;
/** How many pixels above and below the frame a plane is invisible on every phone. */
export const OUT_OF_SIGHT = 380;

/** A formation flies this many times as fast until it reaches the frame, since nothing can be hit before. */
const RUSH = 3;
/** How many pixels it gains by that. */
const AHEAD = OUT_OF_SIGHT * (1 - 1 / RUSH);
/** How many pixels a formation has flown after so many seconds. */
export const flownAfter = (seconds: number) => Math.min(RUSH * SPEED * seconds, AHEAD + SPEED * seconds);
/** How many seconds a formation takes for so many pixels, if they lead into the frame. */
export const secondsFor = (way: number) => (way - AHEAD) / SPEED;

interface Layout {
  /** "x,y" for each target: the distance from the left edge of the frame, and the height in the formation. */
  places: string;
  /** How often these places are repeated, and by how much each repetition is higher. */
  waves?: number;
  apart?: number;
}

const LAYOUTS: Record<number, Layout> = {
  101: { places: '1000,0 670,160 670,-160 600,0 260,160 260,-160 280,30 80,0' },
  102: {
    places:
      '980,180 980,-180 880,0 810,180 810,-180 670,180 670,-180 530,180 530,-180 530,0 390,180 390,-180 250,180 ' +
      '250,-180 180,0 90,180 90,-180',
    waves: 2,
    apart: 850,
  },
  103: {
    places: '835,0 703,127 703,-127 511,214 511,-214 319,127 319,-127 187,0 520,-20',
    waves: 2,
    apart: 850,
  },
  104: {
    places:
      '540,500 140,500 340,400 540,300 740,400 940,500 140,385 340,285 540,185 740,285 940,385 140,270 340,170 540,70 ' +
      '740,170 940,270',
    waves: 3,
    apart: 950,
  },
  105: {
    places:
      '650,0 200,0 510,80 500,0 490,-80 810,80 800,0 790,-80 570,160 650,150 730,140 570,-140 650,-150 730,-160 ' +
      '360,80 350,0 340,-80 60,80 50,0 40,-80 280,140 200,150 120,160 280,-160 200,-150 120,-140',
  },
  106: {
    places: '540,0 840,120 840,-120 240,120 240,-120 780,210 610,190 450,110 780,-210 610,-190 450,-110',
  },
  107: {
    places:
      '965,0 115,0 855,130 725,190 625,130 435,130 315,190 195,130 855,-130 725,-190 625,-130 435,-130 315,-190 ' +
      '195,-130 775,60 775,-60 665,0 325,60 325,-60 435,0 545,0',
  },
  108: { places: '850,0 230,0 780,140 500,140 610,0 460,0 780,-140 500,-140' },
};
/** The layout of all other formations. */
const ORDINARY: Layout = { places: '540,0 740,30 340,-30 600,150 660,-100 440,120 480,-150' };

/** Where the targets of a formation start, from the lower left of the frame. The lowest is just out of sight. */
export function placesOf(kind: number): Point[] {
  const { places, waves = 1, apart = 0 } = LAYOUTS[kind] ?? ORDINARY;
  const wave = places.split(' ').map((place) => place.split(',').map(Number));
  const base = FRAME.height + OUT_OF_SIGHT - Math.min(...wave.map(([, y = 0]) => y));
  return Array.from({ length: waves }, (_, number) =>
    wave.map(([x = 0, y = 0]) => ({ x, y: base + y + number * apart })),
  ).flat();
}
