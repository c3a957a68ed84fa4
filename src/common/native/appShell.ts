// All that the game asks of the phone app it runs in, and all that the app may call: a native side is written from here.
// Only apps of a distribution channel bring more, its SDK: see `shell.ts`.

/**
 * What the app brings. It sets the global `appShell` before the page's program begins. All of it may be missing, and what
 * throws costs that one call: the game names it in the log and goes on.
 */
export interface AppShell {
  /**
   * Calls a method of `AndroidMethods` or `IosMethods` and gives its text, if it has one, at once: a promise is no answer.
   * What happens later is told by a callback. Android also gets the signature, like "(Ljava/lang/String;I)V", which tells
   * overloads apart. A method that isn't there throws.
   */
  call?(className: string, method: string, args: NativeValue[], signature?: string): unknown;
  /** Replaces the game's files by newer ones, without a new app. */
  assets?: NativeAssets;
  /** Knows which link led to the installation. */
  attribution?: InstallAttribution;
  /** Puts a file into the app's own folder and gives its path. */
  saveFile?(name: string, bytes: Uint8Array): string | Promise<string>;
  /** Opens an address outside the game: payment pages, downloads. Without it the page opens a window. */
  openAddress?(url: string): void;
  /** Ends the app. Without it whoever must not go on stays with the question. */
  endApp?(): void;
}

declare global {
  var appShell: AppShell | undefined;
}

export type NativeValue = string | number | boolean;

/** Nothing at once: the app calls this of `AppCallbacks` when it is over. */
type CallsBack<Name extends keyof AppCallbacks> = ReturnType<AppCallbacks[Name]>;

/** The static methods of the Android app, by class. What it has depends on its version: 1.0.8 has all of them. */
export interface AndroidMethods {
  'com/example/app/AppActivity': {
    /** Such as "1.0.8". */
    getAppVersionName(): string;
    /** The distribution channel and the app's id, such as "qb01_1888". */
    getChannel(): string;
    /** Prepares WeChat's SDK for an app id, each time anew: a payment may need another than the sign-in. */
    wxInit(appId: string): void;
    /** Pays the order that the payment service signed. The hall server tells the game of it. */
    aliPay(order: string): CallsBack<'ALiPayCallback'>;
    /** Asks the player for his Alipay account, to pay out to. */
    authV2(authorisation: string): CallsBack<'authCallback'>;
    /** Puts a picture from the app's own folder into the phone's album. From 1.0.6 on. */
    saveTextureToLocal(path: string): CallsBack<'saveTextureCallback'>;
    /** Opens the customer service's chat for a player, as JSON. From 1.0.3 on. */
    openqiyuKF(player: string): void;
    /** The chat forgets the player. */
    loginOutKf(): void;
    consultService(): void;
  };
  'com/example/app/ToolUtil': {
    /**
     * Comes once for each callback, at the start: by which script the page is told. With "SDKMgr.getSDK('wechat').loginCallback" the
     * app has the page run "SDKMgr.getSDK('wechat').loginCallback('0')".
     */
    registerCall(name: keyof AppCallbacks, script: string): void;
    /** What the device is known by, always the same. */
    getDeviceId(): string;
    /** The channel alone: asked up to 1.0.2. */
    getChannel(): string;
    vibrate(milliseconds: string): void;
    setClipboard(text: string): void;
    getClipboard(): string;
    /** Copies the text and opens WeChat. */
    jumpWechatAndCopy(text: string): void;
  };
  'com/example/app/wechat/WeChat': {
    /** Asks the player whether WeChat may name him. */
    wxLogin(): CallsBack<'wxLoginCallback'>;
    /** The code that he was given for it. */
    getCode(): string;
    /** Pays an order, as JSON. The hall server tells the game of it. */
    wechatPay(order: string): void;
    /** Pays on a page of a mini program. From 1.0.8 on. */
    miniAppPay(page: string, appId: string): void;
  };
  /** Videos that the player is rewarded for. */
  'com/example/app/ttapi/TTGameRewardVideo': {
    initLoad(): void;
    showRewardVideoAd(): CallsBack<'rewardCallback'>;
  };
  /** Names of the device for advertisers. */
  'com/example/app/OaidHelper': { getOaid(): string; getVaid(): string; getAaid(): string };
  // What follows hears of players, and of their payments in yuan, only in apps of the channel that wants to know.
  /** Channels with "kuaishou" in their name. */
  'com/example/app/Monitor': {
    initSDK(appId: string, appName: string): void;
    userRegister(userId: string): void;
    onPay(price: string): void;
    onOrderPayed(price: number): void;
  };
  /** "uc". */
  'com/example/app/GISMSDK/gism': {
    initSDK(appId: string, appName: string): void;
    onStartApp(): void;
    onExitApp(): void;
    /** A new account: "visitor" or "account". */
    onCreat(kind: string): void;
  };
  'com/example/game/GISMSDK/gism': { onGamePay(payId: number, price: number): void };
  /** "toutiao". The price may be an `I` or an `F`. */
  'com/example/app/RangersApp/RangersAppInfo': {
    onCreat(kind: string): void;
    onGamePay(payId: string, price: number): void;
  };
  /** "baidu", from 1.0.7 on. A purchase is told in fen. */
  'com/example/app/BaiduHelper': { baiduLogAction(type: string, key: string, value: number): void };
}

