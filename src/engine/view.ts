/** The screen that everything is laid out in: portrait, in design pixels, letterboxed into any window. */
export const view = { width: 1080, height: 1920 } as const;

/** How many pixels a taller phone shows above the screen, and below it, at most. Only the background reaches there. */
export const BEYOND = 480;
/** The same to the left and the right, for a phone whose browser bars take a part of its height. */
export const BESIDE = 54;
