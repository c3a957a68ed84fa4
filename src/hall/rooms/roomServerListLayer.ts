/*
 * Lists the servers of a room and moves the player from one to another. A tap drops the old
 * server's data and connects; once connected, the login is sent, and the first table status after
 * it reloads the table screen. isChangeServer marks this stretch, so that the same events from the
 * present server don't set off a change. A refused login leads back to the hall, and a timeout
 * gives up the attempt.
 */
import { DataManager } from '~/common/datamodel/game/DataManager';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { ServerInfo, type ServerOnline } from '~/common/datamodel/hall/ServerInfo';
import { GameConnection, STATUS_CONNECTED } from '~/common/net/connections';
import { showNoAnswer } from '~/common/ui/ask';
import { loadScene, showBusy, showTips } from '~/common/ui/screens';
import { refill } from '~/common/widget/kit';
import { settings } from '~/config/settings';
import { hosts } from '~/config/state';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { FishManager } from '~/game/world/FishManager';
import { ROOM_NODES, TIMEOUT } from './rooms';

/** The servers of a room, with their number of players. A tap opens the tables of a server. */
export class roomServerListLayer extends Component {
  m_layoutNode!: Node;
  /** Builds the row of a server; numbers start at 1. */
  makeRow!: (roomIndex: number, number: number, server: ServerOnline) => Node;
  private roomIndex = 1;
  /** Whether the player is changing to another server. */
  private isChangeServer = false;

  /**
   * Has to run before onLoad, which uses roomIndex to decide which servers to ask about. Without
   * it, those of room 1 are queried.
   */
  setData(roomIndex: number) {
    this.roomIndex = roomIndex;
    this.refreshUI();
  }

  override onLoad() {
    this.bind(ServerInfo, 'serverOnlineList', () => this.refreshUI());
    this.bind(GameConnection, 'socketStatus', ({ value }) => {
      if (this.isChangeServer && value === STATUS_CONNECTED) RoomInfo.sendLoginRequest();
    });
    this.bind(DataManager, 'tabelStatuChange', () => {
      if (this.isChangeServer) loadScene('roomSelectLayer');
    });
    this.bind(RoomInfo, 'loginResult', ({ value: isIn }) => {
      if (isIn) return;
      GameConnection.closeConnect();
      this.scheduleOnce(() => loadScene('hallLayer'), 0.2);
    });
    // Room 1 is the node with the id 1100. If several nodes share the id, their servers are
    // queried together.
    const nodes = ServerInfo.nodeItemList.filter(({ nodeID }) => nodeID === ROOM_NODES[this.roomIndex - 1]);
    ServerInfo.sendQueryServerOnlineRequest(nodes.flatMap(({ serverList }) => serverList.map((one) => one.serverID)));
  }

  onClickServerItem(number: number, serverID: number) {
    const server = ServerInfo.getServerItemByServerID(serverID);
    if (!server) {
      showTips('未找到房间地址');
      return;
    }
    FishManager.setRoomNodeIndex(number);
    // Moves the light to the tapped row at once, before any connection is made.
    this.refreshUI();
    // The player is already on this server, so nothing is reset. The short delay lets him see the
    // row light up before the list closes.
    if (ServerInfo.GameServerInfo?.serverID === serverID) {
      this.scheduleOnce(() => this.onClickClose(), 0.3);
      return;
    }
    DataManager.initGameData();
    RoomInfo.clearUserInfoList();
    ServerInfo.GameServerInfo = server;
    // Set after the old data was cleared, so that a change caused by the clearing can't be taken
    // for the new server's tables.
    this.isChangeServer = true;
    showBusy('进入游戏中', { seconds: TIMEOUT.first, onTimeout: () => this.stop() });
    GameConnection.connectServer(hosts.ServerHost, server.serverPort + settings.roomPortOffset);
  }

  onClickClose() {
    this.node.destroy();
  }

  private stop() {
    this.isChangeServer = false;
    // Otherwise a second tap on this server would count as choosing the current one and merely
    // close the list.
    ServerInfo.GameServerInfo = undefined;
    GameConnection.closeConnect();
    showNoAnswer();
  }

  private refreshUI() {
    const servers = ServerInfo.serverOnlineList;
    refill(this.m_layoutNode, ...servers.map((server, index) => this.makeRow(this.roomIndex, index + 1, server)));
  }
}
