export const screen = {
  /** The page's pixels for each design pixel. */
  scale: 1,
  /** The device's pixels for each design pixel. Pictures painted at this density are sharp on any screen. */
  density: 1,
};
