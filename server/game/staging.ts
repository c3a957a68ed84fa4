import { win } from './shots';
import type { Sighting } from './sky';
import type { Seat } from './table';
import { BOMB, FREEZE, LIGHTNING, METEOR, MONEY_TREE, MONKEY, REELS, ROUTES, SUPPLY } from './targets';

/** The special targets by what they bring; a crate also says which of its supplies. */
const STAGED: Record<string, [kind: number, supply?: number]> = {
  laser: [SUPPLY, 1],
  blackHole: [SUPPLY, 2],
  fireBall: [SUPPLY, 3],
  envelopeBomb: [SUPPLY, 4],
  meteor: [METEOR],
  moneyTree: [MONEY_TREE],
  monkey: [MONKEY],
  reels: [REELS],
  lightning: [LIGHTNING],
  freeze: [FREEZE],
  bomb: [BOMB],
};
export const stagedNames = Object.keys(STAGED);

const isCentral = ({ x, y }: Sighting) => x > 250 && x < 830 && y > 900 && y < 1500;

/** For pictures: sends a special target into the sky. What this gives catches it for a seat, once it is well in sight. */
export function stage({ table: { sky } }: Seat, name: string) {
  const [kind, supply] = STAGED[name]!;
  sky.sendFlight({ kind, count: 1, route: ROUTES.gliding[0]! });
  return (catcher: Seat) => {
    const sighting = sky.inSight().find((one) => one.target.kind === kind && isCentral(one));
    const stake = Math.min(catcher.player.gunLevel, catcher.table.room.maxMultiple);
    if (sighting) win(catcher, sighting.target, stake, supply);
    return Boolean(sighting);
  };
}
