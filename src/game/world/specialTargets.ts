import { FishType, type SpecialType } from '~/common/define/targets';

interface SpecialTarget {
  /** The texts of the help page. */
  name: string;
  effect: string;
  /** The sound when it is destroyed. Null if only the game that it starts has a sound. */
  sound: string | null;
  /** The banner when it appears: its animation, its text and the scale of the target's picture. */
  banner: { clip: string; words: string; scale: number } | null;
}

/** The texts, sounds and banners of the special targets. */
export const specialTargets: Record<SpecialType, SpecialTarget> = {
  [FishType.FISH_ZHADAN]: {
    name: '雷神号',
    effect: '击落后释放闪电，连锁击落周围的小型敌机',
    sound: 'thunder',
    banner: null,
  },
  [FishType.FISH_FROZEN]: {
    name: '冰河号',
    effect: '击落后冰冻全场，敌机停在原地',
    sound: 'freeze',
    banner: null,
  },
  [FishType.FISH_DAZHADAN]: {
    name: '毁灭号',
    effect: '击落后引爆全屏，一次带走所有敌机',
    sound: 'explode',
    banner: null,
  },
  [FishType.FISH_MONKEY]: {
    name: '灵猴',
    effect: '击落后打开木桶，找出更高的奖励',
    sound: null,
    banner: { clip: 'monkey', words: '灵猴来啦', scale: 1.2 },
  },
  [FishType.FISH_METEOR]: {
    name: '陨石',
    effect: '击碎后坠落，砸中区域内的敌机',
    sound: null,
    banner: { clip: 'yunshi', words: '流星雨来啦', scale: 0.9 },
  },
  [FishType.FISH_MONEYTREE]: {
    name: '摇钱树',
    effect: '击落后连续点击，摇落更多金币',
    sound: null,
    banner: { clip: 'money_tree', words: '摇钱树来啦', scale: 0.79 },
  },
  [FishType.FISH_CAISHEN]: {
    name: '财神',
    effect: '击落后转动倍数，按结果发奖',
    sound: 'mammon_dead',
    banner: null,
  },
  [FishType.FISH_SUPPLYCRATE]: {
    name: '补给箱',
    effect: '击落后随机获得一件特殊武器',
    sound: null,
    banner: { clip: 'manghe', words: '补给箱来啦', scale: 1.08 },
  },
};
