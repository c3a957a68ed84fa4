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

/** What takes others along. */
export const BOMB_TYPES: number[] = [FishType.FISH_ZHADAN, FishType.FISH_FROZEN, FishType.FISH_DAZHADAN];

/** By these names a bullet knows its own seat's from the others'. */
export const THIS_BULLET_TAG = 'THIS_BULLET_TAG';
export const OTHER_BULLET_TAG = 'OTHER_BULLET_TAG';

export const fishTypes: number[] = Object.values(FishType);

export const isHaveFishClient = (type: number) => fishTypes.includes(type);
export const getLocalType = (kind: number) => kind + 1;

const PACES = new Map(
  (
    '1,20,25 2,15,25 3,18,28 4,15,28 5,18,40 6,24,75 7,27,35 8,27,40 9,20.4,50 10,26.4,50 11,32,35 12,20,40 13,32,55 ' +
    '14,28,65 15,25.6,112 16,32.4,115 17,32.4,115 18,30,150 19,22.5,75 20,27,140 21,44,133 22,26.4,60 23,26.4,75 ' +
    '24,26.4,55 25,27,35 26,27,70 27,25.2,20 28,44,20 29,44,20 30,999999999,20 31,70,20 32,22.5,75 33,22.5,75 ' +
    '34,115,20 35,25.2,20 36,25.2,20 37,25.2,20 38,50,75 42,50,75 102,26.4,60 103,26.4,55 104,26.4,75'
  )
    .split(' ')
    .map((row) => {
      const [type = 0, seconds = 0, radius = 0] = row.split(',').map(Number);
      return [type, { seconds, radius }];
    }),
);
/** How long a type takes for a way that is made up for it, and the radius that spaces its kind in such groups. */
export const paceOf = (type: number) => PACES.get(type) ?? { seconds: 20, radius: 15 };

const inRange = (from: number, to: number) => (type: number) => type >= from && type <= to;
/** The biggest ones: their fall is celebrated in the middle of the screen. */
export const isGiant = inRange(27, 31);

const SKELETONS = [inRange(11, 18), isGiant, inRange(112, 116), inRange(102, 102), inRange(104, 104)];
/** The larger ones are put together from parts; they fly on while they burst. */
const isSkeletonType = (type: number) => SKELETONS.some((range) => range(type));

/** The picture, or the animation, that shows a type. */
export const drawingOf = (type: number) =>
  isSkeletonType(type) ? `eff_planes/plane_0${type}` : `feiji/game/enemy/${type}`;

/** Types whose coming is announced. */
export const SPECIAL_TYPES: number[] = [29, 30, 31, 112, 113, 114, 116];
