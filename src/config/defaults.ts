/** Which system the client believes to run on: always told, never sniffed. */
type System = 'android' | 'ios' | 'browser';

/** What nobody can guess, so that each installation says it. `practice.json` does for the practice servers. */
interface Own {
  /** Host and port of the web platform. */
  serverHost: string;
  /** Host of the hall and of the rooms, which have ports of their own. */
  loginHost: string;
  /** The page on which the customer service answers; the address holds the key for its chat. */
  customerService: string;
  /** The WeChat account of the customer service, which players copy. */
  customerWechat: string;

  /** Signs service requests; never sent, logged or shown. */
  APP_KEY: string;
  /** Signs form posts; never sent, logged or shown. */
  Md5_key: string;
  /** Serial in the head of every frame. */
  SN: string;
  /** The byte that stands for each byte 0 to 255 of a frame, two hexadecimal digits each. */
  byteMap: string;
}

/** What holds unless the installation says otherwise. */
export const defaults = {
  system: 'browser' as System,
  /** Inside the native shell, whose bridge then answers. */
  isNative: false,
  IS_DEVELOPMENT: false,
  /** Writes everyday lines and whole records to the log, not only problems. */
  IS_SHOW_LOG: false,
  /** A WeChat purchase becomes a test payment that the practice servers complete. */
  IS_DEBUG_SHOP: false,
  /** Mixes invented winners into the broadcast line (on Android only). */
  inventedBroadcasts: true,
  /** The payment channel of this build: 0 lets the player choose. */
  ch_Default: 0,
  /** Hides money features and the tutorial while a store reviews the app. */
  OnlineConfig_review: 'off' as 'on' | 'off',

  /** Of the hall and the rooms. */
  socketScheme: 'wss' as 'ws' | 'wss',
  /** Of the web platform. */
  httpType: 'https://' as 'http://' | 'https://',
  /** The test environments that five taps on the login scene's logo switch between; without them the taps do nothing. */
  testServers: null as Record<'data' | 'development', { serverHost: string; loginHost: string }> | null,
  /** Port of the hall server. */
  ServerPort: 22001,
  /** Added to a listed game server's port. */
  roomPortOffset: 20000,
  /** Host of the avatar upload. */
  iconHost: '',

  /** The open platform that knows a WeChat user's name and picture: the Android app asks it. */
  wechatApi: '',
  /** What the SDKs on the native side and those of distribution channels know the game by; never logged or shown. */
  wechatAppId: '',
  monitorAppId: '',
  monitorAppName: '',
  gismAppId: '',
  huoSdkAppId: '',
  quickSdkProductCode: '',
  quickSdkProductKey: '',
};

export type Settings = Own & typeof defaults;
