/**
 * The apps of distribution channels set these globals in the page: their SDKs, and data of the player. They call
 * `PlatformThirdInit()` and, to sign the player in, `PlatformThirdLogin()`.
 */
interface Shell {
  /** The player's phone number, and ids of the device. */
  _PHONE?: string;
  _IMEI?: string;
  _uuid?: string;
  /** Set if the player signed in before the game started. */
  token?: string;
  user_token?: string;
  mem_id?: string;
  _token?: string;
  _uid?: string;
  HuoSdk?: HuoSdk;
  QuickSDK?: QuickSDK;
  ZmSdk?: { getInstance(): ZmSdk };
}

/** A `status` of 2 means success. */
export interface HuoResult {
  status: number | string;
  msg: string;
}
export interface HuoLogin extends HuoResult {
  user_token: string;
  mem_id: string;
}

export interface HuoSdk {
  callback: {
    init(result: HuoResult): void;
    login(result: HuoLogin): void;
    pay(): void;
    uprole(): void;
    logout(): void;
  };
  init(app: { app_id: string }): void;
  login(): void;
  logout(): void;
  pay(order: Record<string, string | number>): void;
}

interface QuickResult {
  status: boolean;
  message: string;
}

export interface QuickSDK {
  init(productCode: string, productKey: string, isDebug: boolean, done: () => void): void;
  login(done: (result: QuickResult & { data: { uid: string; username: string; token: string } }) => void): void;
  logout(done: () => void): void;
  pay(order: string, done: (result: QuickResult) => void): void;
  uploadGameRoleInfo(role: string, done: (result: QuickResult) => void): void;
}

export interface ZmSdk {
  init(done: (result: { retcode: string }) => void): void;
  getUserInfo(): { userdata: { uid: string; t: string; sign: string; name: string } } | null;
  pay(order: Record<string, string | number>, done: (result: { retcode: string }) => void): void;
  reportRoleStatus(role: Record<string, string | number>): void;
}

/** Read the members at each use: the app may set them at any time. */
export const shell = globalThis as Shell;
