import { between, pick } from '~/common/tool/random';

/** The first and the last of some whole numbers. */
type Range = [first: number, last: number];

export const percent = (chance: number) => between(1, 100) <= chance;
export const draw = (range: Range) => between(...range);

/** How a robot plays. Chances are in a hundred, times in seconds unless told otherwise. */
export interface RobotFireInfo {
  /** What it stakes, measured by a leisurely player: see `stakes.ts`. */
  thrift: number;
  /** Each time it may change what it does: to rest, … */
  restProbability: number;
  /** … or else to lock a target. */
  locakFishAttackProbability: number;
  /** To take another multiple while it rests. */
  changeFortMultipleProbability: number;
  /** Minutes of plain fire before the next change, and the seconds added. */
  normalAttackTime: number;
  normalAttackTimeRange: Range;
  /** Of a lock, and between two rapid fires. */
  skillAttackBaseTime: number;
  skillAttackBaseTimeRange: Range;
  /** So many multiples won or lost bring on rapid fire. */
  fastSkillrandomNum: Range;
  /** Of slow and of ordinary bursts; the rest is fast. */
  slowAttackProbability: number;
  normalAttackProbability: number;
  /** To lock another target in the middle. */
  changeAttackFishProbability: number;
}

const LEISURE: RobotFireInfo = {
  thrift: 1,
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
  thrift: 0.7,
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
  thrift: 0.5,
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

/** How many in a hundred are leisurely and how many normal, by the room's index. VIPs play as in the last room. */
const ODDS: Record<number, [leisure: number, normal: number]> = { 1: [40, 40], 2: [33, 33], 3: [30, 35] };

export function readRobtoInfo(roomIndex: number): RobotFireInfo {
  const [leisure, normal] = ODDS[roomIndex] ?? ODDS[3]!;
  const drawn = between(1, 100);
  if (drawn <= leisure) return LEISURE;
  return drawn <= leisure + normal ? NORMAL : DELUXE;
}

/** Pauses between the shots of a burst, and how many these are. */
interface Pace {
  pauses: number[];
  length: Range;
}
const SLOW: Pace = { pauses: [0.15, 0.2, 0.25, 0.3, 0.4, 0.5, 0.6], length: [3, 10] };
const STEADY: Pace = { pauses: [0.15, 0.2, 0.25, 0.3, 0.4], length: [6, 17] };
const FAST: Pace = { pauses: [0.15, 0.2, 0.25, 0.3], length: [10, 27] };

function paceFor(isWorthIt: boolean, { slowAttackProbability: slow, normalAttackProbability: steady }: RobotFireInfo) {
  if (isWorthIt) return percent(60) ? STEADY : FAST;
  const drawn = between(1, 100);
  if (drawn <= slow) return SLOW;
  return drawn <= slow + steady ? STEADY : FAST;
}

/** The pauses of the next burst. A large target is worth a fast one. */
export function burstFor(isWorthIt: boolean, how: RobotFireInfo): number[] {
  const { pauses, length } = paceFor(isWorthIt, how);
  const burst: number[] = [];
  // Drawn anew each time, so that short ones are the more likely.
  while (burst.length < draw(length)) burst.push(pick(pauses));
  return burst;
}
