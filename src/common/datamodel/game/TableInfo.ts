import { CMD_GAME } from '~/common/define/CMD_GAME';
import { GameConnection, on, receive, toGame } from '~/common/net/connections';
import { isPresent, type Read } from '~/common/net/ProtoBuilder';
import { observable } from '~/engine/observable';
import { showTips } from '../../ui/screens';
import { AccountInfo } from '../hall/AccountInfo';

/** What a table is doing (`gameStatus`). */
export const GAME_STATUS_FREE = 0;
export const GAME_STATUS_PLAY = 1;
export const GAME_STATUS_WAIT = 2;

type RobotControlInfo = Read<'gameServer.table.s2c.RobotControlInfo'>;

const LOCK_REFUSALS: Record<number, string> = { 1: '需到皇冠VIP等级！', 2: '您不是房主！' };

/** Asks for seats, and passes on what the server says of seats and tables. When to sit is the screens' matter. */
class TableInfoModel extends observable('TableInfo', () => ({
  userSitDownResult: false,
  /** Why a sit-down was refused; 1 means that the player sits at a table already. */
  userSitDownResultCode: 0,
  userStandUpResult: false,
  userLookOnResult: false,
  kickUserResult: null as Read<'gameServer.table.s2c.KickUser'> | null,
  userStatus: null as Read<'gameServer.table.s2c.UserStatus'> | null,
  gameStatus: GAME_STATUS_FREE,
  allPlayerLeft: false,
  kickUserMsg: null as string | null,
  lockRoom: null as number | null,
  lockRoomStatus: null as Read<'gameServer.table.s2c.LockRoomStatus'> | null,
  robotControlInfoList: [] as RobotControlInfo[],
})) {
  init() {
    receive(GameConnection, {
      [CMD_GAME.USER_SITDOWN]: on('gameServer.table.s2c.UserSitDown', (answer) => {
        if (isPresent(answer, 'code')) this.setUserSitDownResultCode(answer.code);
        else this.setUserSitDownResult(true);
      }),
      [CMD_GAME.USER_STAND_UP]: on('gameServer.table.s2c.UserStandUp', () => this.setUserStandUpResult(true)),
      [CMD_GAME.USER_LOOK_ON]: on('gameServer.table.s2c.UserLookon', ({ code }) => {
        if (code === 0) this.setUserLookOnResult(true);
      }),
      [CMD_GAME.KICK_USER]: on('gameServer.table.s2c.KickUser', (answer) => {
        if (answer.code === 0 && answer.userID === AccountInfo.userId) this.setKickUserResult(answer);
      }),
      [CMD_GAME.USER_STATUS]: on('gameServer.table.s2c.UserStatus', this.setUserStatus),
      [CMD_GAME.GAME_STATUS]: on('gameServer.table.s2c.GameStatus', ({ gameStatus }) => this.setGameStatus(gameStatus)),
      [CMD_GAME.ALL_PLAYER_LEFT]: on('gameServer.table.s2c.AllPlayerLeft', () => this.setAllPlayerLeft(true)),
      [CMD_GAME.KICK_USER_NOTIFY]: on('gameServer.table.s2c.KickUserNotify', ({ msg }) => {
        showTips(msg || '您已被请离房间', 1);
        this.setKickUserMsg(msg);
      }),
      [CMD_GAME.LOCK_ROOM]: on('gameServer.table.s2c.LockRoom', ({ code }) => {
        showTips(LOCK_REFUSALS[code] ?? '房间锁状态修改成功！');
        if (!LOCK_REFUSALS[code]) this.setLockRoom(code);
      }),
      [CMD_GAME.LOCK_ROOM_STATUS]: on('gameServer.table.s2c.LockRoomStatus', this.setLockRoomStatus),
      [CMD_GAME.ROBOT_CONTROL_INFO_LIST]: on('gameServer.table.s2c.RobotControlInfoList', (answer) =>
        this.setRobotControlInfoList(answer.robotControlInfoList),
      ),
    });
  }

  /** Table and chair `NO_SEAT` let the server choose. */
  sendUserSitdownRequest(
    tableID: number,
    chairID: number,
    password = '',
    needVipLv = 0,
    multipleLv = 100,
    roomType = 0,
  ) {
    GameConnection.send(CMD_GAME.USER_SITDOWN, 'gameServer.table.c2s.UserSitDown', {
      tableID,
      chairID,
      password,
      needVipLv,
      multipleLv: multipleLv || 100,
      roomType,
    });
  }

  /** Answered by the room's configuration, which brings the player into the room. */
  sendGameOptionRequest(isAllowLookon = false) {
    GameConnection.send(CMD_GAME.GAME_OPTION, 'gameServer.table.c2s.GameOption', { isAllowLookon });
  }

  sendUserStandUpRequest(isForce = false) {
    GameConnection.send(CMD_GAME.USER_STAND_UP, 'gameServer.table.c2s.UserStandUp', { isForce });
  }

  sendUserReadyRequest = toGame(CMD_GAME.USER_READY, 'gameServer.table.c2s.UserReady');
  sendRobotControlInfoListRequest = toGame(
    CMD_GAME.ROBOT_CONTROL_INFO_LIST,
    'gameServer.table.c2s.RobotControlInfoList',
  );

  sendUserLookonRequest(tableID: number, chairID: number, password?: string) {
    GameConnection.send(CMD_GAME.USER_LOOK_ON, 'gameServer.table.c2s.UserLookon', { tableID, chairID, password });
  }

  sendKickUserRequest(chairID: number) {
    GameConnection.send(CMD_GAME.KICK_USER, 'gameServer.table.c2s.KickUser', { chairID });
  }

  /** 1 locks the room, 0 unlocks it. */
  sendChangeLockRoomStatusRequest(isLock: number) {
    GameConnection.send(CMD_GAME.LOCK_ROOM, 'gameServer.table.c2s.LockRoom', { isLock });
  }
}
export const TableInfo = new TableInfoModel();
