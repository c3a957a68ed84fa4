// All that the game calls in the phone app, and all that the app may call in the game: enough to write a native side.
// Only apps of a distribution channel provide more, its SDK: see `shell.ts`.

/**
 * What the app provides. It sets the global `appShell` before the page's program begins. Every member may be missing.
 * If a call throws, the game logs it and goes on.
 *
 * The app must answer the game's own page only. An object that it adds to a web view is there in every frame, also in
 * those that show pages of the web platform. Through `registerCall` such a page could run scripts in the game and take
 * the player's session. So the app sets `appShell` in the main frame alone, with a random key that is new at each load,
 * and refuses each call that comes without it. The README shows how.
 */
export interface AppShell {
  /**
   * Calls a method of `AndroidMethods` or `IosMethods` and returns its text, if it has one: directly, not as a promise.
   * Later results come through `AppCallbacks`. Android also gets the signature, like "(Ljava/lang/String;I)V", which
   * distinguishes overloads. Throws if there is no such method.
   */
  call?(className: string, method: string, args: NativeValue[], signature?: string): unknown;
  /** Replaces the game's files by newer ones, without a new app. */
  assets?: NativeAssets;
  /** Knows which link led to the installation. */
  attribution?: InstallAttribution;
  /** Saves a file in the app's own folder and returns its path. */
  saveFile?(name: string, bytes: Uint8Array): string | Promise<string>;
  /** Opens an address outside the game: payment pages, downloads. Without it the page opens a window. */
  openAddress?(url: string): void;
  /** Ends the app. If it is missing, a player who must not play on stays at the question. */
  endApp?(): void;
}

declare global {
  var appShell: AppShell | undefined;
}

export type NativeValue = string | number | boolean;

/** Returns nothing. The result comes later, when the app calls this one of `AppCallbacks`. */
type CallsBack<Name extends keyof AppCallbacks> = ReturnType<AppCallbacks[Name]>;

/** The static methods of the Android app, by class. Version 1.0.8 has all of them, older ones lack some. */
export interface AndroidMethods {
  'com/example/app/AppActivity': {
    /** Such as "1.0.8". */
    getAppVersionName(): string;
    /** The distribution channel and the app's id, such as "qb01_1888". */
    getChannel(): string;
    /**
     * Prepares WeChat's SDK for an app id. Called before each use, since a payment may need another id than the
     * sign-in.
     */
    wxInit(appId: string): void;
    /** Pays the order that the payment service signed. The hall server reports the payment to the game. */
    aliPay(order: string): CallsBack<'ALiPayCallback'>;
    /** Asks the player for his Alipay account, for payouts. */
    authV2(authorisation: string): CallsBack<'authCallback'>;
    /** Puts a picture from the app's own folder into the phone's album. From 1.0.6 on. */
    saveTextureToLocal(path: string): CallsBack<'saveTextureCallback'>;
    /** Opens the customer service's chat for a player, as JSON. From 1.0.3 on. */
    openqiyuKF(player: string): void;
    /** Signs the player out of the chat. */
    loginOutKf(): void;
    consultService(): void;
  };
  'com/example/app/ToolUtil': {
    /**
     * Called at the start, once for each callback, with the function that the app has to call in the page. For
     * "SDKMgr.getSDK('wechat').loginCallback" the app runs `SDKMgr.getSDK('wechat').loginCallback("0")` there.
     */
    registerCall(name: keyof AppCallbacks, script: string): void;
    /** An id of the device, which never changes. */
    getDeviceId(): string;
    /** The channel without the app's id. Used up to version 1.0.2. */
    getChannel(): string;
    vibrate(milliseconds: string): void;
    setClipboard(text: string): void;
    getClipboard(): string;
    /** Copies the text and opens WeChat. */
    jumpWechatAndCopy(text: string): void;
  };
  'com/example/app/wechat/WeChat': {
    /** Asks the player to sign in with WeChat. */
    wxLogin(): CallsBack<'wxLoginCallback'>;
    /** The code that WeChat returned for this sign-in. */
    getCode(): string;
    /** Pays an order, as JSON. The hall server reports the payment to the game. */
    wechatPay(order: string): void;
    /** Pays on a page of a mini program. From 1.0.8 on. */
    miniAppPay(page: string, appId: string): void;
  };
  /** Videos that reward the player for watching. */
  'com/example/app/ttapi/TTGameRewardVideo': {
    initLoad(): void;
    showRewardVideoAd(): CallsBack<'rewardCallback'>;
  };
  /** Ids of the device for advertisers. */
  'com/example/app/OaidHelper': { getOaid(): string; getVaid(): string; getAaid(): string };
  // The SDKs below get reports on players and payments (in yuan), each only in apps of its own channel.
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
  /** "baidu", from 1.0.7 on. The price of a purchase is in fen. */
  'com/example/app/BaiduHelper': { baiduLogAction(type: string, key: string, value: number): void };
}

