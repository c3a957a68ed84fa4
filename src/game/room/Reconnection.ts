import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { NO_SEAT, US_PLAYING } from '~/common/define/seats';
import { GameConnection, STATUS_CONNECT_FAILURE, STATUS_CONNECTED } from '~/common/net/connections';
import { Recovery } from '~/common/net/Recovery';
import { openPrefab, showReconnecting } from '~/common/ui/screens';
import type { Node } from '~/engine/node';
import { RoomFeature } from './RoomFeature';

/** Seconds before each attempt to get the game connection back, and before those behind the offered way out. */
const WAITS = [1, 2, 4];
const LATER = 8;
/** The player still sits at his table. */
const STILL_SEATED = 1;

/**
 * Gets a lost connection to the game server back, which then brings the player back to his table, or to another one.
 * When that takes too long he may leave, or wait on.
 */
export class Reconnection extends RoomFeature {
  private readonly recovery = new Recovery(this, GameConnection);
  /** Stands over the room until the player is back at a table. */
  private netWorkStateLayer?: Node;
  /** From the regained connection until the room is configured anew: what was asked for meanwhile. */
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
      // There is no way back to this table.
      this.letGo();
      this.showSeeking(false);
      GameConnection.closeConnect();
      this.room.leave(3, '登录游戏服务器失败，请重新登录！');
    });
    this.bind(TableInfo, 'userSitDownResult', () => TableInfo.sendGameOptionRequest(true));
    this.bind(TableInfo, 'userSitDownResultCode', ({ value: code }) => {
      if (code === STILL_SEATED) TableInfo.sendGameOptionRequest(true);
      else this.room.leave(2, '连接游戏错误,请重新进入游戏！');
    });
  }

  private onConnected() {
    this.asked = { option: false, seat: false };
    // Nobody tells who has left meanwhile.
    RoomInfo.clearUserInfoList();
    RoomInfo.sendLoginRequest();
    this.recovery.awaitEntry();
  }

  private onBack() {
    this.asked = null;
    this.showSeeking(false);
    this.room.node.getChild('forceExitGame')?.destroy();
    this.recovery.succeed();
  }

  private onLost() {
    this.room.skills.stopAllSkillUse();
    const seconds = WAITS[this.recovery.tries];
    this.showSeeking(seconds !== undefined);
    if (!seconds) this.offerExit();
    this.recovery.wait(seconds ?? LATER, () => {
      if (!GameConnection.isConnected()) this.recovery.attempt();
    });
  }

  private offerExit() {
    const { room } = this;
    if (!room.node.getChild('forceExitGame'))
      openPrefab('forceExitGame', room.node, { before: (popup) => popup.init(room) });
  }

  private showSeeking(isShown: boolean) {
    if (isShown) this.netWorkStateLayer ??= showReconnecting();
    else {
      this.netWorkStateLayer?.destroy();
      this.netWorkStateLayer = undefined;
    }
  }

  /** The tables are listed: back to the own one, or once to any that has a free seat. */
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
