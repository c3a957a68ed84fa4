import { READING_TIME, signOut } from '~/account/signOut';
import { AudioManager } from '~/common/audio/AudioManager';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { RequestUserInfoListDataCache } from '~/common/datamodel/game/RequestUserInfoListDataCache';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { STILL_SEATED, TableInfo } from '~/common/datamodel/game/TableInfo';
import { RC_INVALID_SESSION } from '~/common/datamodel/hall/AccountInfo';
import { ServerInfo } from '~/common/datamodel/hall/ServerInfo';
import { hasSeat, NO_SEAT } from '~/common/define/seats';
import { GameConnection, STATUS_CONNECT_FAILURE, STATUS_CONNECTED } from '~/common/net/connections';
import { NO_ANSWER } from '~/common/net/HttpHelper';
import { isCovered, loadScene, showBusy, showTips } from '~/common/ui/screens';
import { settings } from '~/config/settings';
import { type ENVELOPE_HALL, game, type HALL, hosts } from '~/config/state';
import type { Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { tablePack } from '~/engine/packs';
import { ports } from '~/engine/ports';
import { FishManager } from '~/game/world/FishManager';
import { FishPathManager } from '~/game/world/FishPathManager';
import { ROOM_NODES, TIMEOUT, VIP_ROOM } from './rooms';

/** If a newer version has removed the files for the tables, only a restart can load them. */
const renewOldTable = () => tablePack.isGone && ports.renewApp();

/**
 * Takes the player from a hall to a table: connects to the room's server, logs in, requests a seat, and opens the room
 * when he has one. Both halls use it.
 */
export class RoomEntry extends Component {
  /** Whether the player is on his way to a table. No other entry can start meanwhile. */
  m_isGameStart = false;
  /** Whether a room was chosen here. Otherwise messages of a room server don't concern this hall. */
  private isSelectStartGame = false;
  private isEntering = false;
  /** Blocks all touches until the table opens or the entry fails. */
  private toGameStateLayer?: Node;
  private timeout?: Timer;
  /** How many seconds the server has for each answer. */
  private patience = TIMEOUT.first;

  constructor(private readonly enterGameType: typeof HALL | typeof ENVELOPE_HALL) {
    super();
  }

  override onLoad() {
    // Loads the files for the tables while the player is in the hall. If that fails, the next hall tries again.
    tablePack.load().then(
      () => FishPathManager.init(),
      () => this.m_isGameStart && renewOldTable(),
    );
  }

  override attached() {
    this.bind(GameConnection, 'socketStatus', ({ value }) => {
      if (!this.m_isGameStart) return;
      if (value === STATUS_CONNECTED) {
        RoomInfo.sendLoginRequest();
        this.awaitAnswer();
      } else if (value === STATUS_CONNECT_FAILURE && !RoomInfo.isRenewing) this.stop('服务器连接失败，请检测网络！');
    });
    this.bind(RoomInfo, 'loginResult', ({ value: isIn }) => {
      if (isIn) {
        RequestUserInfoListDataCache.startMonitor();
        this.awaitAnswer();
      } else {
        // The model has already shown the reason.
        this.stop();
        if (RoomInfo.loginResultCode === RC_INVALID_SESSION) this.scheduleOnce(signOut, READING_TIME);
      }
    });
    this.bind(DataManager, 'tabelStatuChange', () => {
      if (this.isSelectStartGame) this.takeSeat();
    });
    this.bind(DataManager, 'tabelInfoChange', () => {
      if (this.isSelectStartGame && this.isSeated) this.enter();
    });
    this.bind(TableInfo, 'userSitDownResultCode', ({ value: code }) => {
      if (!this.isSelectStartGame || this.isSeated) return;
      // He still has a seat somewhere. If it is in this room, the configuration of its table follows.
      if (code === STILL_SEATED) this.awaitAnswer();
      // The next change at the tables may free a seat. If that one is refused, too, the player needs no second message.
      else if (this.m_isGameStart) this.stop('坐下失败，请重新点击选座按钮！');
    });
    this.bind(FishInfo, 'gameConfig', () => {
      if (!this.isSelectStartGame) return;
      if (TableInfo.isSeatRequested) this.enter();
      // A server may send it to everybody who logs in.
      else this.takeSeat();
    });
  }

  /** If the player leaves the hall on his way to a table, he must not get a seat later. */
  override onDestroy() {
    if (!this.isEntering) GameConnection.closeConnect();
  }

  enterRoomRequestfunction(index: number) {
    if (this.m_isGameStart) return;
    if (renewOldTable()) return;
    const node = ServerInfo.nodeItemList.find((one) => one.nodeID === ROOM_NODES[index] && one.serverList.length);
    const server = node?.serverList[0];
    if (!server) {
      showTips('未找到房间地址');
      return;
    }
    this.m_isGameStart = true;
    this.isSelectStartGame = true;
    DataManager.initGameData();
    RoomInfo.clearUserInfoList();
    FishManager.setRoomIndex(index + 1);
    game.isVipRoom = index === VIP_ROOM;
    this.toGameStateLayer = showBusy('进入游戏中');
    hosts.ServerHost = hosts.FIXED_IP_ADRESS;
    ServerInfo.GameServerInfo = server;
    GameConnection.connectServer(hosts.ServerHost, server.serverPort + settings.roomPortOffset);
  }

  /** Plays the halls' music, unless the player is only passing through to the next table. */
  playMusic() {
    if (!this.m_isGameStart) AudioManager.playMusic('audio/bgm_home', true);
  }

  private get isSeated() {
    return hasSeat(DataManager.myUserInfo);
  }

  private takeSeat() {
    if (this.isSeated) this.enter();
    // A player who has turned to a shop or a payment meanwhile is left there.
    else if (!TableInfo.isSeatRequested && (this.m_isGameStart || !isCovered())) {
      TableInfo.sendUserSitdownRequest(NO_SEAT, NO_SEAT);
      this.awaitAnswer();
    }
  }

  /**
   * Gives up if the server doesn't answer the last request in time. On a slow line each of them gets its full time. An
   * attempt to connect has a limit of its own.
   */
  private awaitAnswer() {
    if (!this.m_isGameStart) return;
    this.timeout?.cancel();
    this.timeout = this.scheduleOnce(() => {
      this.patience = Math.min(this.patience + TIMEOUT.more, TIMEOUT.most);
      // A late answer would take the player to the table after all.
      GameConnection.closeConnect();
      this.stop(NO_ANSWER);
    }, this.patience);
  }

  private enter() {
    // From here on, the room follows the connection.
    this.letGo();
    this.isEntering = this.m_isGameStart = true;
    game.enterGameType = this.enterGameType;
    loadScene('gameLayer');
  }

  /** Ends the entry, and shows the reason if there is one. */
  private stop(reason?: string) {
    this.m_isGameStart = false;
    this.timeout?.cancel();
    this.toGameStateLayer?.destroy();
    this.playMusic();
    if (reason) showTips(reason);
  }
}
