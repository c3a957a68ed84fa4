import { ofPlayer } from '~/engine/observable';

/** Whether the player has opened the race since he signed in. */
export const race = ofPlayer(() => ({ isSeen: false }));
