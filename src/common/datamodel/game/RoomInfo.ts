import { CMD_GAME } from '~/common/define/CMD_GAME';
import { currencies } from '~/common/define/goods';
import { GameConnection, on, receive, toGame } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { session } from '~/config/state';
import { observable } from '~/engine/observable';
import { SDKMgr } from '../../native/SDKMgr';
import { showTips } from '../../ui/screens';
import { AccountInfo } from '../hall/AccountInfo';
import { GoodsInfoDataCache } from '../hall/GoodsInfoDataCache';
import type { RoomUserRecord } from './roomUsers';

export type TableStatusRecord = Read<'gameServer.login.s2c.TableStatus'>;
type FreeGift = Read<'gameServer.login.s2c.UserSitDown'>;

/** The login to a game server, and what the server then tells of the room as a whole. */
class RoomInfoModel extends observable('RoomInfo', () => ({
  loginResult: false,
  serverConfig: null as Read<'gameServer.login.s2c.ServerConfig'> | null,
  tableStatus: null as TableStatusRecord | null,
  tableStatusList: [] as TableStatusRecord[],
  tableStatusVipList: [] as TableStatusRecord[],
  userInfo: null as RoomUserRecord | null,
  userInfoList: null as RoomUserRecord[] | null,
  logoutResult: false,
  UserInfoViewPort: null as { userInfoListIndex: number; userInfoListCount: number } | null,
  /** State of the online gift; the room's countdown and the gift's panel let it run on in place. */
  FreeGift: null as FreeGift | null,
  /** Why the last refused login was refused. */
  loginResultCode: 0,
})) {
  init() {
    receive(GameConnection, {
      [CMD_GAME.LOGIN]: on('gameServer.login.s2c.Login', (answer) => this.onReceiveLoginResponse(answer)),
      [CMD_GAME.LOGOUT]: on('gameServer.login.s2c.Logout', ({ code }) => {
        if (code === 0) this.setLogoutResult(true);
      }),
      [CMD_GAME.SERVER_CONFIG]: on('gameServer.login.s2c.ServerConfig', this.setServerConfig),
      [CMD_GAME.TABLE_STATUS]: on('gameServer.login.s2c.TableStatus', this.setTableStatus),
      [CMD_GAME.TABLE_STATUS_LIST]: on('gameServer.login.s2c.TableStatusList', ({ list, vipList }) => {
        this.setTableStatusList(list);
        this.setTableStatusVipList(vipList);
      }),
      [CMD_GAME.USER_INFO]: on('gameServer.login.s2c.UserInfo', (user) => this.onReceiveUserInfoResponse(user)),
      [CMD_GAME.USER_INFO_LIST]: on('gameServer.login.s2c.UserInfoViewPort', (page) =>
        this.onReceiveUserInfoViewPortResponse(page),
      ),
      [CMD_GAME.FREEGIFT]: on('gameServer.login.s2c.UserSitDown', this.setFreeGift),
    });
  }

  sendLoginRequest(behaviorFlags = 0, pageTableCount = 60) {
    GameConnection.send(CMD_GAME.LOGIN, 'gameServer.login.c2s.Login', {
      session: session.SessionId,
      machineID: SDKMgr.getDeviceId(),
      behaviorFlags,
      pageTableCount,
    });
  }

  /** A login by the device alone; nothing follows from its answer. */
  sendExchangeActivityRewardRequest(behaviorFlags: number, pageTableCount: number) {
    const device = { userID: 0, machineID: SDKMgr.getDeviceId(), behaviorFlags, pageTableCount };
    GameConnection.send(CMD_GAME.LOGIN_ANDROID, 'gameServer.login.c2s.AndroidLogin', device);
  }

  sendLogoutRequest = toGame(CMD_GAME.LOGOUT, 'gameServer.login.c2s.Logout');

  /** The server sends every page unasked. */
  sendUserInfoListRequest(_userInfoListIndex: number) {}

  /** The wanted user arrives as a `userInfo`. */
  sendUserInfoByChairIDListRequest(tableID: number, chairID: number) {
    const who = { tableID, chairID };
    GameConnection.send(CMD_GAME.USER_INFO_TO_CHAIR_ID, 'gameServer.login.c2s.UserInfoToChairID', who);
  }

  /** Asks for the online gift; the message's name says otherwise. */
  sendUserSitDown = toGame(CMD_GAME.FREEGIFT, 'gameServer.login.c2s.UserSitDown');

  clearUserInfoList() {
    this.setUserInfoList([]);
  }

  private onReceiveLoginResponse({ code, msg }: Read<'gameServer.login.s2c.Login'>) {
    if (code !== 0) this.loginResultCode = code;
    this.setLoginResult(code === 0);
    if (code !== 0) showTips(msg);
  }

  private onReceiveUserInfoResponse(user: RoomUserRecord) {
    this.setUserInfo(user);
    if (user.userID !== AccountInfo.userId) return;
    for (const { goodsID, goodsCount } of currencies(user)) GoodsInfoDataCache.setGoodsInfoByID(goodsID, goodsCount);
  }

  private onReceiveUserInfoViewPortResponse(page: Read<'gameServer.login.s2c.UserInfoViewPort'>) {
    const users = this.userInfoList ?? [];
    for (const user of page.list) {
      const known = users.find(({ userID }) => userID === user.userID);
      if (known) Object.assign(known, user);
      else users.push(user);
    }
    this.setUserInfoList(users);
    const { userInfoListIndex, userInfoListCount } = page;
    this.setUserInfoViewPort({ userInfoListIndex, userInfoListCount });
  }
}
export const RoomInfo = new RoomInfoModel();
