import { isReviewed } from '~/config/settings';
import { session } from '~/config/state';
import { clock, type Timer } from '~/engine/clock';
import { bus } from '~/engine/events';
import { CMD_HALL } from '../../define/CMD_HALL';
import { currencies, type GoodsCount, goodsList } from '../../define/goods';
import { SDKMgr } from '../../native/SDKMgr';
import type { ToServer } from '../../net/commands';
import { HallConnection, receive, toHall } from '../../net/connections';
import type { Read, Sent } from '../../net/ProtoBuilder';
import { showTips } from '../../ui/screens';
import { roomUsers } from '../game/roomUsers';
import { hallModel } from '../model';
import { MAX_VIP } from './HallGoodsInfo';

type LoginSuccess = Read<'loginServer.login.s2c.LoginSuccess'>;
export type SkinInfo = Read<'loginServer.extern.s2c.SkinInfo'>;

/** The id of this game on the servers. */
const KIND_ID = 2010;

/** Fired to request a new session for the current player from the web platform. */
export const SIGN_IN_AGAIN = 'quickstartLogin';

declare module '~/engine/events' {
  interface Events {
    [SIGN_IN_AGAIN]: undefined;
    /**
     * The hall has refused a login, for whatever reason. Scenes close the connection then: if the hall did it first, it
     * would look like a loss.
     */
    loginRefused: undefined;
  }
}

/** The hall doesn't know the session, or no longer. */
export const RC_INVALID_SESSION = 1;
const RC_INTERAL_DB_ERROR = 2;
/** The hall still keeps an earlier connection of the player. */
export const RC_ALREADY_LOGIN = 8;

/** A session that ends within these seconds is short. */
const SHORT = 5;
/** After this many short sessions in a row, another device must be using the account. */
const MOST_SHORT = 3;

/** Success in the answers about the profile. */
const RC_OK = 1;
const accepted =
  (apply: () => void) =>
  ({ code }: { code: number }) => {
    if (code === RC_OK) apply();
  };

