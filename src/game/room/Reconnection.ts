import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { RoomInfo } from '~/common/datamodel/game/RoomInfo';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { NO_SEAT, US_PLAYING } from '~/common/define/seats';
import { GameConnection, STATUS_CONNECT_FAILURE, STATUS_CONNECTED } from '~/common/net/connections';
import { openPrefab, showBusy } from '~/common/ui/screens';
import type { Node } from '~/engine/node';
import { RoomFeature } from './RoomFeature';

/** Seconds before each attempt to get the game connection back. */
const WAITS = [1, 2, 4];
/** The player still sits at his table. */
const STILL_SEATED = 1;

/**
 * Gets a lost connection to the game server back, which then brings the player back to his table, or to another one;
 * when there is no way back he can only leave.
 */
export class Reconnection extends RoomFeature {
  /** Stands over the room while the connection is being sought. */
  private netWorkStateLayer?: Node;
  private tries = 0;
  /** From the regained connection until the room is configured anew: what was asked for meanwhile. */
  private asked: { option: boolean; seat: boolean } | null = null;

  override onLoad() {
    this.bind(GameConnection, 'socketStatus', ({ value }) => {
      if (value === STATUS_CONNECTED) this.onConnected();
      else if (value === STATUS_CONNECT_FAILURE) this.onLost();
    });
    this.bind(DataManager, 'tabelStatuChange', () => this.takeSeat());
    this.bind(FishInfo, 'gameConfig', () => {
      this.asked = null;
    });

    this.bind(RoomInfo, 'loginResult', ({ value: isIn }) => {
      if (isIn) return;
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
    this.netWorkStateLayer?.destroy();
    this.netWorkStateLayer = undefined;
    this.asked = { option: false, seat: false };
    RoomInfo.sendLoginRequest(0, 60);
  }

  private onLost() {
    this.room.skills.stopAllSkillUse();
    if (!this.netWorkStateLayer) {
      // The way out is on offer already.
      if (this.room.node.getChild('forceExitGame')) return;
      this.tries = 0;
      this.netWorkStateLayer = showBusy('网络重连中');
    }
    const seconds = WAITS[this.tries++];
    if (seconds) this.retry(seconds);
    else {
      this.netWorkStateLayer?.destroy();
      this.netWorkStateLayer = undefined;
      openPrefab('forceExitGame', this.room.node, { before: (popup) => popup.init(this.room) });
    }
  }

  private retry(seconds: number) {
    this.scheduleOnce(() => {
      if (!GameConnection.isConnected()) GameConnection.reConnect();
    }, seconds);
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
      TableInfo.sendUserSitdownRequest(NO_SEAT, NO_SEAT);
    }
  }
}
