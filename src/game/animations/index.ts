import { defineAnimations } from '~/engine/widgets/skeleton';
import { crate } from './crate';
import { envelope } from './envelope';
import { games } from './games';
import { planes } from './planes';
import { room } from './room';
import { weapons } from './weapons';
import { wins } from './wins';

defineAnimations({ ...planes, ...room, ...wins, ...crate, ...weapons, ...games, ...envelope });
