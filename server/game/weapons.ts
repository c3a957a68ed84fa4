import { CMD_FISH } from '~/common/define/CMD_FISH';
import { FishType, WeaponKind } from '~/common/define/targets';
import type { ToServer } from '~/common/net/commands';
import type { Read } from '~/common/net/ProtoBuilder';
import { random } from '~/common/tool/random';
import { gameAnswers, push } from '../core/answers';
import { clock } from '../core/clock';
import type { Player } from '../core/players';
import { wornSkin } from '../core/skins';
import { begin, finish, redeem, remind, runsOf, tellEnd } from './runs';
import { alive, energy, tellCatch } from './shots';
import { type Prize, type Seat, seated } from './table';
import { bonusOf, isOrdinary, multipleOf, PAYOUT } from './targets';

const { FISH_METEOR, FISH_SUPPLYCRATE } = FishType;

type Tell = (to: Player | Player[], status: number, seconds: number) => void;
/** Says what a weapon has won. */
type Finish =
  | typeof CMD_FISH.METEOR_FINISH
  | typeof CMD_FISH.PHONEIX_FINISH
  | typeof CMD_FISH.WINGMAN_FINISH
  | typeof CMD_FISH.FIRE_SUPPLY_FINISH;

/** In stakes: nobody waits for nothing. */
const LEAST = 10;

/** How a weapon runs. Its reports of hits are worth so many stakes together, if there are as many as it can make. */
export class Weapon {
  constructor(
    /** Marks its catches: the client adds no coins for each of them, but the sum at the end. */
    private readonly name: keyof typeof WeaponKind,
    readonly seconds: number,
    private readonly reports: number,
    private readonly worth: number,
    private readonly finish: Finish,
    /** Seconds for the last hits, which are still on their way when it ends. */
    private readonly rest = 1,
  ) {}

  /** Lets it run; `tell` says that it starts (1), and for how many seconds, and that it ends (0). */
  launch(seat: Seat, won: { stake: number; prize?: Prize }, tell: Tell) {
    const { table, chair: chairID } = seat;
    const end = clock.now + this.seconds;
    const tellStart = (to: Player | Player[]) => {
      const left = Math.round(end - clock.now);
      if (left > 0) tell(to, 1, left);
    };
    const run = begin(seat, { what: this, score: 0, left: this.reports, tell: tellStart, ...won });
    tellStart(table.players);
    seat.after(this.seconds, () => tell(table.players, 0, this.seconds));
    seat.after(this.seconds + this.rest, () => {
      run.score = Math.max(run.score, LEAST * run.stake);
      finish(seat, run);
      const { score } = run;
      tellEnd(seat, (to) => push(to, this.finish, { chairID, score }));
    });
  }

  /** Draws what it gets of the targets that it hit: they share what the report is worth. */
  readonly strike = (seat: Seat, { chairID, catchFishIDList }: { chairID: number; catchFishIDList: number[] }) => {
    const [run] = runsOf(seat, this);
    const hit = alive(seat, catchFishIDList).filter(({ type }) => isOrdinary(type));
    if (!run?.left || !hit.length || chairID !== seat.chair) return;
    run.left--;
    const share = (PAYOUT * this.worth) / this.reports / hit.length;
    for (const target of hit) {
      const fishMulti = multipleOf(target.type);
      if (random() >= share / fishMulti) continue;
      const fishScore = run.stake * fishMulti;
      run.score += fishScore;
      tellCatch(seat, target, { fishKind: WeaponKind[this.name], fishScore, fishMulti });
    }
  };
}

export const crate = new Weapon('crate', 8, 16, bonusOf(FISH_SUPPLYCRATE), CMD_FISH.FIRE_SUPPLY_FINISH);
export const wingmen = new Weapon('wingmen', 10, 60, 45, CMD_FISH.WINGMAN_FINISH, 4);
export const phoenix = new Weapon('phoenix', 20, 30, 45, CMD_FISH.PHONEIX_FINISH);
export const meteors = new Weapon('meteors', 8, 20, bonusOf(FISH_METEOR), CMD_FISH.METEOR_FINISH);