/** The signed-in player's account in the hall. */
class AccountInfoModel extends hallModel('AccountInfo', { useSkinInfo: CMD_HALL.USE_SKIN }, () => ({
  userId: 0,
  /** The id that players see. */
  gameId: 0,
  nickName: '',
  /** The signature, a text. */
  underwrite: '',
  faceId: 0,
  /** The address of the player's picture on the platform. */
  headFileMD5: '',
  gender: 0,
  /** The VIP level, 0 to 9. */
  menberOrder: 0,
  isRegister: false,
  /** Whether the one free change of the nickname is used up. */
  isChangeNickName: false,
  /** The cannon's highest multiple at the login. */
  MaxPaoLv: 0,
  useSkinID: 0,
  /** The whole record of the login. Only its tutorial step and multiple are updated later. */
  userInfoAccount: null as LoginSuccess | null,
  isNickNameValid: true,
  updateNickName: { code: 0, msg: '' },
  /** The code of the last answer to a new signature. */
  updateSignature: 0,
  /** Whether a phone number is bound. */
  bindingInfo: false,
  platformUserId: 0,
  /** The balances, copied from `GoodsInfoDataCache`. */
  score: 0,
  gift: 0,
  present: 0,
  gunLeavel: 0,
  /** Null until the first answer. */
  SkinInfo: null as SkinInfo[] | null,
  useSkinInfo: { code: 0, msg: '' },
  /** The steps of the online gift, in order. */
  freeGiftList: [] as Read<'loginServer.login.s2c.OnlineItem'>[],
  /** The code of the last login that was refused for good. */
  loginResult: 0,
  /** Set when somebody signs in to this account elsewhere, which ends the session here. */
  isElsewhere: false,
  /** How many sessions in a row were short, of those that the game has renewed by itself. */
  shortSessions: 0,
  // The values of the last request. They are applied when the hall accepts them.
  temFaceID: 0,
  temSignature: '',
  temNickName: '',
  temGender: 0,
  temPlatformFace: '',
  /** The reward for verifying the name. */
  realNameGift: [] as GoodsCount[],
  /** The inviter that the hall already knows. */
  namedInviter: 0,
})) {
  /** Runs until the next lent skin expires. */
  private skinEnd?: Timer;

  override init() {
    super.init();
    receive(HallConnection, {
      [CMD_HALL.LOGIN]: ({ code, msg, data }) => {
        if (code !== 0) this.onLoginRefused(code, msg);
        else if (data) this.onLoggedIn(data);
      },
      [CMD_HALL.LOGOUT]: () => this.setIsElsewhere(true),
      [CMD_HALL.CHANGE_FACEID]: ({ code }) => {
        if (code === RC_OK) {
          roomUsers.mine.faceID = this.temFaceID;
          showTips('修改头像成功');
        }
        // The player's selection shows the new picture already. If it was refused, this restores the old one.
        this.setFaceId(roomUsers.mine.faceID);
      },
      [CMD_HALL.CHANGE_SIGNATURE]: ({ code }) => {
        if (code === RC_OK) {
          roomUsers.mine.signature = this.temSignature;
          this.setUnderwrite(this.temSignature);
        }
        this.setUpdateSignature(code);
      },
      [CMD_HALL.CHANGE_GENDER]: accepted(() => {
        roomUsers.mine.gender = this.temGender;
        this.setGender(this.temGender);
      }),
      [CMD_HALL.CHANGE_PLATFORM_FACE]: accepted(() => {
        roomUsers.mine.platformFace = this.temPlatformFace;
        this.setHeadFileMD5(this.temPlatformFace);
      }),
      [CMD_HALL.SETBINDINGINFO]: accepted(() => this.setBindingInfo(true)),
      [CMD_HALL.CHANGE_NICK_NAME]: (answer) => {
        if (answer.code === RC_OK) {
          roomUsers.mine.nickName = this.temNickName;
          this.setIsChangeNickName(true);
          this.setNickName(this.temNickName);
        }
        this.setUpdateNickName(answer);
      },
      [CMD_HALL.CHECK_NICK_NAME]: ({ code }) => this.setIsNickNameValid(code === RC_OK),
      [CMD_HALL.GET_GUNLEAVE]: ({ multiple }) => {
        // Without it the player still has the multiple of his login: 0 would open no room to him.
        if (!multiple) return;
        if (this.userInfoAccount) this.userInfoAccount.multiple = multiple;
        this.setGunLeavel(multiple);
      },
      [CMD_HALL.REAL_NAME_GIFT]: ({ itemList, ...purse }) =>
        this.setRealNameGift([...currencies(purse), ...goodsList(itemList)]),
      [CMD_HALL.SKIN_INFO]: ({ list }) => this.onSkins(list),
      [CMD_HALL.FREE_GIFT_INFO]: ({ list }) => this.setFreeGiftList(list),
    });
  }

  /** Whether a change of goods or of the VIP level is the player's. A server may leave out his id. */
  isMe(userId: number) {
    return !userId || userId === this.userId;
  }

  /** The usual login. Its message is the same as that of the next method. */
  sendSimulatorLoginRequest(nickName: string) {
    HallConnection.sendOther(CMD_HALL.LOGIN, loginFields(nickName));
  }
  sendLoginRequest(nickName: string) {
    HallConnection.send(CMD_HALL.LOGIN, loginFields(nickName));
  }

  sendChangeFaceIdRequest(faceID: number) {
    this.temFaceID = faceID;
    HallConnection.send(CMD_HALL.CHANGE_FACEID, { faceID });
  }

  sendChangeSignatureRequest(signature: string) {
    this.temSignature = signature;
    HallConnection.send(CMD_HALL.CHANGE_SIGNATURE, { signature });
  }

  /** `isScoreCharged`: the change costs coins. */
  sendChangeNickNameRequest(nickName: string, isScoreCharged = false) {
    this.temNickName = nickName;
    const fields = { nickName, isScoreCharged };
    HallConnection.send(CMD_HALL.CHANGE_NICK_NAME, fields);
  }

  sendCheckNickNameRequest(nickName: string) {
    HallConnection.send(CMD_HALL.CHECK_NICK_NAME, { nickName });
  }

  sendSetPlatformFaceRequest(platformFace: string) {
    this.temPlatformFace = platformFace;
    HallConnection.send(CMD_HALL.CHANGE_PLATFORM_FACE, { platformFace });
  }

  sendGetGunLeave = toHall(CMD_HALL.GET_GUNLEAVE);
  sendIntoSkinInfo = toHall(CMD_HALL.SKIN_INFO);

  sendUseSkinInfo(id: number) {
    HallConnection.send(CMD_HALL.USE_SKIN, { id });
  }

  /** Requests the steps of the online gift. */
  sendNoParam = toHall(CMD_HALL.FREE_GIFT_INFO);

  /** Sets the single fields first, and the whole record last. */
  private onLoggedIn(account: LoginSuccess) {
    this.countSession();
    session.isSecondSignIn = false;
    this.loginResult = 0;
    HallConnection.confirmLogin();
    account.nickName ||= `ID_${account.userID}`;
    account.memberOrder = Math.min(account.memberOrder, MAX_VIP);
    if (account.userID === this.userId) {
      // After a lost connection, the hall may leave out what it has said before.
      account.signature ||= this.underwrite;
      account.platformFace ||= this.headFileMD5;
      account.skinID ||= this.useSkinID;
    }

    this.setUserId(account.userID);
    this.setGameId(account.gameID);
    this.setNickName(account.nickName);
    this.setUnderwrite(account.signature);
    this.setFaceId(account.faceID);
    this.setHeadFileMD5(account.platformFace);
    this.setGender(account.gender);
    this.setMenberOrder(account.memberOrder);
    this.setIsRegister(account.isRegister);
    this.setIsChangeNickName(account.isChangeNickName);
    this.setMaxPaoLv(account.multiple);
    this.setUseSkinID(account.skinID);

    SDKMgr.getSDK('GismSDK')?.stratGame();
    SDKMgr.getSDK('monitor')?.userRegister();
    SDKMgr.getSDK('live800')?.kfLoginOut();
    SDKMgr.getSDK('BaiduHelper')?.logAction('REGISTER', 'userId', account.userID);
    this.setUserInfoAccount(account);
    this.sendNoParam();
  }

  /** Counts each renewed session as short until it has lasted. */
  private countSession() {
    if (session.isSecondSignIn) this.shortSessions++;
    if (!this.shortSessions) return;
    const { attempts } = HallConnection;
    clock.after(SHORT, () => {
      if (HallConnection.isIn && HallConnection.attempts === attempts) this.shortSessions = 0;
    });
  }

  /** Requests the skins again when the next lent one expires, since the hall then chooses another. */
  private onSkins(list: SkinInfo[]) {
    const left = list.map(({ skinTimeLeft }) => skinTimeLeft).filter((seconds) => seconds > 0);
    this.skinEnd?.cancel();
    // A player who is not signed in by then gets the list when he comes back.
    const ask = () => HallConnection.isIn && this.sendIntoSkinInfo();
    if (left.length) this.skinEnd = clock.after(Math.min(...left) + 1, ask);
    const worn = list.find(({ isUseSkin }) => isUseSkin);
    if (worn && worn.id !== this.useSkinID) this.setUseSkinID(worn.id);
    this.setSkinInfo(list);
  }

  /**
   * A new session may help against an expired one or a failing database. The platform is asked for one, once for each
   * sign-in of the player. All other refusals are shown to him, unless the hall only hasn't noticed yet that he had lost
   * his connection.
   */
  private onLoginRefused(code: number, msg: string) {
    bus.fire('loginRefused');
    // Some halls don't report the other device. Without an end, both would throw each other out for ever.
    if (code === RC_INVALID_SESSION && this.shortSessions >= MOST_SHORT) {
      this.setIsElsewhere(true);
      return;
    }
    const isCurable = code === RC_INVALID_SESSION || code === RC_INTERAL_DB_ERROR;
    if (isCurable && !session.isSecondSignIn && session.MyUserInfo.loginSign) {
      session.isSecondSignIn = true;
      bus.fire(SIGN_IN_AGAIN);
      return;
    }
    session.isSecondSignIn = false;
    // A table tries again and again while the player goes on, so he reads each reason only once.
    const isOldNews = this.userInfoAccount && [RC_ALREADY_LOGIN, this.loginResult].includes(code);
    if (!isOldNews) showTips(msg || `登录失败,错误码:${code}`);
    this.setLoginResult(code);
  }

  // For callers outside the game: the phone app, host pages and the console

  sendChangeGenderRequest(gender: number) {
    this.temGender = gender;
    HallConnection.send(CMD_HALL.CHANGE_GENDER, { gender });
  }

  sendSetBindingInfo = toHall(CMD_HALL.SETBINDINGINFO);

  sendChangeVersionStatus(isLowVersion = true) {
    HallConnection.send(CMD_HALL.VERSION_STATUS, { isLowVersion });
  }

  sendRequestDownlaodVersionReward = toHall(CMD_HALL.DOWNLOAD_VERSION_REWARD);
}
export const AccountInfo = new AccountInfoModel();

function loginFields(nickName: string): Sent<ToServer[typeof CMD_HALL.LOGIN]> {
  const oaid = SDKMgr.getSDK('Oaid');
  AccountInfo.namedInviter = session.PARENT_ID;
  return {
    session: session.SessionId,
    nickName,
    machineID: SDKMgr.getDeviceId(),
    kindID: [KIND_ID],
    scoreTag: isReviewed(),
    appID: session.APP_ID,
    appChannel: session.APP_CHANNEL,
    appVersion: SDKMgr.getAppVersion(),
    language: 3,
    oaid: oaid?.getOaid() ?? '',
    aaid: oaid?.getAaid() ?? '',
    parentID: session.PARENT_ID,
    shareChannel: session.SHARE_CHANNEL,
  };
}
