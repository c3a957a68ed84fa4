/** The multiples on a reel, in their order. */
export const MULTIPLES = [1, 2, 3, 5, 10];

/** The windows of the cabinet, relative to its middle. */
export const WINDOWS = MULTIPLES.map((_, index) => ({ x: 176 * (index - 2), y: -16, width: 160, height: 290 }));
