import { CMD_FISH } from '~/common/define/CMD_FISH';
import { FishType, WeaponKind } from '~/common/define/targets';
import type { ToServer } from '~/common/net/commands';
import type { Read } from '~/common/net/ProtoBuilder';
import { random } from '~/common/tool/random';
import { gameAnswers, push } from '../core/answers';
import { clock } from '../core/clock';
import type { Player } from '../core/players';
import { wornSkin } from '../core/skins';
import { finishRun, pushResult, resendIfRunning, runsOf, startRun, takePrize } from './runs';
import { alive, energy, isAllowed, pushCatch } from './shots';
import { type Prize, type Seat, seated } from './table';
import { bonusOf, isOrdinary, multipleOf, PAYOUT } from './targets';

const { FISH_METEOR, FISH_SUPPLYCRATE } = FishType;

type Send = (to: Player | Player[], status: number, seconds: number) => void;
/** The message with the result of a weapon. */
type Finish =
  | typeof CMD_FISH.METEOR_FINISH
  | typeof CMD_FISH.PHONEIX_FINISH
  | typeof CMD_FISH.WINGMAN_FINISH
  | typeof CMD_FISH.FIRE_SUPPLY_FINISH;

/** The least that a weapon wins, in stakes. */
const MIN_STAKES = 10;

/** A special weapon. The client sends up to `reports` reports of its hits, which together are worth `worth` stakes. */
export class Weapon {
  constructor(
    /** Marks its catches: the client adds their coins at the end, not one by one. */
    private readonly name: keyof typeof WeaponKind,
    readonly seconds: number,
    private readonly reports: number,
    private readonly worth: number,
    private readonly finish: Finish,
    /** Seconds after the end in which the last hits may still arrive. */
    private readonly rest = 1,
  ) {}

  /** Starts the weapon. `send` sends its status: 1 with the seconds left at the start, 0 at the end. */
  launch(seat: Seat, won: { stake: number; prize?: Prize }, send: Send) {
    const { table, chair: chairID } = seat;
    const end = clock.now + this.seconds;
    const sendStart = (to: Player | Player[]) => {
      const left = Math.round(end - clock.now);
      if (left > 0) send(to, 1, left);
    };
    const run = startRun(seat, { what: this, score: 0, left: this.reports, send: sendStart, ...won });
    sendStart(table.players);
    seat.after(this.seconds, () => send(table.players, 0, this.seconds));
    seat.after(this.seconds + this.rest, () => {
      run.score = Math.max(run.score, MIN_STAKES * run.stake);
      finishRun(seat, run);
      const { score } = run;
      pushResult(seat, (to) => push(to, this.finish, { chairID, score }));
    });
  }

  /** Decides which of the reported targets are caught: they share the worth of one report. */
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
      pushCatch(seat, target, { fishKind: WeaponKind[this.name], fishScore, fishMulti });
    }
  };
}

export const crate = new Weapon('crate', 8, 16, bonusOf(FISH_SUPPLYCRATE), CMD_FISH.FIRE_SUPPLY_FINISH);
export const wingmen = new Weapon('wingmen', 10, 60, 45, CMD_FISH.WINGMAN_FINISH, 4);
export const phoenix = new Weapon('phoenix', 20, 30, 45, CMD_FISH.PHONEIX_FINISH);
export const meteors = new Weapon('meteors', 8, 20, bonusOf(FISH_METEOR), CMD_FISH.METEOR_FINISH);

/** Meteors a second, and reports of a beam's hits a second. */
const STONES = 2.5;
const REPORTS = 2;

/** A shot of the phoenix or the wingmen costs this many stakes of energy. The next is possible after `REST_SECONDS`. */
export const CAST_STAKES = 50;
export const REST_SECONDS = 30;

/** The skins that these weapons need. */
const SKINS = { phoenix: 4, wingman: 5 };

/** When each player can fire the next one, by the clock. */
const readyAt = new WeakMap<Player, number>();

function takeEnergy(seat: Seat, pool: 'phoenix' | 'wingman', stake: number): boolean {
  const { player } = seat;
  const cost = stake * CAST_STAKES;
  const pools = energy(player);
  const isReady = wornSkin(player) === SKINS[pool] && clock.now >= (readyAt.get(player) ?? 0);
  if (!isReady || !isAllowed(seat, stake) || pools[pool] < cost) return false;
  pools[pool] -= cost;
  readyAt.set(player, clock.now + REST_SECONDS);
  return true;
}

type Place = Read<ToServer[typeof CMD_FISH.METEOR_STATUS]>;

// These start a weapon if the seat has the catch or the energy for it, and return whether they did.

export function startMeteors(seat: Seat, place: Place): boolean {
  const prize = !resendIfRunning(seat, meteors) && takePrize(seat, FISH_METEOR);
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
  const prize = !resendIfRunning(seat, crate) && takePrize(seat, FISH_SUPPLYCRATE);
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
  if (resendIfRunning(seat, phoenix) || !takeEnergy(seat, 'phoenix', stake)) return false;
  const passes = { bulletNum1: 10, bulletNum2: 10, bulletNum3: 10 };
  phoenix.launch(seat, { stake }, (to, status, lastTime) => {
    push(to, CMD_FISH.PHONEIX_STATUS, { chairID: seat.chair, status, lastTime, cdTime: REST_SECONDS, ...passes });
  });
  return true;
}

export function castWingmen(seat: Seat, stake: number): boolean {
  if (resendIfRunning(seat, wingmen) || !takeEnergy(seat, 'wingman', stake)) return false;
  wingmen.launch(seat, { stake }, (to, status, lastTime) => {
    push(to, CMD_FISH.WINGMAN_STATUS, { chairID: seat.chair, status, lastTime, cdTime: REST_SECONDS, bulletNum: 6 });
  });
  return true;
}

/** The special weapons of catches and skins: one message starts each, another reports its hits. */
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
