import type { Hall } from './Hall';

/** The program is run from a text, so the launcher can't import from it. It puts its entry point here. */
export const handover: { Hall?: typeof Hall } = {};
