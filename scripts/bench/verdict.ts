/** What the bench adds to a number: nothing, unless it has passed its limit. */
export const verdict = (isGood: boolean, limit: string) => (isGood ? '' : ` TOO MUCH, the limit is ${limit}`);
