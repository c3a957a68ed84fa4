import { FishType, isBoss, isGiant, isSpecial, SPECIALS } from '~/common/define/targets';
import { specialTargets } from './specialTargets';

/** Tags that separate the own seat's bullets from those of others. */
export const THIS_BULLET_TAG = 'THIS_BULLET_TAG';
export const OTHER_BULLET_TAG = 'OTHER_BULLET_TAG';

export const fishTypes: number[] = Object.values(FishType);
export const isHaveFishClient = (type: number) => fishTypes.includes(type);

/** For each type: the seconds of a computed route, and the radius used for distances in groups. */
const PACES: Record<number, [seconds: number, radius: number]> = {
  1: [20, 25],
  2: [15, 25],
  3: [18, 28],
  4: [15, 28],
  5: [18, 40],
  6: [24, 75],
  7: [27, 35],
  8: [27, 40],
  9: [20.4, 50],
  10: [26.4, 50],
  11: [32, 35],
  12: [20, 40],
  13: [32, 55],
  14: [28, 65],
  15: [25.6, 112],
  16: [32.4, 115],
  17: [32.4, 115],
  18: [30, 150],
  19: [22.5, 75],
  20: [27, 140],
  21: [44, 133],
  22: [26.4, 60],
  23: [26.4, 75],
  24: [26.4, 55],
  25: [27, 35],
  26: [27, 70],
  27: [25.2, 20],
  28: [44, 20],
  29: [44, 20],
  30: [999_999_999, 20],
  31: [70, 20],
  32: [22.5, 75],
  33: [22.5, 75],
  34: [115, 20],
  35: [25.2, 20],
  36: [25.2, 20],
  37: [25.2, 20],
  38: [50, 75],
  42: [50, 75],
  102: [26.4, 60],
  103: [26.4, 55],
  104: [26.4, 75],
};
export function paceOf(type: number) {
  const [seconds, radius] = PACES[type] ?? [20, 15];
  return { seconds, radius };
}

/** Whether it kills or freezes other targets. */
export const isBomb = (type: number) => isSpecial(type) && ['bomb', 'frost'].includes(SPECIALS[type]);

/** Large targets are animations built from parts. They keep flying while they explode. */
const isSkeletonType = (type: number) =>
  (type >= FishType.FISH_SHITOUYU && type <= FishType.FISH_JIANYU) ||
  isGiant(type) ||
  type >= FishType.FISH_MONKEY ||
  type === FishType.FISH_ZHADAN ||
  type === FishType.FISH_DAZHADAN;

/** The picture or animation of a type. */
export const targetPicture = (type: number) =>
  isSkeletonType(type) ? `eff_planes/plane_0${type}` : `feiji/game/enemy/${type}`;

export const isAnnounced = (type: number) => isBoss(type) || (isSpecial(type) && specialTargets[type].banner !== null);
