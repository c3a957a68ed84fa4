/** The system that the game runs on. It is always a setting, never detected. */
type System = 'android' | 'ios' | 'browser';

/** Settings without a default: each installation must give them. `practice.json` has those of the practice servers. */
interface Installation {
  /** Host and port of the web platform. */
  serverHost: string;
  /** Host of the hall and of the rooms, which have ports of their own. */
  loginHost: string;
  /** The customer service's chat page, which opens in the system's browser. The address holds the key for the chat. */
  customerService: string;
  /** The customer service's WeChat account, which players copy. */
  customerWechat: string;

  /** Signs service requests; never sent, logged or shown. */
  APP_KEY: string;
  /** Signs form posts; never sent, logged or shown. */
  Md5_key: string;
  /** Serial number in the head of every message frame. */
  SN: string;
  /** The byte that replaces each byte (0 to 255) of a message frame, as two hexadecimal digits each. */
  byteMap: string;
}

/** Settings with a default, which an installation may change. */
export const defaults = {
  system: 'browser' as System,
  /** The game runs inside a phone app, and calls its functions. */
  isNative: false,
  IS_DEVELOPMENT: false,
  /** Writes debug lines and whole records to the log, not only problems. */
  IS_SHOW_LOG: false,
  /** A WeChat purchase becomes a test payment that the practice servers complete. */
  IS_DEBUG_SHOP: false,
  /** Mixes invented winners into the broadcast line (on Android only). */
  inventedBroadcasts: true,
  /**
   * The payment channel of this build. 0 lets the player choose between apps on his phone, which only the Android app can
   * open. A build for browsers needs 5, which opens the payment page of the web platform.
   */
  ch_Default: 0,
  /** Hides money features and the tutorial while a store reviews the app. */
  OnlineConfig_review: 'off' as 'on' | 'off',

  /** For connections to the hall and the rooms. */
  socketScheme: 'wss' as 'ws' | 'wss',
  /** For requests to the web platform. */
  httpType: 'https://' as 'http://' | 'https://',
  /** The test environments that five taps on the login scene's logo switch between; without them the taps do nothing. */
  testServers: null as Record<'data' | 'development', { serverHost: string; loginHost: string }> | null,
  /** Port of the hall server. */
  ServerPort: 22001,
  /** Added to a listed game server's port. */
  roomPortOffset: 20000,
  /** Host of the avatar upload. */
  iconHost: '',

  /**
   * Where the Android app gets a WeChat user's name and picture. This host has to allow the page's origin, and the
   * content policy has to name it: see the README.
   */
  wechatApi: '',
  /** Ids of the game for the SDKs of phone apps and distribution channels; never logged or shown. */
  wechatAppId: '',
  monitorAppId: '',
  monitorAppName: '',
  gismAppId: '',
  huoSdkAppId: '',
  quickSdkProductCode: '',
  quickSdkProductKey: '',
};

export type Settings = Installation & typeof defaults;
