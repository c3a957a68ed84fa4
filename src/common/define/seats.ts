/** Means "no table" or "no chair", and in a request "any". */
export const NO_SEAT = 65535;
/** The places at a table. */
export const CHAIRS = [1, 2, 3, 4];

/** Values of `userStatus`. */
export const US_NULL = 0;
export const US_FREE = 1;
export const US_SIT = 2;
export const US_READY = 3;
export const US_LOOKON = 4;
export const US_PLAYING = 5;
export const US_OFFLINE = 6;

/** Not sent by servers: the own status until the server has said whether the player has a seat. */
export const US_UNKNOWN = -1;

/** Whether a user has a seat, which he also keeps for a while when his connection is lost. */
export const hasSeat = ({ userStatus }: { userStatus: number }) =>
  [US_SIT, US_READY, US_PLAYING, US_OFFLINE].includes(userStatus);
/** Whether the server has said that a user has no seat. */
export const isSeatless = (user: { userStatus: number }) => !hasSeat(user) && user.userStatus !== US_UNKNOWN;
