import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { serverTime } from '~/common/tool/serverTime';
import { showTips } from '~/common/ui/screens';
import { hasPhone, session } from '~/config/state';
import { bus } from '~/engine/events';
import { BindTool } from '~/engine/observable';
import { ports } from '~/engine/ports';
import { secrets, storage } from '~/engine/storage';

/** The stored data of an account. A password is never stored: the platform's token signs in again. */
const EMPTY = {
  userID: 0,
  name: '',
  faceID: 0,
  vip: 0,
  account: '',
  phoneNumber: '',
  isRealName: false,
  pid: 0,
  loginSign: '',
  loginType: 0,
  wechatAccount: '',
  loginTime: 0,
};
export type SavedAccountRecord = typeof EMPTY;

/** Leaves out what else a player's data or an old record may contain. */
function recordOf(player: Partial<SavedAccountRecord>): SavedAccountRecord {
  const fields = Object.keys(EMPTY) as (keyof SavedAccountRecord)[];
  return Object.fromEntries(fields.map((field) => [field, player[field] ?? EMPTY[field]])) as SavedAccountRecord;
}

/** The signed-in player: who he is in the hall, and how he signs in on the platform. */
function signedIn() {
  const { userId: userID, nickName: name, faceId: faceID, menberOrder: vip } = AccountInfo;
  return { ...session.MyUserInfo, userID, name, faceID, vip };
}

/** The places where accounts can be stored. */
const PLACES = [0, 1, 2, 3, 4];
/** The key of an account's record and, among the secrets, of its token. */
const keyOf = (place: number) => `userInfo${place}`;
/** The key of its ids among the secrets: with them and the token it signs in even if its record gets damaged. */
const idsOf = (place: number) => `${keyOf(place)}.ids`;
const SELECTED = 'selectUserIndexInfo';
const DAY = 86_400;

/** The name by which the player knows an account. */
export const titleOf = ({ account, userID }: SavedAccountRecord) => account || `ID_${userID}`;

/** Why nobody else can sign in while `isFull`. */
export const FULL = '最多保存5个账户，请删除一个再登录';

/** A guest has neither an account name nor a phone: he can only sign in with his token. */
export const isGuest = (record: SavedAccountRecord) => !record.account && !hasPhone(record);

/**
 * The accounts that have signed in on this device; the one used last is selected. Another window may have stored one
 * since the start. So free places are looked up in the store, and each account is written separately.
 */
class UserInfoDataManagerStore {
  /** In the order of their places. */
  private accounts: (SavedAccountRecord | undefined)[] = [];
  /** The texts of records that could not be used at the start. Their places may be overwritten. */
  private useless = new Set<string | null>();
  private selected = 0;

  init() {
    this.load();
    if (!ports.keepsSecrets) void ports.secretsOpening.then(() => this.readLateTokens());
    BindTool.bind(AccountInfo, 'userInfoAccount', () => {
      const { loginTime } = this.own ?? {};
      if (loginTime) session.firstLogin = serverTime.now() / 1000 - loginTime >= DAY;
      this.refreshUserInfo();
      this.recallBindings();
    });
    BindTool.bind(AccountInfo, 'updateNickName', () => this.refreshUserInfo());
    bus.on('bingPhone', () => this.refreshUserInfo());
    bus.on('tokenRenewed', ({ old, pid, token }) => this.replaceToken(old, pid, token));
  }

  getUserInfoList(): readonly SavedAccountRecord[] {
    return this.accounts.filter((account) => account !== undefined);
  }

  getSelectUserInfo(): SavedAccountRecord | undefined {
    return this.accounts[this.selected];
  }

  /** Whether no further account can be stored. */
  isFull() {
    // If tokens can't be read now, accounts can't be deleted either. They must not keep the player from signing in.
    return ports.keepsSecrets && this.freePlace() === undefined;
  }

  /** The record of the signed-in player. */
  private get own() {
    return this.accounts.find((account) => account?.userID === AccountInfo.userId);
  }

