/** A warning after a number that has passed its limit; otherwise empty. */
export const verdict = (isGood: boolean, limit: string) => (isGood ? '' : ` TOO MUCH, the limit is ${limit}`);
