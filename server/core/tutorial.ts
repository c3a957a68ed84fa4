import { partOf } from './players';

/** A player's progress in the tutorial. */
export const tutorial = partOf('tutorial', () => ({ steps: 0, planes: 0 }));
export const ALL_STEPS = 8;