/** Stones, and reports of a beam's hits, a second. */
const STONES = 2.5;
const REPORTS = 2;

/** A cast of the phoenix or the wingmen takes so many stakes from their energy; then they rest. */
export const CAST_STAKES = 50;
export const REST_SECONDS = 30;

/** The skins that bring them. */
const SKINS = { phoenix: 4, wingman: 5 };

/** When the next cast is possible, by the clock. */
const rests = new WeakMap<Player, number>();

function discharge(player: Player, pool: 'phoenix' | 'wingman', stake: number): boolean {
  const cost = stake * CAST_STAKES;
  const pools = energy(player);
  const isAble = wornSkin(player) === SKINS[pool] && clock.now >= (rests.get(player) ?? 0);
  if (!isAble || stake <= 0 || stake > player.gunLevel || pools[pool] < cost) return false;
  pools[pool] -= cost;
  rests.set(player, clock.now + REST_SECONDS);
  return true;
}

type Place = Read<ToServer[typeof CMD_FISH.METEOR_STATUS]>;

// Each says whether it starts: a catch has to have brought it, or its energy has to be there.

export function startMeteors(seat: Seat, place: Place): boolean {
  const prize = !remind(seat, meteors) && redeem(seat, FISH_METEOR);
  if (!prize) return false;
  meteors.launch(seat, { stake: prize.stake, prize }, (to, status, lastTime) => {
    push(to, CMD_FISH.METEOR_STATUS, {
      chairID: seat.chair,
      status,
      lastTime,
      stoneNum: Math.ceil(STONES * lastTime),
      ...place,
    });
  });
  return true;
}

export function startCrate(seat: Seat): boolean {
  const prize = !remind(seat, crate) && redeem(seat, FISH_SUPPLYCRATE);
  if (!prize) return false;
  crate.launch(seat, { stake: prize.stake, prize }, (to, status, lastTime) => {
    push(to, CMD_FISH.FIRE_SUPPLY_CRATE_STATUS, {
      chairID: seat.chair,
      status,
      lastTime,
      stoneNum: REPORTS * lastTime,
    });
  });
  return true;
}

export function castPhoenix(seat: Seat, stake: number): boolean {
  if (remind(seat, phoenix) || !discharge(seat.player, 'phoenix', stake)) return false;
  const passes = { bulletNum1: 10, bulletNum2: 10, bulletNum3: 10 };
  phoenix.launch(seat, { stake }, (to, status, lastTime) => {
    push(to, CMD_FISH.PHONEIX_STATUS, { chairID: seat.chair, status, lastTime, cdTime: REST_SECONDS, ...passes });
  });
  return true;
}

export function castWingmen(seat: Seat, stake: number): boolean {
  if (remind(seat, wingmen) || !discharge(seat.player, 'wingman', stake)) return false;
  wingmen.launch(seat, { stake }, (to, status, lastTime) => {
    push(to, CMD_FISH.WINGMAN_STATUS, { chairID: seat.chair, status, lastTime, cdTime: REST_SECONDS, bulletNum: 6 });
  });
  return true;
}

/** The special weapons, which catches and skins bring: one message starts each, the next reports what it hits. */
export const weaponAnswers = gameAnswers({
  [CMD_FISH.METEOR_STATUS]: seated(startMeteors),
  [CMD_FISH.METEOR_CATCH_PLANE]: seated(meteors.strike),
  [CMD_FISH.FIRE_SUPPLY_CRATE_STATUS]: seated(startCrate),
  [CMD_FISH.FIRE_SUPPLY_CATCH_PLANE]: seated(crate.strike),
  [CMD_FISH.PHONEIX_STATUS]: seated((seat, { bulletMultiple }) => castPhoenix(seat, bulletMultiple)),
  [CMD_FISH.PHONEIX_CATCH_PLANE]: seated(phoenix.strike),
  [CMD_FISH.WINGMAN_STATUS]: seated((seat, { bulletMultiple }) => castWingmen(seat, bulletMultiple)),
  [CMD_FISH.WINGMAN_CATCH_PLANE]: seated(wingmen.strike),
});
