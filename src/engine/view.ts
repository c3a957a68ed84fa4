/** The screen that everything is laid out in: portrait, in design pixels, letterboxed into any window. */
export const view = { width: 1080, height: 1920 } as const;
