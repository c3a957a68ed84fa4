import { BindTool } from '~/engine/observable';
import { CMD_GAME } from '../../define/CMD_GAME';
import type { Received } from '../../net/commands';
import { GameConnection, receive, toGame } from '../../net/connections';
import type { Read } from '../../net/ProtoBuilder';
import { showTips } from '../../ui/screens';
import { AccountInfo } from '../hall/AccountInfo';
import { gameModel } from '../model';

/** The state of a table (`gameStatus`). */
export const GAME_STATUS_FREE = 0;
export const GAME_STATUS_PLAY = 1;
export const GAME_STATUS_WAIT = 2;

/** The code of a refused seat if the player already has one. */
export const STILL_SEATED = 1;

/** Shown to a player who was sent away without a reason. */
export const SENT_AWAY = '您已被请离房间';

type RobotControlInfo = Read<'gameServer.table.s2c.RobotControlInfo'>;

const LOCK_REFUSALS: Record<number, string> = { 1: '需到皇冠VIP等级！', 2: '您不是房主！' };

const ANSWERS = {
  userStatus: CMD_GAME.USER_STATUS,
  lockRoomStatus: CMD_GAME.LOCK_ROOM_STATUS,
};

/** Requests and messages about seats and tables. Screens decide when to sit down. */
class TableInfoModel extends gameModel('TableInfo', ANSWERS, () => ({
  userSitDownResult: false,
  /** Why the player could not sit down. */
  userSitDownResultCode: 0,
  userStandUpResult: false,
  userLookOnResult: false,
  kickUserResult: null as Received<typeof CMD_GAME.KICK_USER> | null,
  gameStatus: GAME_STATUS_FREE,
  allPlayerLeft: false,
  kickUserMsg: null as string | null,
  lockRoom: null as number | null,
  robotControlInfoList: [] as RobotControlInfo[],
  /** Whether a seat was requested on this connection, and not refused. */
  isSeatRequested: false,
})) {
  private requestedLock = 0;

  override init() {
    super.init();
    BindTool.bind(GameConnection, 'socketStatus', () => {
      this.isSeatRequested = false;
    });
    receive(GameConnection, {
      [CMD_GAME.USER_SITDOWN]: ({ code }) => {
        if (code && code !== STILL_SEATED) this.isSeatRequested = false;
        if (code) this.setUserSitDownResultCode(code);
        else this.setUserSitDownResult(true);
      },
      [CMD_GAME.USER_STAND_UP]: () => this.setUserStandUpResult(true),
      [CMD_GAME.USER_LOOK_ON]: ({ code }) => {
        if (code === 0) this.setUserLookOnResult(true);
      },
      [CMD_GAME.KICK_USER]: (answer) => {
        if (answer.code === 0 && answer.userID === AccountInfo.userId) this.setKickUserResult(answer);
      },
      [CMD_GAME.GAME_STATUS]: ({ gameStatus }) => this.setGameStatus(gameStatus),
      [CMD_GAME.ALL_PLAYER_LEFT]: () => this.setAllPlayerLeft(true),
      [CMD_GAME.KICK_USER_NOTIFY]: ({ msg }) => {
        showTips(msg || SENT_AWAY, 1);
        this.setKickUserMsg(msg);
      },
      [CMD_GAME.LOCK_ROOM]: ({ code }) => {
        showTips(LOCK_REFUSALS[code] ?? '房间锁状态修改成功！');
        if (LOCK_REFUSALS[code]) return;
        this.setLockRoom(code);
        // The server may send the new status, too, or only this answer.
        const { lockRoomStatus: status } = this;
        if (status) this.setLockRoomStatus({ ...status, isLock: this.requestedLock });
      },
      [CMD_GAME.ROBOT_CONTROL_INFO_LIST]: (answer) => this.setRobotControlInfoList(answer.robotControlInfoList),
    });
  }

  /** With `NO_SEAT` as table and chair the server chooses. */
  sendUserSitdownRequest(
    tableID: number,
    chairID: number,
    password = '',
    needVipLv = 0,
    multipleLv = 100,
    roomType = 0,
  ) {
    this.isSeatRequested = true;
    GameConnection.send(CMD_GAME.USER_SITDOWN, {
      tableID,
      chairID,
      password,
      needVipLv,
      multipleLv: multipleLv || 100,
      roomType,
    });
  }

  /** The server answers with the room's configuration, which opens the room. */
  sendGameOptionRequest(isAllowLookon = false) {
    GameConnection.send(CMD_GAME.GAME_OPTION, { isAllowLookon });
  }

  sendUserStandUpRequest(isForce = false) {
    GameConnection.send(CMD_GAME.USER_STAND_UP, { isForce });
  }

  sendRobotControlInfoListRequest = toGame(CMD_GAME.ROBOT_CONTROL_INFO_LIST);

  /** 1 locks the room, 0 unlocks it. */
  sendChangeLockRoomStatusRequest(isLock: number) {
    this.requestedLock = isLock;
    GameConnection.send(CMD_GAME.LOCK_ROOM, { isLock });
  }

  // For callers outside the game: the phone app, host pages and the console

  sendUserReadyRequest = toGame(CMD_GAME.USER_READY);

  sendUserLookonRequest(tableID: number, chairID: number, password?: string) {
    GameConnection.send(CMD_GAME.USER_LOOK_ON, { tableID, chairID, password });
  }

  sendKickUserRequest(chairID: number) {
    GameConnection.send(CMD_GAME.KICK_USER, { chairID });
  }
}
export const TableInfo = new TableInfoModel();
