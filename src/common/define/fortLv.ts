const DIGITS = [1, 2, 3, 4, 5, 6, 7, 8, 9];

/** Every multiple that a cannon can have: 100 to 900, 1000 to 9000 and so on, up to a million. */
export const fortLv = [100, 1000, 10_000, 100_000]
  .flatMap((unit) => DIGITS.map((digit) => digit * unit))
  .concat(1_000_000);
