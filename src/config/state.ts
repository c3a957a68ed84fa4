import { ofPlayer } from '~/engine/observable';
import { version } from '../../package.json';
import { settings } from './settings';

/**
 * Values that many modules write. `undefined` means "not set yet", which is not the same as false: the online
 * configuration may still be loading.
 */

/** The signed-in player's account on the web platform, in memory only. `AccountInfo` is his account in the hall. */
export const newUserInfo = () => ({
  pid: 0,
  /** How he signed in: 1 as a guest or by SMS code, 2 with a password, 3 with WeChat or a new account. */
  loginType: 0,
  phoneNumber: '',
  loginSign: '',
  /** His account at WeChat, if he signed in with it. */
  wechatAccount: '',
  account: '',
  isRealName: false,
  age: 0,
  loginTime: 0,
  /** 2 when the login scene must ask for the real-name check. */
  card_no_switch: 0,
  /** 1 when the login scene keeps players under 18 out. */
  open_position: 0,
});
export type UserInfo = ReturnType<typeof newUserInfo>;

/** The platform sends "0" for no phone. */
export const hasPhone = ({ phoneNumber }: Pick<UserInfo, 'phoneNumber'>) => !['', '0'].includes(phoneNumber);

/** The `loginType` of a player who signed in with WeChat. */
export const WECHAT = 3;

/** The signed-in player. */
const signedIn = ofPlayer(() => ({
  MyUserInfo: newUserInfo(),
  /** Sent with requests to the web platform; a placeholder until somebody signs in. */
  SessionId: '1000',
  WX_HEAD_URL: '',
  /** The account's last login on this device was at least a day ago. */
  firstLogin: false,
  /** The hall refused the session, and the game is signing in again by itself. */
  isSecondSignIn: false,
  /** The tutorial is still to be played. */
  isNewPlayer: false,
}));

/** The installation, and its signed-in player. */
export const session = Object.assign(signedIn, {
  imei: '',
  APP_ID: 1888,
  APP_CHANNEL: 'qb01',
  appJsVersion: version,
  /** The player who sent the invitation, and the channel that it came through. */
  PARENT_ID: 0,
  SHARE_CHANNEL: '',
  /** The game may sign the player in by itself. False once he has left the hall. */
  isFastLogin: true,
  /** The next visit to the hall comes right after a login: some popups open only then. */
  popViewFromLogin: false,
});

/**
 * Makes a callback that does nothing once somebody else has signed in, or the player has left: an answer that comes
 * late must not change the next one.
 */
export function forPlayer<A extends unknown[]>(act: (...args: A) => void): (...args: A) => void {
  const { MyUserInfo } = session;
  return (...args) => {
    if (session.MyUserInfo === MyUserInfo) act(...args);
  };
}

/** An answer of "/onlineconfig.php"; other screens read further fields of it. */
export interface OnlineConfig {
  code: number | string;
  msg?: string;
  content?: string;
  [field: string]: unknown;
}

/** What the web platform allows the signed-in player. */
const allowed = ofPlayer(() => ({
  /** Vouchers can be exchanged for money. */
  exchange: undefined as boolean | undefined,
}));

/** Switches that the web platform sends at the start, and those of the player. */
export const online = Object.assign(allowed, {
  /** Bits: 1 WeChat, 2 Alipay, 4 the third channel. */
  payChannel: undefined as number | undefined,
  isStopService: undefined as boolean | undefined,
  isUpdateCDN: undefined as boolean | undefined,
  stopTips: undefined as string | undefined,
  serverMsg: undefined as OnlineConfig | undefined,
  /** The last notice that was fetched. */
  GonggaoContent: '',
});

/** The hall servers that connections go to. */
export const hosts = {
  FIXED_IP_ADRESS: settings.loginHost,
  ServerHost: settings.loginHost,
};

/** Values of `enterGameType`: where the player returns to when he leaves a room. */
export const HALL = 0;
export const ENVELOPE_HALL = 1;

/** Values that outlast one visit to the hall or to a room. */
export const game = ofPlayer(() => ({
  /** Where the player entered the room from: `HALL` or `ENVELOPE_HALL`. */
  enterGameType: undefined as number | undefined,
  isVipRoom: false,
  gameExitAgainEnter: false,
  gameExitAgainEnterToHigh: false,
  PlayerChairId: 0,
  /** 1 while rescue coins remain for today. */
  isShowJiu: 1,
  /** Vouchers won during this visit to a room. */
  getHongBao: 0,
  /** The tutorial's envelope was opened, and its popup is closed. */
  isHongbaoGet: false,
  /** How many shots fill an envelope, and how many of them are still missing. */
  PaoCount: 0,
  needPaoCount: 1,
  bautoFirechange: undefined as number | undefined,
  changePayBtnClickNum: 0,
}));

/** Order numbers of popups, and of what lies above them. */
export const POP_LAYER_ZORDER = 100;
export const TOP_LAYER_ZORDER = 1001;