/** The class methods of the iOS app. Nobody tells it the scripts of its callbacks: they stand at `AppCallbacks`. */
export interface IosMethods {
  AppController: {
    /** Such as "1.0.8". */
    getAppVersionName(): string;
    /** Puts a picture from the app's own folder into the phone's album. */
    'saveTextureToLocal:'(path: string): CallsBack<'saveTextureCallback'>;
  };
  IAPManager: {
    /** Buys a product of the store, such as "payitem_22", for a player of the web platform. */
    'testShow:andPID:'(product: string, pid: string): CallsBack<'AppleCallBack'>;
  };
}

/**
 * What the app has the page run, from its `DOMContentLoaded` on; what comes before the game can show it waits. An answer
 * counts once.
 */
export interface AppCallbacks {
  /** 0: the player agreed, -1: it failed, -2: he refused. */
  wxLoginCallback(result: number | string): void;
  /** How sharing in WeChat ended. Like the next two it is only written to the log. */
  wxShareCallback(result: number | string, openId?: string): void;
  /** Who invited the player, as JSON with his `userid`. What counts is told by `InstallAttribution`. */
  openInstallCallback(result: number | string, data?: string): void;
  ALiPayCallback(result: number | string): void;
  /** The player's account at Alipay; none when he refused. */
  authCallback(openId?: string): void;
  /** 1: the player saw the whole video. */
  rewardCallback(result: number | string): void;
  /** 0: the picture is in the album. Script: "SDKMgr.getSDK('album').saveCallback". */
  saveTextureCallback(result: number | string): void;
  /** 10 or 14: bought, 11: the player cancelled, 12 or 13: it failed. All but 10 show the message. Script: "AppleCallBack". */
  AppleCallBack(result: number | string, message: string): void;
}

/**
 * Downloads newer files into the storage folder, `writablePath` and "remote-asset", and puts a file in place only when its
 * digest is the manifest's.
 */
export interface NativeAssets {
  writablePath: string;
  /**
   * Where the app looks for the page's files, the first first. After an update the game puts the new folder in front and
   * loads its page anew, which then has to come from there, also at each later start of the app. The list also lies in the
   * page's local storage, "HotUpdateSearchPaths".
   */
  searchPaths: string[];
  /** Reads the manifest of the files in use: a newer one of the storage folder, else the packaged one. */
  loadManifest(storageFolder: string): { version: string; searchPaths: string[] } | null;
  /** Asks `isNewer` whether the remote version is worth a download, and reports "upToDate" or "newVersion". */
  check(isNewer: (local: string, remote: string) => boolean, onEvent: (event: UpdateEvent) => void): void;
  /** Reports its progress, at least every few seconds, and "finished" once all files are in place. */
  download(parallel: number, onEvent: (event: UpdateEvent) => void): void;
  /** Removes a folder, if it is there, and forgets what was looked up in it. */
  removeFolder(path: string): void;
}

export type UpdateEvent =
  | { kind: 'noLocalManifest' | 'noRemoteManifest' | 'upToDate' | 'newVersion' | 'finished' | 'failed' }
  | { kind: 'progress'; ratio?: number; bytes: number; totalBytes: number }
  | { kind: 'fileFailed'; file?: string; message?: string }
  | { kind: 'unpackingFailed'; message: string };

export interface InstallAttribution {
  init(): void;
  registerWakeUpHandler(handler: (appData: AppData) => void): void;
  /** Answers within so many seconds. */
  getInstall(seconds: number, handler: (appData: AppData) => void): void;
}

/** Where an installation came from. */
export interface AppData {
  /** The channel through which the app was shared. */
  channelCode?: string;
  /** JSON with the `userId` of the player who shared it. */
  bindData?: string;
}
