/** The height of the smallest screen, and of the tallest one. Still taller phones show more of the background. */
const LEAST = 1920;
const MOST = 2400;

/**
 * The screen that everything is laid out in, in design pixels: portrait, and in the middle of wider windows. Its height
 * changes only when a scene opens, so no module may read it while it loads.
 */
export const view = { width: 1080, height: LEAST };

/** The part of the window that the game may fill, without notch and home bar. The page measures it. */
export const free = { width: view.width, height: LEAST };

/** Makes the screen as high as the window allows. Called before a scene is built. */
export function fitView() {
  view.height = Math.min(MOST, Math.max(LEAST, Math.round((free.height * view.width) / free.width)));
}

/** The place of something so many pixels below the upper edge, measured from the middle of the screen. */
export const fromTop = (distance: number) => view.height / 2 - distance;
/** The same above the lower edge. */
export const fromBottom = (distance: number) => distance - view.height / 2;

/** A distance in the middle of the screen, which grows with the screen's height. */
export const spread = (distance: number) => (distance * view.height) / LEAST;

/** How many pixels the window shows above the screen, and below it, at most. Only the background reaches there. */
export const BEYOND = 480;
/** The same to the left and the right, for a phone whose browser bars take a part of its height. */
export const BESIDE = 54;
