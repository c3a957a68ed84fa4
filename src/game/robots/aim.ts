import { checkFishValid } from '../fire/targets';
import type { player } from '../seat/player';
import type { fish } from '../world/fish';

// How a robot chooses its target: a large one with few others around it, otherwise the best of the nearest.

/** Types above this one are large. */
export const LARGE_FROM = 15;
/** A target is alone if at most this many targets, including itself, are visible … */
const ALONE = 2;
/** … within this many degrees on either side. */
const AROUND = 30;

/** Whether a robot can aim at this target: nobody fires backwards. */
export const canAim = (seat: player, target: fish | null): target is fish =>
  checkFishValid(target) && Math.abs(seat.getFishAngle(target)) <= 90;

interface Sighting {
  target: fish;
  /** Clockwise from straight up, -90 to 90. */
  angle: number;
  distance: number;
}

/** The four parts of the sky, by angle. */
const REGIONS: ((angle: number) => boolean)[] = [
  (angle) => angle >= 0 && angle <= 45,
  (angle) => angle > 45,
  (angle) => angle <= -45,
  (angle) => angle > -45 && angle < 0,
];

/** The target with the highest type; the first of equal ones. */
const best = (sightings: (Sighting | undefined)[]) =>
  sightings.reduce(
    (one, other) => (other && (!one || other.target._fishType > one.target._fishType) ? other : one),
    undefined,
  );

function largeAndAlone(sightings: Sighting[]) {
  const isAlone = ({ angle }: Sighting) =>
    sightings.filter((other) => Math.abs(other.angle - angle) < AROUND).length <= ALONE;
  return best(sightings.filter((one) => one.target._fishType > LARGE_FROM && isAlone(one)));
}

/** Chooses one of the targets that the seat can aim at. */
export function selectAttackFish(seat: player, targets: fish[]): fish | null {
  const plane = seat.cannon.fortObj.toWorld();
  const sightings = targets.map((target): Sighting => {
    const { x, y } = target.getFishPos();
    return { target, angle: seat.getFishAngle(target), distance: Math.hypot(x - plane.x, y - plane.y) };
  });
  sightings.sort((one, other) => one.distance - other.distance);
  const regions = REGIONS.map((isThere) => sightings.filter(({ angle }) => isThere(angle)));
  const chosen =
    largeAndAlone(sightings) ?? best(regions.map(largeAndAlone)) ?? best(regions.map(([nearest]) => nearest));
  return chosen?.target ?? null;
}