/**
 * The class methods of the iOS app. It has no `registerCall`: the functions for its callbacks are named at
 * `AppCallbacks`.
 */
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
 * The functions that the app calls in the page, from its `DOMContentLoaded` on. Calls that come before the game can
 * show their results wait for it. Each result counts once.
 *
 * The app writes each argument as JSON. Between plain quotes, a text with a quote in it would run as a script.
 */
export interface AppCallbacks {
  /** 0: the player agreed, -1: it failed, -2: he refused. */
  wxLoginCallback(result: number | string): void;
  /** The result of sharing in WeChat. This one and the next two are only logged. */
  wxShareCallback(result: number | string, openId?: string): void;
  /** JSON with the `userid` of the player who sent the invitation. The game uses `InstallAttribution` instead. */
  openInstallCallback(result: number | string, data?: string): void;
  ALiPayCallback(result: number | string): void;
  /** The player's account at Alipay; none if he refused. */
  authCallback(openId?: string): void;
  /** 1: the player saw the whole video. */
  rewardCallback(result: number | string): void;
  /** 0: the picture is in the album. Function: "SDKMgr.getSDK('album').saveCallback". */
  saveTextureCallback(result: number | string): void;
  /**
   * 10 or 14: bought, 11: the player cancelled, 12 or 13: it failed. All but 10 show the message. Function:
   * "AppleCallBack".
   */
  AppleCallBack(result: number | string, message: string): void;
}

/**
 * Downloads newer files into the storage folder: `writablePath` followed by "remote-asset". A file is put in place only
 * if its digest matches the manifest.
 */
export interface NativeAssets {
  writablePath: string;
  /**
   * The folders in which the app looks for the page's files, in this order. After an update the game puts the new
   * folder first and reloads its page. The page must then come from there, also at each later start of the app. The
   * list is also in the page's local storage, as "HotUpdateSearchPaths".
   */
  searchPaths: string[];
  /**
   * Reads the manifest of the files in use, with their folders: that of the storage folder if it is newer, else the
   * packaged one.
   */
  loadManifest(storageFolder: string): { version: string; searchPaths: string[] } | null;
  /** Asks `isNewer` whether to download the remote version, and reports "upToDate" or "newVersion". */
  check(isNewer: (local: string, remote: string) => boolean, onEvent: (event: UpdateEvent) => void): void;
  /** Reports its progress, at least every few seconds, and "finished" once all files are in place. */
  download(parallel: number, onEvent: (event: UpdateEvent) => void): void;
  /** Removes a folder, if it exists, and forgets the files found in it. */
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
  /** Calls the handler within these seconds. */
  getInstall(seconds: number, handler: (appData: AppData) => void): void;
}

/** Where an installation came from. */
export interface AppData {
  /** The channel through which the app was shared. */
  channelCode?: string;
  /** JSON with the `userId` of the player who shared it. */
  bindData?: string;
}
