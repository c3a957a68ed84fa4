import { session } from '~/config/state';
import { bus } from '~/engine/events';
import { CMD_GAME } from '../../define/CMD_GAME';
import { currencies } from '../../define/goods';
import { SDKMgr } from '../../native/SDKMgr';
import type { Received } from '../../net/commands';
import { GameConnection, receive, STATUS_CONNECT_FAILURE, toGame } from '../../net/connections';
import { showTips } from '../../ui/screens';
import { AccountInfo, RC_INVALID_SESSION } from '../hall/AccountInfo';
import { GoodsInfoDataCache } from '../hall/GoodsInfoDataCache';
import { MAX_VIP } from '../hall/HallGoodsInfo';
import { gameModel } from '../model';
import type { RoomUserRecord } from './roomUsers';

declare module '~/engine/events' {
  interface Events {
    /** The room doesn't know the session any more. The listener is called when the platform has renewed or refused it. */
    sessionExpired: (isRenewed: boolean) => void;
  }
}

export type TableStatusRecord = Received<typeof CMD_GAME.TABLE_STATUS>;

const ANSWERS = {
  serverConfig: CMD_GAME.SERVER_CONFIG,
  tableStatus: CMD_GAME.TABLE_STATUS,
  /** The online gift. The room's countdown and the gift's panel update it in place. */
  FreeGift: CMD_GAME.FREEGIFT,
};

const ownIn = (users: RoomUserRecord[]) => users.find(({ userID }) => userID === AccountInfo.userId);

/**
 * Rooms may leave out the texts of the player that the hall has sent already. They may know a higher VIP level than this
 * client: the message about it was lost with the connection.
 */
function completeOwn(users: RoomUserRecord[]) {
  const own = ownIn(users);
  if (!own) return;
  own.signature ||= AccountInfo.underwrite;
  own.platformFace ||= AccountInfo.headFileMD5;
  const level = Math.min(own.memberOrder, MAX_VIP);
  if (level > AccountInfo.menberOrder) AccountInfo.setMenberOrder(level);
}

/** The login to a game server, and its messages about the whole room. */
class RoomInfoModel extends gameModel('RoomInfo', ANSWERS, () => ({
  loginResult: false,
  tableStatusList: [] as TableStatusRecord[],
  tableStatusVipList: [] as TableStatusRecord[],
  userInfo: null as RoomUserRecord | null,
  userInfoList: null as RoomUserRecord[] | null,
  logoutResult: false,
  UserInfoViewPort: null as { userInfoListIndex: number; userInfoListCount: number } | null,
  /** The code of the last refused login. */
  loginResultCode: 0,
})) {
  /** The session with which a refused login is tried again. */
  private renewed = '';
  /** The number of the socket whose login waits for a new session. */
  private renewingOn = 0;

  override init() {
    super.init();
    receive(GameConnection, {
      [CMD_GAME.LOGIN]: (answer) => this.onReceiveLoginResponse(answer),
      [CMD_GAME.LOGOUT]: ({ code }) => {
        if (code === 0) this.setLogoutResult(true);
      },
      [CMD_GAME.TABLE_STATUS_LIST]: ({ list, vipList }) => {
        this.setTableStatusList(list);
        this.setTableStatusVipList(vipList);
      },
      [CMD_GAME.USER_INFO]: (user) => this.onReceiveUserInfoResponse(user),
      [CMD_GAME.USER_INFO_LIST]: (page) => this.onReceiveUserInfoViewPortResponse(page),
    });
  }

  sendLoginRequest(behaviorFlags = 0, pageTableCount = 60) {
    GameConnection.send(CMD_GAME.LOGIN, {
      session: session.SessionId,
      machineID: SDKMgr.getDeviceId(),
      behaviorFlags,
      pageTableCount,
    });
  }

  /** Not needed: the server sends all pages by itself. */
  sendUserInfoListRequest(_userInfoListIndex: number) {}

  /** The answer is a `userInfo` message. */
  sendUserInfoByChairIDListRequest(tableID: number, chairID: number) {
    GameConnection.send(CMD_GAME.USER_INFO_TO_CHAIR_ID, { tableID, chairID });
  }

  /** Requests the online gift, despite its name. */
  sendUserSitDown = toGame(CMD_GAME.FREEGIFT);

  clearUserInfoList() {
    this.setUserInfoList([]);
  }

  private onReceiveLoginResponse(answer: Received<typeof CMD_GAME.LOGIN>) {
    const { code, msg } = answer;
    if (code === RC_INVALID_SESSION && session.MyUserInfo.loginSign && session.SessionId !== this.renewed) {
      this.renewSession(answer);
      return;
    }
    this.renewed = '';
    if (code === 0) GameConnection.confirmLogin();
    else this.loginResultCode = code;
    this.setLoginResult(code === 0);
    if (code !== 0) showTips(msg || (code === RC_INVALID_SESSION ? '登录已失效，请重新登录' : ''));
  }

  /** Whether the login was refused, and will be tried again with a new session. */
  get isRenewing() {
    return this.renewingOn === GameConnection.attempts;
  }

  private renewSession(refusal: Received<typeof CMD_GAME.LOGIN>) {
    this.renewingOn = GameConnection.attempts;
    bus.fire('sessionExpired', (isRenewed) => {
      // A new connection has its own login.
      if (!this.isRenewing) return;
      this.renewingOn = 0;
      this.renewed = session.SessionId;
      if (!isRenewed) this.onReceiveLoginResponse(refusal);
      else if (GameConnection.isConnected()) this.sendLoginRequest();
      // The server has closed the connection after its refusal.
      else if (GameConnection.socketStatus === STATUS_CONNECT_FAILURE) GameConnection.reConnect();
    });
  }

  private onReceiveUserInfoResponse(user: RoomUserRecord) {
    completeOwn([user]);
    this.setUserInfo(user);
    this.countOwn([user]);
  }

  private onReceiveUserInfoViewPortResponse(page: Received<typeof CMD_GAME.USER_INFO_LIST>) {
    const users = this.userInfoList ?? [];
    completeOwn(page.list);
    for (const user of page.list) {
      const known = users.find(({ userID }) => userID === user.userID);
      if (known) Object.assign(known, user);
      else users.push(user);
    }
    this.setUserInfoList(users);
    const { userInfoListIndex, userInfoListCount } = page;
    this.setUserInfoViewPort({ userInfoListIndex, userInfoListCount });
    this.countOwn(page.list);
  }

  /** Some servers tell the player's coins only in the list of users. */
  private countOwn(users: RoomUserRecord[]) {
    const own = ownIn(users);
    for (const goods of own ? currencies(own) : [])
      if (!GoodsInfoDataCache.isSeatCount(goods)) GoodsInfoDataCache.setGoodsInfoByID(goods.goodsID, goods.goodsCount);
  }

  // For callers outside the game: the phone app, host pages and the console

  /** A login by device id only. Its answer changes nothing. */
  sendExchangeActivityRewardRequest(behaviorFlags: number, pageTableCount: number) {
    GameConnection.send(CMD_GAME.LOGIN_ANDROID, {
      userID: 0,
      machineID: SDKMgr.getDeviceId(),
      behaviorFlags,
      pageTableCount,
    });
  }

  sendLogoutRequest = toGame(CMD_GAME.LOGOUT);
}
export const RoomInfo = new RoomInfoModel();
