/**
 * The frame in which routes and formations are laid out, and in which the servers place targets. A phone stretches it to
 * the height of its screen, so targets enter and leave at the same moment for all players of a table.
 */
export const FRAME = { width: 1080, height: 1920 };
