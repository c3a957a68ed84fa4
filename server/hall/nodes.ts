import { CMD_HALL } from '~/common/define/CMD_HALL';
import { hallAnswers, push } from '../core/answers';
import { world } from '../core/players';
import { portOf, type Room, rooms } from '../core/rooms';

/** The id of this game, which clients send at their login. */
const KIND = 2010;
const SEATS = 400;
/** The last room is for players from this VIP level on. */
const VIP_ROOM = { nodeID: 1103, level: 2 };

const playersIn = (room: Room) => [...world.players.values()].filter(({ game }) => game?.port === portOf(room)).length;

function nodeOf(room: Room) {
  const crowd = { onlineCount: playersIn(room), fullCount: SEATS };
  const { nodeID, serverID, serverPort, name } = room;
  const server = {
    serverID,
    serverType: 1,
    serverAddr: 'localhost',
    serverPort,
    serverName: name,
    cellScore: 1,
    minEnterScore: 0,
    maxEnterScore: 0,
    minEnterMember: nodeID === VIP_ROOM.nodeID ? VIP_ROOM.level : 0,
    maxEnterMember: 9,
    ...crowd,
  };
  return { nodeID, kindID: KIND, name, ...crowd, serverList: [server] };
}

/** Sends where the rooms are. This ends the client's login. */
export default hallAnswers(
  {
    [CMD_HALL.QUERY_SERVER_ONLINE]: (_, { serverIDList }) => ({
      list: rooms
        .filter(({ serverID }) => serverIDList.includes(serverID))
        .map((room) => ({ serverID: room.serverID, onLineCount: playersIn(room) })),
    }),
  },
  {
    enter: (player) => push(player, CMD_HALL.QUERY_SERVER_NODE_LIST, { list: rooms.map(nodeOf) }),
  },
);
