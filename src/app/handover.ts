import type { Hall } from './Hall';

/** Where the program leaves what starts it: nothing can be imported from one that has run as a text. */
export const handover: { Hall?: typeof Hall } = {};
