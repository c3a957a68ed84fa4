/** The nodes of the rooms in the server list, by index; the last is the VIP room. */
export const ROOM_NODES = [1100, 1101, 1102, 1103];
export const VIP_ROOM = 3;
/** Of those whose tables and servers can be chosen. */
export const ROOM_TITLES = ['新手海湾', '深海宝藏', '尊贵金鲨'];

/** Seconds until a player whom no server let in may try again. */
export const PATIENCE = 5;
