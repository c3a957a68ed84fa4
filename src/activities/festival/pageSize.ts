import { inside, WIDE } from '~/common/widget/kit';

/** All pages of the festival are equally high, so that its popup stands still when they are turned. */
export const PAGE = { width: inside(WIDE), height: 1080 };
