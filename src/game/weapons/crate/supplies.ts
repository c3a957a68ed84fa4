/** What a supply crate may hold. */
export const SKILL_MODE = { LASER: 1, BLACK_HOLE: 2, BURN: 3, REDBAG_BOMB: 4 } as const;

/** Their pictures, by number. */
export const SUPPLY_PICTURES = ['hd', 'jg', 'hd', 'hy', 'zd'].map((name) => `fishing/supplyCrate/${name}`);
