/**
 * The kinds of targets. The game server speaks in kinds, everything here in local types: the kind plus one. A type
 * names its picture, its sounds and its rules.
 */
export const FishType = {
  FISH_XIAOGUANGYU: 1,
  FISH_XIAOCAOYU: 2,
  FISH_REDAIYU: 3,
  FISH_DAYANJINYU: 4,
  FISH_SHUIMU: 5,
  FISH_SHANWEIYU: 6,
  FISH_REDAIZIYU: 7,
  FISH_XIAOCHOUYU: 8,
  FISH_HETUN: 9,
  FISH_WUZEI: 10,
  FISH_SHITOUYU: 11,
  FISH_SHENXIANYU: 12,
  FISH_WUGUI: 13,
  FISH_DENGLONGYU: 14,
  FISH_SHIBANYU: 15,
  FISH_HUDIEYU: 16,
  FISH_LINGDANGYU: 17,
  FISH_JIANYU: 18,
  FISH_MOGUIYU: 19,
  FISH_FEIYU: 20,
  FISH_LONGXIA: 21,
  FISH_ZHADAN1: 22,
  FISH_DAZHADAN1: 23,
  FISH_FROZEN1: 24,
  FISH_ZHENZHUBEI: 25,
  FISH_XIAOFEIYU: 26,
  FISH_ALILAN: 27,
  FISH_ZHADANFISH: 28,
  FISH_NORMAL_TYPEMAX: 29,
  FISH_WORLDBOSS: 30,
  FISH_FENGHUANG: 31,
  FISH_NANGUAXIAO: 32,
  FISH_NANGUADA: 33,
  FISH_WORLD_TIMER_BOSS: 34,
  FISH_GANGKUIYU: 35,
  FISH_HAIGUAI: 36,
  FISH_HGZHADAN: 37,
  FISH_All_TYPEMAX: 38,
  FISH_FENGHUANG_SMALL_FISH: 42,
  FISH_10: 100,
  FISH_J: 101,
  /** Its lightning leaps to the small ones. */
  FISH_ZHADAN: 102,
  /** Freezes everything. */
  FISH_FROZEN: 103,
  /** Takes the whole screen with it. */
  FISH_DAZHADAN: 104,
  FISH_MONKEY: 112,
  FISH_METEOR: 113,
  FISH_MONEYTREE: 114,
  FISH_CAISHEN: 115,
  FISH_SUPPLYCRATE: 116,
} as const;

/** By these names a bullet knows its own seat's from the others'. */
export const THIS_BULLET_TAG = 'THIS_BULLET_TAG';
export const OTHER_BULLET_TAG = 'OTHER_BULLET_TAG';

export const fishTypes: number[] = Object.values(FishType);

export const isHaveFishClient = (type: number) => fishTypes.includes(type);
export const getLocalType = (kind: number) => kind + 1;

const inRange = (from: number, to: number) => (type: number) => type >= from && type <= to;
const SKELETONS = [inRange(11, 18), inRange(27, 31), inRange(112, 116), inRange(102, 102), inRange(104, 104)];
/** The larger ones are put together from parts; they fly on while they burst. */
export const isSkeletonType = (type: number) => SKELETONS.some((range) => range(type));

/** The picture, or the animation, that shows a type. */
export const drawingOf = (type: number) =>
  isSkeletonType(type) ? `eff_planes/plane_0${type}` : `feiji/game/enemy/${type}`;

/** Types whose coming is announced. */
export const SPECIAL_TYPES: number[] = [29, 30, 31, 112, 113, 114, 116];
