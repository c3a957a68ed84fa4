/** The rooms whose tables and servers can be chosen, by room index from 1, and their nodes in the server list. */
export const ROOM_TITLES = ['新手海湾', '深海宝藏', '尊贵金鲨'];
export const ROOM_NODES = [1100, 1101, 1102];
