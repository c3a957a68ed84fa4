/**
 * The SDKs of distribution channels, as their shells offer them to the page, and what those shells already know. They have
 * the page run `PlatformThirdInit()` and, to sign the player in, `PlatformThirdLogin()`.
 */
interface Shell {
  /** The player's phone number, and what the device is known by. */
  _PHONE?: string;
  _IMEI?: string;
  _uuid?: string;
  /** Sign-ins that happened before the game started. */
  token?: string;
  user_token?: string;
  mem_id?: string;
  _token?: string;
  _uid?: string;
  HuoSdk?: HuoSdk;
  QuickSDK?: QuickSDK;
  ZmSdk?: { getInstance(): ZmSdk };
}

/** Its results count 2 as success. */
interface HuoResult {
  status: number;
  msg: string;
}

export interface HuoSdk {
  callback: {
    init(result: HuoResult): void;
    login(result: HuoResult & { user_token: string; mem_id: string }): void;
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

/** Read at each use: the shell sets them when it likes. */
export const shell = globalThis as Shell;
