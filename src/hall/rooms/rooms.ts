/** The ids of the rooms in the list of servers, by index. The last is the VIP room. */
export const ROOM_NODES = [1100, 1101, 1102, 1103];
export const VIP_ROOM = 3;
/** The names of the rooms whose tables and servers can be chosen. */
export const ROOM_TITLES = ['新手海湾', '深海宝藏', '尊贵金鲨'];

/**
 * Seconds after which the player may try again, if no server has let him in. Each timeout gives the next try more, so
 * that a slow server lets him in at last.
 */
export const TIMEOUT = { first: 5, more: 5, most: 20 };
