/** The number itself, or the bound that it has passed. */
export const clamp = (value: number, low: number, high: number) => Math.min(high, Math.max(low, value));
