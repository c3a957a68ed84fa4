/**
 * Targets that do more than pay. Each table of `SpecialType` has a line for every one of them: add a type here, and the
 * compiler names the tables that lack it.
 */
const SpecialFishType = {
  /** Its lightning also hits small targets. */
  FISH_ZHADAN: 102,
  /** Freezes everything. */
  FISH_FROZEN: 103,
  /** Destroys everything on the screen. */
  FISH_DAZHADAN: 104,
  /** The player who catches it can guess for a higher prize. */
  FISH_MONKEY: 112,
  /** Breaks into a shower of stones. */
  FISH_METEOR: 113,
  /** The player shakes it for coins. */
  FISH_MONEYTREE: 114,
  /** Reels decide its multiple. */
  FISH_CAISHEN: 115,
  /** Holds one of four weapons. */
  FISH_SUPPLYCRATE: 116,
} as const;
export type SpecialType = (typeof SpecialFishType)[keyof typeof SpecialFishType];

/**
 * The types of targets, roughly by rising value. A type also names the picture. Messages carry a kind instead, which is
 * the type less one.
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
  ...SpecialFishType,
} as const;

/**
 * The effect of each special catch. A bomb explodes at once, frost freezes the other targets, reels show the prize, and
 * a game (or a weapon) is played by the catcher.
 */
export const SPECIALS = {
  [FishType.FISH_ZHADAN]: 'bomb',
  [FishType.FISH_FROZEN]: 'frost',
  [FishType.FISH_DAZHADAN]: 'bomb',
  [FishType.FISH_MONKEY]: 'game',
  [FishType.FISH_METEOR]: 'game',
  [FishType.FISH_MONEYTREE]: 'game',
  [FishType.FISH_CAISHEN]: 'reels',
  [FishType.FISH_SUPPLYCRATE]: 'game',
} as const satisfies Record<SpecialType, 'bomb' | 'frost' | 'reels' | 'game'>;
/** The special types whose catcher plays a game or a weapon. */
export type GameType = { [T in SpecialType]: (typeof SPECIALS)[T] extends 'game' ? T : never }[SpecialType];

export const isSpecial = (type: number): type is SpecialType => type in SPECIALS;
export const isGame = (type: number): type is GameType => isSpecial(type) && SPECIALS[type] === 'game';

export const getLocalType = (kind: number) => kind + 1;
export const kindOf = (type: number) => type - 1;

/** In messages, in place of the kind: the weapon that made a catch. All its catches are paid together when it ends. */
export const WeaponKind = { crate: 996, wingmen: 997, phoenix: 998, meteors: 999 } as const;
export const isWeaponKind = (kind: number) => kind >= WeaponKind.crate;

/**
 * A target that pays a fixed multiple of the stake. `cannon` is the smallest one with which invented winners catch it.
 */
export type Target = [name: string, multiple: number, cannon: number];

/** In the order of their types, from type 1 on. */
export const TARGETS: Target[] = [
  ['蜂吟', 2, 1000000],
  ['黄雀', 2, 1000000],
  ['火鸟', 3, 400000],
  ['翠神', 4, 300000],
  ['赤瞳', 5, 200000],
  ['潜袭者', 6, 200000],
  ['无畏先锋', 7, 200000],
  ['红魔', 8, 200000],
  ['突击号', 9, 200000],
  ['夜影', 10, 100000],
  ['末日号', 12, 90000],
  ['飞枭', 15, 70000],
  ['星火', 18, 60000],
  ['奥西里斯', 20, 50000],
  ['疾风', 25, 40000],
  ['行刑者', 30, 40000],
  ['雷霆', 40, 30000],
  ['流星', 50, 20000],
  ['喷火龙', 60, 20000],
  ['凌空', 70, 20000],
  ['极光', 80, 20000],
  ['霸王', 100, 10000],
  ['空袭者', 120, 9000],
  ['黄金武士', 150, 7000],
  ['星辉', 200, 5000],
  ['炽天使', 250, 4000],
  ['海皇', 300, 4000],
  ['魔龙', 480, 3000],
  ['冥王', 600, 2000],
  ['深空骑士', 800, 2000],
  ['天鲨', 1000, 2000],
];

const isBetween = (first: number, last: number) => (type: number) => type >= first && type <= last;
/** They fly in lines, and lightning hits them. */
export const isSmall = isBetween(FishType.FISH_XIAOGUANGYU, FishType.FISH_WUZEI);
/** Catching one is celebrated in the middle of the screen. */
export const isGiant = isBetween(FishType.FISH_ALILAN, TARGETS.length);
/** The largest giants: their arrival is announced. */
export const isBoss = isBetween(FishType.FISH_NORMAL_TYPEMAX, TARGETS.length);
