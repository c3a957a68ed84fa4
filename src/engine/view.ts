/** The screen that everything is laid out in: portrait, in design pixels, letterboxed into any window. */
export const view = { width: 1080, height: 1920 } as const;

/** A taller phone shows more above and below it, at most so much each: the sky goes on, nothing stands there. */
export const BEYOND = 480;
/** The same to the left and the right, for a phone whose browser takes a part of its height. */
export const BESIDE = 54;
