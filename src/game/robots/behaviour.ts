import { between, pick } from '~/common/tool/random';

/** The first and last of a range of whole numbers. */
type Range = [first: number, last: number];

export const happens = (chance: number) => between(1, 100) <= chance;
export const draw = (range: Range) => between(...range);

/** How a robot plays. Probabilities are in percent, times in seconds unless noted. */
export interface RobotFireInfo {
  /** A factor for its stakes; 1 is a leisurely player. See `stakes.ts`. */
  stakeFactor: number;
  /** Probability of resting at the next change, … */
  restProbability: number;
  /** … or else of locking a target. */
  locakFishAttackProbability: number;
  /** Probability of another multiple while it rests. */
  changeFortMultipleProbability: number;
  /** Minutes of normal fire until the next change, plus some seconds. */
  normalAttackTime: number;
  normalAttackTimeRange: Range;
  /** Duration of a lock, and the time between two rapid fires. */
  skillAttackBaseTime: number;
  skillAttackBaseTimeRange: Range;
  /** It fires rapidly after winning or losing this many times its multiple. */
  fastSkillrandomNum: Range;
  /** Probabilities of slow and normal bursts; the others are fast. */
  slowAttackProbability: number;
  normalAttackProbability: number;
  /** Probability of changing to another locked target. */
  changeAttackFishProbability: number;
}

const LEISURE: RobotFireInfo = {
  stakeFactor: 1,
  restProbability: 35,
  locakFishAttackProbability: 25,
  changeFortMultipleProbability: 40,
  normalAttackTime: 1.5,
  normalAttackTimeRange: [20, 99],
  skillAttackBaseTime: 7,
  skillAttackBaseTimeRange: [5, 14],
  fastSkillrandomNum: [180, 579],
  slowAttackProbability: 40,
  normalAttackProbability: 40,
  changeAttackFishProbability: 0,
};
const NORMAL: RobotFireInfo = {
  stakeFactor: 0.7,
  restProbability: 30,
  locakFishAttackProbability: 30,
  changeFortMultipleProbability: 30,
  normalAttackTime: 1,
  normalAttackTimeRange: [10, 69],
  skillAttackBaseTime: 10,
  skillAttackBaseTimeRange: [5, 19],
  fastSkillrandomNum: [180, 479],
  slowAttackProbability: 30,
  normalAttackProbability: 45,
  changeAttackFishProbability: 25,
};
const DELUXE: RobotFireInfo = {
  stakeFactor: 0.5,
  restProbability: 20,
  locakFishAttackProbability: 35,
  changeFortMultipleProbability: 55,
  normalAttackTime: 0.8,
  normalAttackTimeRange: [5, 54],
  skillAttackBaseTime: 10,
  skillAttackBaseTimeRange: [5, 34],
  fastSkillrandomNum: [150, 409],
  slowAttackProbability: 20,
  normalAttackProbability: 45,
  changeAttackFishProbability: 20,
};

/** Percentage of leisurely and of normal players, by the room's index. The VIP room uses the values of the last one. */
const ODDS: Record<number, [leisure: number, normal: number]> = { 1: [40, 40], 2: [33, 33], 3: [30, 35] };

export function readRobtoInfo(roomIndex: number): RobotFireInfo {
  const [leisure, normal] = ODDS[roomIndex] ?? ODDS[3]!;
  const drawn = between(1, 100);
  if (drawn <= leisure) return LEISURE;
  return drawn <= leisure + normal ? NORMAL : DELUXE;
}

/** The pauses between the shots of a burst, and the number of shots. */
interface Pace {
  pauses: number[];
  length: Range;
}
const SLOW: Pace = { pauses: [0.15, 0.2, 0.25, 0.3, 0.4, 0.5, 0.6], length: [3, 10] };
const STEADY: Pace = { pauses: [0.15, 0.2, 0.25, 0.3, 0.4], length: [6, 17] };
const FAST: Pace = { pauses: [0.15, 0.2, 0.25, 0.3], length: [10, 27] };

function paceFor(isWorthIt: boolean, { slowAttackProbability: slow, normalAttackProbability: steady }: RobotFireInfo) {
  if (isWorthIt) return happens(60) ? STEADY : FAST;
  const drawn = between(1, 100);
  if (drawn <= slow) return SLOW;
  return drawn <= slow + steady ? STEADY : FAST;
}

/** The pauses of the next burst. Large targets get a fast one. */
export function burstFor(isWorthIt: boolean, how: RobotFireInfo): number[] {
  const { pauses, length } = paceFor(isWorthIt, how);
  const burst: number[] = [];
  // The length is drawn again for each shot, so short bursts are more likely.
  while (burst.length < draw(length)) burst.push(pick(pauses));
  return burst;
}
