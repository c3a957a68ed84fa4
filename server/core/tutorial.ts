import { partOf } from './players';

/** How far a player is with the tutorial. */
export const tutorial = partOf('tutorial', () => ({ steps: 0, planes: 0 }));
export const ALL_STEPS = 8;
