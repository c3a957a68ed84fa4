import { defineAnimations } from '~/engine/widgets/skeleton';
import { planes } from './animations/planes';
import { room } from './animations/room';
import { wins } from './animations/wins';
import { gifts } from './effects/gifts/animations';
import { envelope } from './envelopes/animations';
import { moneyTree } from './prizes/moneyTree/animations';
import { monkeys } from './prizes/monkey/animations';
import { crate } from './weapons/crate/animations';
import { meteor } from './weapons/meteor/animations';
import { phoenix } from './weapons/phoenix/animations';
import { wingman } from './weapons/wingman/animations';

/** All animations of the room and of the red envelopes. Importing this module makes them known by their paths. */
export const animations = {
  ...planes,
  ...room,
  ...wins,
  ...crate,
  ...meteor,
  ...phoenix,
  ...wingman,
  ...gifts,
  ...moneyTree,
  ...monkeys,
  ...envelope,
};
defineAnimations(animations);
