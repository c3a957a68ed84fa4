/** Which system the client believes to run on: always told, never sniffed. */
type System = 'android' | 'ios' | 'browser';

/** The page of `npm start` is told the ports of the practice servers, which are on the machine that it comes from. */
const practice = globalThis.document?.getElementById('practice')?.textContent;
const { webPort, hallPort }: Record<'webPort' | 'hallPort', number> = practice
  ? JSON.parse(practice)
  : { webPort: 22080, hallPort: 22001 };
const host = globalThis.location?.hostname || 'localhost';

/**
 * What differs from one installation to the next. These are the development values, which also hold for the practice
 * servers; a production build brings its own as JSON in `VITE_SETTINGS`.
 */
const development = {
  system: 'browser' as System,
  /** Inside the native shell, whose bridge then answers. */
  isNative: false,
  IS_DEVELOPMENT: true,
  /** Writes everyday lines and whole records to the log, not only problems. */
  IS_SHOW_LOG: false,
  /** A WeChat purchase becomes a test payment that the practice servers complete. */
  IS_DEBUG_SHOP: true,
  /** Mixes invented winners into the broadcast line (on Android only). */
  inventedBroadcasts: true,
  /** The payment channel of this build: 0 lets the player choose. */
  ch_Default: 0,
  /** Hides money features and the tutorial while a store reviews the app. */
  OnlineConfig_review: 'off' as 'on' | 'off',

  socketScheme: 'ws' as 'ws' | 'wss',
  httpType: 'http://' as 'http://' | 'https://',
  /** Host and port of the web platform. */
  serverHost: `${host}:${webPort}`,
  loginHost: host,
  updateHost: `${host}:${webPort}`,
  /** The test environments that five taps on the login scene's logo switch between; without them the taps do nothing. */
  testServers: null as Record<'data' | 'development', { serverHost: string; loginHost: string }> | null,
  /** Port of the hall server. */
  ServerPort: hallPort,
  /** Added to a listed game server's port. */
  roomPortOffset: 20000,

  /** Where the players of old app versions reach customer service; the address holds the key for its chat. */
  customerService: `http://${host}:${webPort}/chat.html?k=00000000000000000000000000000000&wp=1`,
  /** The WeChat account of the customer service, which players copy. */
  customerWechat: 'skyservice',
  /** Host of the avatar upload. */
  iconHost: '',
  /** The open platform that knows a WeChat user's name and picture. */
  wechatApi: `http://${host}:${webPort}`,
  /** What the SDKs on the native side and those of distribution channels know the game by; never logged or shown. */
  wechatAppId: 'wx0000000000000000',
  monitorAppId: '10000',
  monitorAppName: 'planegame',
  gismAppId: '100000',
  huoSdkAppId: '1000',
  quickSdkProductCode: '00000000000000000000000000000000',
  quickSdkProductKey: '00000000',

  /** Signs service requests; never sent, logged or shown. */
  APP_KEY: '738f51b1b13e3553823a0266cc21079d',
  /** Signs form posts; never sent, logged or shown. */
  Md5_key: 'yi9xlce31mnrfg44mhl1jurxjngfewxb',
  /** Serial in the head of every frame. */
  SN: '9f8a007c419d7c794935bebe7a900703',
  /** The byte that stands for each byte 0 to 255 of a frame, two hexadecimal digits each. */
  byteMap:
    '0f2747afc7046b2a3a5d9a68c9c62512d9235b15193113ad831b951f53918c89620878beb611227f2dcd297acb017339' +
    '43026d5410d1ba88858218de8099b3f969057ee2464e031a216338c133ae4487b1db4c3fa0fa79a8c2411451f60b9b06' +
    '90bff3e9457c8ba4e7d4a796cfee4236bd574de1766ca3aa2b173bc89e676f5597dcd71c9fc3d8ed606a84d032eb493e' +
    'f2ffb016ec8d7b58a1e026f448bc35bba5b4eaf870fb5ff7e3f12f8f8a5c24072ce5ce1efc374aabb828a9b781b56575' +
    '6ec598660c1df5cc095677d2a25a940a8e4befdae69d72ca860de42052503461c0d530e874a6d6930e7ddf4ffd9c92ac' +
    '403cb9595ec4b200ddf07164fe2ed33d',
};

type Settings = typeof development;
const given: Partial<Settings> = JSON.parse(import.meta.env?.VITE_SETTINGS || '{}');
export const settings: Settings = { ...development, ...given };

/** "On Android" is true in the native app and for whoever plays its part; a phone's browser is `browser`. */
export const isAndroid = () => settings.system === 'android';
export const isIos = () => settings.system === 'ios';
/** A store is reviewing the app: money features and the tutorial stay out of sight. */
export const isReviewed = () => settings.OnlineConfig_review === 'on';
