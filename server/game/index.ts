import { Service } from '../core/service';
import { cannonStateAnswers } from './cannon';
import { chatAnswers } from './chat';
import { entryAnswers } from './entry';
import { envelopeAnswers } from './envelopes';
import { giftAnswers } from './gifts';
import { goodsAnswers } from './goods';
import { playAnswers } from './play';
import { prizeGameAnswers } from './prizeGames';
import { seatingAnswers } from './seating';
import { skillAnswers } from './skills';
import { weaponAnswers } from './weapons';

/** The game server, which runs all rooms. */
export const game = new Service('game', [
  entryAnswers,
  seatingAnswers,
  playAnswers,
  skillAnswers,
  cannonStateAnswers,
  goodsAnswers,
  giftAnswers,
  envelopeAnswers,
  weaponAnswers,
  prizeGameAnswers,
  chatAnswers,
]);
