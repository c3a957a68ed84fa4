import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { serverTime } from '~/common/tool/serverTime';
import { showTips } from '~/common/ui/screens';
import { newUserInfo, session, type UserInfo } from '~/config/state';
import { BindTool } from '~/engine/observable';
import { ports } from '~/engine/ports';
import { secrets, storage } from '~/engine/storage';

/** What is remembered of an account. A password never is: the platform's token signs in again. */
function recordOf(player: UserInfo) {
  const { userID, name, faceID, vip, account, phoneNumber, isRealName } = player;
  const { pid, loginSign, loginType, loginTime } = player;
  return { userID, name, faceID, vip, account, phoneNumber, isRealName, pid, loginSign, loginType, loginTime };
}
export type SavedAccountRecord = ReturnType<typeof recordOf>;

/** Where accounts are kept. */
const PLACES = [0, 1, 2, 3, 4];
/** The key of an account's record and, among the secrets, of its token. */
const keyOf = (place: number) => `userInfo${place}`;
const SELECTED = 'selectUserIndexInfo';
const DAY = 86_400;

/** How a player sees an account named. */
export const titleOf = ({ account, userID }: SavedAccountRecord) => account || `ID_${userID}`;

/** Has neither a name nor a phone: without his token he can't sign in. */
export const isGuest = ({ account, phoneNumber }: SavedAccountRecord) => !account && ['', '0'].includes(phoneNumber);

/**
 * The accounts that have signed in on this device, the one used last selected. Another window may have remembered one
 * since the start, so only the store knows which places are free, and each account is written by itself.
 */
class UserInfoDataManagerStore {
  /** By their places. */
  private accounts: (SavedAccountRecord | undefined)[] = [];
  /** Records that were of no use at the start, as they stood: their places can be taken. */
  private useless = new Set<string | null>();
  private selected = 0;

  init() {
    this.load();
    BindTool.bind(AccountInfo, 'userInfoAccount', () => {
      const { loginTime } = this.getSelectUserInfo() ?? {};
      if (loginTime) session.firstLogin = serverTime.now() / 1000 - loginTime >= DAY;
      this.refreshUserInfo(session.MyUserInfo);
    });
    BindTool.bind(AccountInfo, 'updateNickName', () => this.refreshUserInfo(session.MyUserInfo));
    BindTool.globalBind('bingPhone', () => this.refreshUserInfo(session.MyUserInfo));
  }

  getUserInfoList(): readonly SavedAccountRecord[] {
    return this.accounts.filter((account) => account !== undefined);
  }

  getSelectUserInfo(): SavedAccountRecord | undefined {
    return this.accounts[this.selected];
  }

  /** One more account can't be remembered. */
  isFull() {
    // Those that can't be read now can't be deleted either, and must keep nobody out.
    return ports.keepsSecrets && this.freePlace() === undefined;
  }

  /** Remembers a player and selects him. What is not known of him now stays as it was. */
  refreshUserInfo(player: UserInfo) {
    const news = recordOf(player);
    const isHis = (place: number) => storage.getRecord(keyOf(place))?.userID === player.userID;
    const place = PLACES.find(isHis) ?? this.freePlace();
    if (place === undefined) {
      showTips('最多只能保存5个账户');
      return;
    }
    const known = this.accounts[place];
    if (known?.userID === player.userID) {
      const filled = Object.entries(news).filter(([field, value]) => value || field === 'isRealName');
      Object.assign(known, Object.fromEntries(filled));
    } else this.accounts[place] = news;
    const { loginSign, ...open } = this.accounts[place]!;
    storage.set(keyOf(place), JSON.stringify({ ...open, isTokenKept: ports.keepsSecrets }));
    secrets.set(keyOf(place), loginSign);
    this.select(place);
  }

  /** Forgets an account; the last of the others is then selected. */
  removeUserInfo(account: SavedAccountRecord) {
    const place = this.accounts.indexOf(account);
    if (place < 0) return;
    this.accounts[place] = undefined;
    storage.remove(keyOf(place));
    secrets.remove(keyOf(place));
    this.select(this.accounts.findLastIndex(Boolean));
  }

  private load() {
    this.selected = Number(storage.getRecord(SELECTED)?.index ?? 0);
    this.useless.clear();
    this.accounts = PLACES.map((place) => {
      const stored = storage.getRecord(keyOf(place));
      // Behind a record that could not bring its own there may be the token of the player before.
      const token = stored?.isTokenKept === false ? '' : (secrets.get(keyOf(place)) ?? '');
      const account = recordOf({ ...newUserInfo(), loginSign: token, ...stored });
      if (stored && account.loginSign) return account;
      // Without its token nobody can sign in with it; but one that could not be read this time may be there the next.
      if (!stored?.isTokenKept || ports.keepsSecrets) this.useless.add(storage.get(keyOf(place)));
      return undefined;
    });
    if (!this.accounts[this.selected]) this.selected = this.accounts.findLastIndex(Boolean);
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
