import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { SENT_AWAY, TableInfo } from '~/common/datamodel/game/TableInfo';
import { hasSeat, isSeatless, NO_SEAT, US_FREE, US_UNKNOWN } from '~/common/define/seats';
import { GameConnection, STATUS_CONNECT_FAILURE, STATUS_CONNECTED } from '~/common/net/connections';
import { Recovery } from '~/common/net/Recovery';
import { openPrefab, showReconnecting } from '~/common/ui/screens';
import type { Timer } from '~/engine/clock';
import type { Node } from '~/engine/node';
import { presence } from '~/engine/presence';
import { RoomFeature } from './RoomFeature';

/** Seconds before the first attempts to reconnect, and before each later one, when the player may also leave. */
const WAITS = [1, 2, 4];
const LATER = 8;
/** Seconds after the loss until the player may leave in any case: on a silent line each attempt takes long. */
const EXIT_AFTER = 20;
/** Seconds after which a server that says nothing about the player's seat has given it away. */
const SILENCE = 4;

/**
 * Reconnects to the game server, and takes the player back to his table or to another one. If that takes too long, he
 * may leave or keep waiting.
 */
export class Reconnection extends RoomFeature {
  private readonly recovery = new Recovery(this, GameConnection);
  /** Says that the connection is lost, until the player is back at a table. */
  private netWorkStateLayer?: Node;
  /** Lets the player leave. */
  private exit?: Timer;
  /**
   * What the player waits for, in this order: the list of tables, another seat if the server has given his away, and
   * the configuration of his table. Null while he sits at one.
   */
  private awaited: 'tables' | 'seat' | 'config' | null = null;
  private silence?: Timer;

  override onLoad() {
    this.bind(GameConnection, 'socketStatus', ({ value }) => {
      if (value === STATUS_CONNECTED) this.onConnected();
      else if (value === STATUS_CONNECT_FAILURE) this.onLost();
    });
    this.bind(DataManager, 'tabelStatuChange', () => this.takeSeat());
    // The server may say more about the player's seat after the tables, or take it at any time.
    this.bind(DataManager, 'tabelInfoChange', () => this.awaited !== 'tables' && this.takeSeat());
    this.bind(FishInfo, 'gameConfig', () => this.onConfig());
    this.doubtSeatless();
    // The connection may have been lost while the room was loading.
    if (GameConnection.socketStatus === STATUS_CONNECT_FAILURE) this.onLost();
    else this.recovery.awaitEntry();

    this.bind(RoomInfo, 'loginResult', ({ value: isIn }) => {
      if (isIn) {
        // A server may repeat its welcome during play.
        if (this.awaited) this.recovery.awaitEntry();
        return;
      }
      // The player can't return to this table.
      this.letGo();
      this.showConnectionLost(false);
      GameConnection.closeConnect();
      this.room.leave(3, '登录游戏服务器失败，请重新登录！');
    });
    const sendAway = (reason?: string) => {
      this.letGo();
      this.room.leave(2, reason);
    };
    // The player has already seen the reason.
    this.bind(TableInfo, 'kickUserMsg', () => sendAway());
    // Some servers send him only the answer to the owner of the table.
    this.bind(TableInfo, 'kickUserResult', ({ value }) => sendAway(value?.msg || SENT_AWAY));
    this.bind(TableInfo, 'userSitDownResultCode', () => {
      if (!TableInfo.isSeatRequested && !hasSeat(DataManager.myUserInfo))
        this.room.leave(2, '连接游戏错误,请重新进入游戏！');
    });
  }

  private onConnected() {
    this.awaited = 'tables';
    // The server doesn't say who left in the meantime. Without an event, the seats stay until the new list arrives.
    RoomInfo.userInfoList = [];
    // It may have given away the player's seat, too.
    DataManager.myUserInfo.userStatus = US_UNKNOWN;
    RoomInfo.sendLoginRequest();
    this.recovery.awaitEntry();
  }

  private onConfig() {
    // A server may send it to everybody who logs in.
    if (this.awaited === 'tables') return this.takeSeat();
    this.doubtSeatless();
    // It may come with a new seat, before the player's chair is known.
    if (this.awaited === 'seat') this.requestConfig();
    else this.onBack();
  }

  private onBack() {
    this.awaited = null;
    this.exit?.cancel();
    this.exit = undefined;
    this.showConnectionLost(false);
    this.room.node.getChild('forceExitGame')?.destroy();
    this.recovery.succeed();
  }

  private onLost() {
    const { players, my, skills } = this.room;
    this.silence?.cancel();
    skills.stopAllSkillUse();
    for (const seat of players) if (seat !== my) seat?.cannon.forgetStatus();
    const seconds = WAITS[this.recovery.tries];
    this.exit ??= this.scheduleOnce(() => this.offerExit(), EXIT_AFTER);
    if (!seconds) this.offerExit();
    else if (!this.room.node.getChild('forceExitGame')) this.showConnectionLost(true);
    this.recovery.pause(seconds ?? LATER, () => {
      if (!GameConnection.isConnected()) this.recovery.attempt();
    });
  }

  private offerExit() {
    const { room } = this;
    // No attempt is made before the player returns.
    if (presence.isHidden) {
      this.exit = this.scheduleOnce(() => this.offerExit(), EXIT_AFTER);
      return;
    }
    this.showConnectionLost(false);
    if (!room.node.getChild('forceExitGame'))
      openPrefab('forceExitGame', room.node, { before: (popup) => popup.init(room) });
  }

  private showConnectionLost(isShown: boolean) {
    if (isShown) this.netWorkStateLayer ??= showReconnecting();
    else {
      this.netWorkStateLayer?.destroy();
      this.netWorkStateLayer = undefined;
    }
  }

  /** A player who got to the table has a seat, even if the server has said otherwise before. */
  private doubtSeatless() {
    const me = DataManager.myUserInfo;
    if (isSeatless(me)) me.userStatus = US_UNKNOWN;
  }

  /** Returns to the own seat, or requests another one if the server has given it away. */
  private takeSeat() {
    if (isSeatless(DataManager.myUserInfo)) this.requestSeat();
    else if (this.awaited) this.requestConfig();
  }

  private requestSeat() {
    if (this.awaited === 'seat') return;
    this.awaited = 'seat';
    // The server has ended the player's cards and games with his seat.
    this.room.skills.stopAllSkillUse();
    this.room.games.forfeit();
    TableInfo.sendUserSitdownRequest(NO_SEAT, NO_SEAT);
    this.recovery.awaitEntry();
  }

  private requestConfig() {
    if (this.awaited === 'config') return;
    this.awaited = 'config';
    TableInfo.sendGameOptionRequest(true);
    this.recovery.awaitEntry();
    this.silence?.cancel();
    this.silence = this.scheduleOnce(() => {
      const me = DataManager.myUserInfo;
      if (this.awaited !== 'config' || me.userStatus !== US_UNKNOWN) return;
      me.userStatus = US_FREE;
      this.requestSeat();
    }, SILENCE);
  }
}
