import { clock } from './clock';
import type { Player } from './players';

/** The months of each festival; January is 1. */
const MONTHS = {
  wealth: [2],
  sevenNights: [8],
  midautumn: [9, 10],
  doubleFestival: [10],
  doubleEleven: [11],
};

export const isCelebrated = (player: Player, festival: keyof typeof MONTHS) =>
  player.seesAll || MONTHS[festival].includes(new Date(clock.date()).getMonth() + 1);
