import { defineAnimations } from '~/engine/widgets/skeleton';
import { crate } from './crate';
import { envelope } from './envelope';
import { games } from './games';
import { planes } from './planes';
import { room } from './room';
import { weapons } from './weapons';
import { wins } from './wins';

/** All animations of the room and of the red envelopes, known by their paths once this module is loaded. */
export const animations = { ...planes, ...room, ...wins, ...crate, ...weapons, ...games, ...envelope };
defineAnimations(animations);
