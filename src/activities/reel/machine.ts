/** What a reel can stop on; the place in this list is the symbol's on the reel. */
export const MULTIPLES = [1, 2, 3, 5, 10];

/** The cabinet's windows, from its middle. */
export const WINDOWS = MULTIPLES.map((_, index) => ({ x: 176 * (index - 2), y: -16, width: 160, height: 290 }));
