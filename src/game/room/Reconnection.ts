import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { NO_SEAT, US_FREE, US_PLAYING } from '~/common/define/seats';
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
/** Code of a refused seat: the player still has one. */
const STILL_SEATED = 1;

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
  /** Which requests were sent to return to a table. Null while the player sits at one. */
  private asked: { option: boolean; seat: boolean } | null = null;

  override onLoad() {
    this.bind(GameConnection, 'socketStatus', ({ value }) => {
      if (value === STATUS_CONNECTED) this.onConnected();
      else if (value === STATUS_CONNECT_FAILURE) this.onLost();
    });
    this.bind(DataManager, 'tabelStatuChange', () => this.takeSeat());
    this.bind(FishInfo, 'gameConfig', () => this.onBack());
    this.recovery.awaitEntry();

    this.bind(RoomInfo, 'loginResult', ({ value: isIn }) => {
      if (isIn) return;
      // The player can't return to this table.
      this.letGo();
      this.showConnectionLost(false);
      GameConnection.closeConnect();
      this.room.leave(3, '登录游戏服务器失败，请重新登录！');
    });
    this.bind(TableInfo, 'userStatus', ({ value }) => {
      if (value?.userID === AccountInfo.userId && value.userStatus === US_FREE) this.onSeatLost();
    });
    // The player was sent away, and has already seen the reason.
    this.bind(TableInfo, 'kickUserMsg', () => {
      this.letGo();
      this.room.leave(2);
    });
    this.bind(TableInfo, 'userSitDownResult', () => TableInfo.sendGameOptionRequest(true));
    this.bind(TableInfo, 'userSitDownResultCode', ({ value: code }) => {
      if (code === STILL_SEATED) TableInfo.sendGameOptionRequest(true);
      else this.room.leave(2, '连接游戏错误,请重新进入游戏！');
    });
  }

  private onConnected() {
    this.asked = { option: false, seat: false };
    // The server doesn't say who left in the meantime. Without an event, the seats stay until the new list arrives.
    RoomInfo.userInfoList = [];
    RoomInfo.sendLoginRequest();
    this.recovery.awaitEntry();
  }

  /** Requests another seat when the server has taken that of a player who is connected. */
  private onSeatLost() {
    // The server has ended his cards with the seat.
    this.room.skills.stopAllSkillUse();
    this.asked = { option: false, seat: false };
    this.recovery.awaitEntry();
    this.takeSeat();
  }

  private onBack() {
    this.asked = null;
    this.exit?.cancel();
    this.exit = undefined;
    this.showConnectionLost(false);
    this.room.node.getChild('forceExitGame')?.destroy();
    this.recovery.succeed();
  }

  private onLost() {
    const { players, my, skills } = this.room;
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

  /** Runs when the tables are known: returns to the own seat, or else requests any free one, once. */
  private takeSeat() {
    const { asked } = this;
    if (!asked || asked.option) return;
    if (DataManager.myUserInfo.userStatus === US_PLAYING) {
      asked.option = true;
      TableInfo.sendGameOptionRequest(true);
    } else if (!asked.seat) {
      asked.seat = true;
      this.room.games.forfeit();
      TableInfo.sendUserSitdownRequest(NO_SEAT, NO_SEAT);
    }
  }
}
