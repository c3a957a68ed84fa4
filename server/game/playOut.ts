import { FRAME } from '~/common/define/frame';
import { FishType, type GameType, isGame } from '~/common/define/targets';
import { between, random } from '~/common/tool/random';
import { clamp } from '~/engine/clamp';
import { endGuessing, growTree, guess, shakeTree, startGuessing } from './prizeGames';
import type { Sighting } from './sky';
import type { Seat } from './table';
import {
  castPhoenix,
  castWingmen,
  crate,
  meteors,
  phoenix,
  startCrate,
  startMeteors,
  type Weapon,
  wingmen,
} from './weapons';

// How companions use their prizes: as a person's client would, at the speed of a person.

/** Seconds to read what the crate contains, and to aim. */
const AIM = 4;
const REPORT_EVERY = 0.5;
/** Half the width of a beam plus half that of a target, in design units. */
const BEAM = 130;
const STONES = 240;
const TAPS_A_SECOND = 5;

/** Reports the targets that a weapon hits, as long as it runs. Returns its duration in seconds. */
function strike(seat: Seat, weapon: Weapon, reaches: (sighting: Sighting) => boolean): number {
  const { chair: chairID, table } = seat;
  for (let time = REPORT_EVERY; time < weapon.seconds; time += REPORT_EVERY)
    seat.after(time, () => {
      const catchFishIDList = table.sky
        .inSight()
        .filter(reaches)
        .map(({ target }) => target.id);
      weapon.strike(seat, { chairID, catchFishIDList });
    });
  return weapon.seconds;
}

const isAhead =
  (seat: Seat) =>
  ({ x, y }: Sighting) =>
    y > seat.y && Math.abs(x - seat.x) < BEAM;

/** Starts the weapon or game of each type of catch. Each returns for how many seconds the seat can't fire. */
const GAMES: Record<GameType, (seat: Seat) => number> = {
  [FishType.FISH_SUPPLYCRATE](seat) {
    seat.after(AIM, () => startCrate(seat) && strike(seat, crate, isAhead(seat)));
    return AIM + crate.seconds;
  },

  [FishType.FISH_METEOR](seat) {
    const posX = between(-250, 250);
    const posY = between(100, 700);
    const isBelowStones = ({ x, y }: Sighting) =>
      Math.hypot(x - FRAME.width / 2 - posX, y - FRAME.height / 2 - posY) < STONES;
    return startMeteors(seat, { posX, posY }) ? strike(seat, meteors, isBelowStones) : 0;
  },

  [FishType.FISH_MONEYTREE](seat) {
    if (!growTree(seat)) return 0;
    const seconds = 10;
    for (let clickNum = 1; clickNum < seconds * TAPS_A_SECOND; clickNum++)
      seat.after(clickNum / TAPS_A_SECOND, () => shakeTree(seat, { clickNum, combo: clamp(clickNum, 0, 99) }));
    return seconds;
  },

  [FishType.FISH_MONKEY](seat) {
    if (!startGuessing(seat)) return 0;
    const guesses = between(1, 3);
    for (let turn = 1; turn <= guesses; turn++) seat.after(3 * turn, () => guess(seat));
    seat.after(3 * guesses + 2, () => endGuessing(seat));
    return 3 * guesses + 2;
  },
};

/** Uses one of the seat's prizes or charged skills. Returns for how many seconds the seat can't fire. */
export function playOut(seat: Seat): number {
  const { player, prizes } = seat;
  const game = [...prizes.values()].map(({ type }) => type).find(isGame);
  if (game) return GAMES[game](seat);
  if (castPhoenix(seat, player.gunLevel)) return strike(seat, phoenix, () => random() < 0.1);
  if (castWingmen(seat, player.gunLevel)) strike(seat, wingmen, isAhead(seat));
  return 0;
}
