// The types of system messages. The text of any other type scrolls across the screen as well.
export const SMT_CHAT = 1;
/** Opens the notice board. */
export const SMT_EJECT = 2;
/** Shown at once. */
export const SMT_TIP = 3;
export const SMT_GLOBAL = 4;
export const SMT_PROMPT = 8;
export const SMT_TABLE_ROLL = 16;
export const SMT_SEND_JIUJI = 32;
/** Shown nowhere. */
export const SMT_SEND_TITLE = 48;
export const broadcastBigFish = 64;
export const broadcastBigHB = 65;
export const SMT_PUSH_GLOBAL = 128;
/** The service stops, and the player is sent back. */
export const SMT_CLOSE_ROOM = 256;
export const SMT_CLOSE_GAME = 512;
export const SMT_CLOSE_LINK = 1024;
