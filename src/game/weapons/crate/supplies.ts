/** The possible contents of a supply crate. */
export const SKILL_MODE = { LASER: 1, BLACK_HOLE: 2, BURN: 3, REDBAG_BOMB: 4 } as const;

/** The picture for each content. */
export const SUPPLY_PICTURES = ['hd', 'jg', 'hd', 'hy', 'zd'].map((name) => `fishing/supplyCrate/${name}`);
