import { defineAnimations } from '~/engine/widgets/skeleton';
import { gifts } from '../effects/gifts/animations';
import { envelope } from '../envelopes/animations';
import { moneyTree } from '../prizes/moneyTree/animations';
import { monkeys } from '../prizes/monkey/animations';
import { weapons } from '../weapons/animations';
import { crate } from '../weapons/crate/animations';
import { planes } from './planes';
import { room } from './room';
import { wins } from './wins';

/** All animations of the room and of the red envelopes, known by their paths once this module is loaded. */
export const animations = {
  ...planes,
  ...room,
  ...wins,
  ...crate,
  ...weapons,
  ...gifts,
  ...moneyTree,
  ...monkeys,
  ...envelope,
};
defineAnimations(animations);