  /** WeChat and distribution channels may not say what the player has bound. This device knows it from earlier. */
  private recallBindings() {
    const { own } = this;
    const { MyUserInfo } = session;
    if (!own) return;
    MyUserInfo.account ||= own.account;
    if (MyUserInfo.phoneNumber || !hasPhone(own)) return;
    MyUserInfo.phoneNumber = own.phoneNumber;
    AccountInfo.setBindingInfo(true);
  }

  /** Stores the signed-in player's account and selects it. Values that are missing now stay as they were. */
  refreshUserInfo(player: Partial<SavedAccountRecord> = signedIn()) {
    // An answer may come after the player has signed out.
    if (!player.userID) return;
    const current = recordOf(player);
    const place = this.placeOf(player.userID) ?? this.freePlace();
    if (place === undefined) {
      showTips('最多只能保存5个账户');
      return;
    }
    // A record whose token can't be read was not loaded.
    const known = [this.accounts[place], recordOf(storage.getRecord(keyOf(place)) ?? {})].find(
      (record) => record?.userID === player.userID,
    );
    const filled = Object.entries(current).filter(([field, value]) => value || field === 'isRealName');
    const account = known ? Object.assign(known, Object.fromEntries(filled)) : current;
    this.accounts[place] = account;
    const { loginSign, ...open } = account;
    storage.set(keyOf(place), JSON.stringify({ ...open, isTokenKept: ports.keepsSecrets }));
    secrets.set(keyOf(place), loginSign);
    secrets.set(idsOf(place), JSON.stringify({ userID: open.userID, pid: open.pid }));
    this.select(place);
  }

  private replaceToken(old: string, pid: number, token: string) {
    const account = this.accounts.find((account) => (old ? account?.loginSign === old : account?.pid === pid));
    if (!account) return;
    account.loginSign = token;
    const place = this.placeOf(account.userID);
    if (place !== undefined) secrets.set(keyOf(place), token);
  }

  /** Removes an account and selects the last of the others. */
  removeUserInfo(account: SavedAccountRecord) {
    const listed = this.accounts.indexOf(account);
    if (listed < 0) return;
    // Another window may have stored somebody else in its place.
    const place = this.placeOf(account.userID);
    if (place !== undefined) {
      storage.remove(keyOf(place));
      secrets.remove(keyOf(place));
      secrets.remove(idsOf(place));
    }
    this.accounts[listed] = undefined;
    this.select(this.accounts.findLastIndex(Boolean));
  }

  private load() {
    this.selected = Number(storage.getRecord(SELECTED)?.index ?? 0);
    this.useless.clear();
    this.accounts = PLACES.map((place) => {
      const stored = storage.getRecord(keyOf(place));
      // If the token could not be stored with this record, the one found here belongs to an earlier player.
      const token = stored?.isTokenKept === false ? null : secrets.get(keyOf(place));
      const isDamaged = !stored && Boolean(storage.get(keyOf(place)));
      const known = isDamaged ? secrets.getRecord(idsOf(place)) : stored;
      const account = recordOf({ loginSign: token ?? '', ...known });
      // An empty token is right for players of WeChat and of distribution channels, who sign in there.
      if (known && (account.loginSign || token === '')) return account;
      // An account that has lost its token is useless, unless the token just can't be read this time.
      if (!stored?.isTokenKept || ports.keepsSecrets) this.useless.add(storage.get(keyOf(place)));
      return undefined;
    });
    if (!this.accounts[this.selected]) this.selected = this.accounts.findLastIndex(Boolean);
  }

  /** The tokens can be read only now: the player who has signed in meanwhile is stored with his. */
  private readLateTokens() {
    if (!ports.keepsSecrets) return;
    this.refreshUserInfo();
    this.load();
  }

  private placeOf(userID: number) {
    const isHis = (place: number) => (storage.getRecord(keyOf(place)) ?? this.accounts[place])?.userID === userID;
    return PLACES.find(isHis);
  }

  private freePlace() {
    const isEmpty = (place: number) => !storage.get(keyOf(place));
    return PLACES.find(isEmpty) ?? PLACES.find((place) => this.useless.has(storage.get(keyOf(place))));
  }

  private select(place: number) {
    this.selected = place;
    storage.set(SELECTED, JSON.stringify({ index: place }));
  }
}
export const UserInfoDataManager = new UserInfoDataManagerStore();
