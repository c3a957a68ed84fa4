/*
 * Turns a kind of effect and a win into a new node, which the caller has to add to the scene.
 * `EFFECTS` maps each kind to a function: some play a fixed clip and ignore the win, the others
 * build a text or a board from it.
 */
import { FormatNumToString } from '~/common/tool/format';
import type { Node } from '~/engine/node';
import { playOnce } from './playOnce';
import { type Win, winBoard, winText } from './winEffects';

// The kinds of effects for `createEffect`.
export const GAMME_CLICK_EFFECT = 1;
export const GAME_ZHUANLUN_EFFECT = 2;
export const GAME_ZHUANFAN_EFFECT = 3;
export const FISH_CATCH_BIG_EFFECT = 4;
export const FISH_CATCH_SMALL_EFFECT = 5;
export const QUAN_PING_EFFECT = 6;
export const BING_DONG_EFFECT = 7;
export const COIN_TEXT = 8;
export const SHUAI_DAI_LE = 9;
export const HUA_FEI_EFFECT = 10;
export const RED_BAG_EFFECT = 11;
export const GAME_ZHUANFAN_CRIT_EFFECT = 12;
export const GAME_KILL_BOSS_EFFECT = 13;

const CRIT = '暴击';
/** The praise for each type of target. */
const TITLES: Record<number, string> = {
  19: '赚翻了',
  20: '屌爆了',
  21: '天降横财',
  ...Object.fromEntries([22, 28, 29, 30].map((type) => [type, '富甲天下'])),
};

/**
 * Returns a function, so that `playOnce` runs anew for each effect and not once when the table is
 * built.
 */
const plays = (path: string, clip: string) => () => playOnce(path, clip);
const burst = plays('effs/eff_1_16_ani/eff_1_16', 'eff_1_16_ani');

/**
 * `satisfies` checks the entries but keeps their exact keys, so `createEffect` accepts only kinds
 * listed here.
 */
const EFFECTS = {
  [GAMME_CLICK_EFFECT]: plays('fishing/effect/click_effect', 'Animation1'),
  [FISH_CATCH_BIG_EFFECT]: burst,
  [FISH_CATCH_SMALL_EFFECT]: burst,
  [HUA_FEI_EFFECT]: burst,
  [QUAN_PING_EFFECT]: plays('fishing/effect/eff_baozha', 'Animation1'),
  [BING_DONG_EFFECT]: plays('fishing/fishEffect/eff_bingdong', 'eff_bingdong'),

  [COIN_TEXT]: ({ score, isMyFire }) => winText(`+${score}`, 0.9, isMyFire),
  [RED_BAG_EFFECT]: ({ score }) => winText(`+${FormatNumToString(score)}`, 0.7),

  [GAME_ZHUANLUN_EFFECT]: (win) => winBoard(win, { counts: 0.5, goes: 1.5 }),
  // A crit goes before the type's own title. Without a crit, type 20 gets its entry in `TITLES`,
  // while type 5 or a missing type gets the general praise.
  [GAME_ZHUANFAN_EFFECT]: (win) =>
    winBoard(win, {
      counts: 0.8,
      goes: 1.6,
      title: win.isCrit ? CRIT : (TITLES[win.fishType ?? 0] ?? '太棒了'),
      note: `+${win.multi}倍`,
    }),
  [GAME_ZHUANFAN_CRIT_EFFECT]: (win) => winBoard(win, { counts: 0.8, goes: 2.8, note: `+${win.multi}倍` }),
  [SHUAI_DAI_LE]: (win) => winBoard(win, { counts: 1.1, goes: 2.1, title: '帅呆了' }),
  // The note names the winner here instead of the multiple; the title stays empty unless it was a
  // crit.
  [GAME_KILL_BOSS_EFFECT]: (win) =>
    winBoard(win, { counts: 0.5, goes: 3.5, title: win.isCrit ? CRIT : '', note: win.userName }),
} satisfies Record<number, (win: Win) => Node>;

/** Creates an effect of the room: ripples, explosions, frost or praise. Each removes itself. */
export const createEffect = (kind: keyof typeof EFFECTS, win: Win = { score: 0 }): Node => EFFECTS[kind](win);
