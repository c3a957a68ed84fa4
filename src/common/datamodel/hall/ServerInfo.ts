import { observable } from '~/engine/observable';
import { CMD_HALL } from '../../define/CMD_HALL';
import { HallConnection, receive } from '../../net/connections';
import type { Read } from '../../net/ProtoBuilder';

/** A room level of a game, with the servers that offer it. */
type NodeItem = Read<'loginServer.server.s2c.NodeItem'>;
type ServerItem = Read<'loginServer.server.s2c.ServerItem'>;
export type ServerOnline = Read<'loginServer.server.s2c.ServerOnline.Item'>;

/** The list of game servers. The hall sends it after each login. */
class ServerInfoModel extends observable('ServerInfo', () => ({
  nodeItemList: [] as NodeItem[],
  matchConfigList: [] as Read<'loginServer.server.s2c.MatchConfigItem'>[],
  serverOnlineList: [] as ServerOnline[],
})) {
  /** The current game server. */
  GameServerInfo?: ServerItem;

  init() {
    receive(HallConnection, {
      [CMD_HALL.QUERY_SERVER_NODE_LIST]: ({ list }) => this.setNodeItemList(list),
      [CMD_HALL.QUERY_SERVER_ONLINE]: ({ list }) => this.setServerOnlineList(list),
      [CMD_HALL.QUERY_SERVER_MATCH_CONFIG_LIST]: ({ list }) => this.setMatchConfigList(list),
    });
  }

  /** Requests the number of players on these servers. */
  sendQueryServerOnlineRequest(serverIDList: number[]) {
    HallConnection.send(CMD_HALL.QUERY_SERVER_ONLINE, { serverIDList });
  }

  /** If several nodes contain a server, the last entry counts. */
  getServerItemByServerID(serverID: number): ServerItem | undefined {
    const found = this.nodeItemList.map(({ serverList }) => serverList.find((server) => server.serverID === serverID));
    return found.findLast(Boolean);
  }

  // For callers outside the game: the phone app, host pages and the console

  getNodeListByKind(kindID: number): NodeItem[] {
    return this.nodeItemList.filter((node) => node.kindID === kindID);
  }

  getNodeItemByIndex(kindID: number, section: number): NodeItem | undefined {
    return this.getNodeListByKind(kindID)[section];
  }

  getServerItemByNodeIndex(kindID: number, section: number, room: number): ServerItem | undefined {
    return this.getNodeItemByIndex(kindID, section)?.serverList[room];
  }

  getNodeItemByNodeID(kindID: number, nodeID: number): NodeItem | undefined {
    return this.getNodeListByKind(kindID).find((node) => node.nodeID === nodeID);
  }

  getServerItemByNodeID(kindID: number, nodeID: number, room: number): ServerItem | undefined {
    return this.getNodeItemByNodeID(kindID, nodeID)?.serverList[room];
  }

  getOnlineCountByGameKind(kindID: number): number {
    return this.getNodeListByKind(kindID).reduce((sum, node) => sum + node.onlineCount, 0);
  }

  getOnlineCountByGameNodeID(kindID: number, nodeID: number): number {
    return this.getNodeItemByNodeID(kindID, nodeID)?.onlineCount ?? 0;
  }
}
export const ServerInfo = new ServerInfoModel();
