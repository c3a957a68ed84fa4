import { inside, WIDE } from '~/common/widget/kit';

/** All pages have this size, so that the popup doesn't change when the player switches. */
export const PAGE = { width: inside(WIDE), height: 1080 };
