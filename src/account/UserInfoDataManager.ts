import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { showTips } from '~/common/ui/screens';
import { newUserInfo, session, type UserInfo } from '~/config/state';
import { clock } from '~/engine/clock';
import { BindTool } from '~/engine/observable';
import { secrets, storage } from '~/engine/storage';

/** What is remembered of an account. A password never is: the platform's token signs in again. */
function recordOf(player: UserInfo) {
  const { userID, name, faceID, vip, account, phoneNumber, isRealName } = player;
  const { pid, loginSign, loginType, loginTime } = player;
  return { userID, name, faceID, vip, account, phoneNumber, isRealName, pid, loginSign, loginType, loginTime };
}
export type SavedAccountRecord = ReturnType<typeof recordOf>;

const MAX_ACCOUNTS = 5;
/** The key of an account's record and, among the secrets, of its token. */
const keyOf = (index: number) => `userInfo${index}`;
const SELECTED = 'selectUserIndexInfo';
const DAY = 86_400;

/** How a player sees an account named. */
export const titleOf = ({ account, userID }: SavedAccountRecord) => account || `ID_${userID}`;

/** The accounts that have signed in on this device, the one used last selected. */
class UserInfoDataManagerStore {
  private accounts: SavedAccountRecord[] = [];
  private selected = 0;

  init() {
    this.load();
    BindTool.bind(AccountInfo, 'userInfoAccount', () => {
      const { loginTime } = this.getSelectUserInfo() ?? {};
      if (loginTime) session.firstLogin = clock.date() / 1000 - loginTime >= DAY;
      this.refreshUserInfo(session.MyUserInfo);
    });
    BindTool.bind(AccountInfo, 'updateNickName', () => this.refreshUserInfo(session.MyUserInfo));
  }

  getUserInfoList(): readonly SavedAccountRecord[] {
    return this.accounts;
  }

  getSelectUserInfo(): SavedAccountRecord | undefined {
    return this.accounts[this.selected];
  }

  /** One more account can't be remembered. */
  isFull() {
    return this.accounts.length >= MAX_ACCOUNTS;
  }

  /** Remembers a player and selects him. What is not known of him now stays as it was. */
  refreshUserInfo(player: UserInfo) {
    const news = recordOf(player);
    const known = this.accounts.find(({ userID }) => userID === player.userID);
    if (!known && this.isFull()) {
      showTips('最多只能保存5个账户');
      return;
    }
    if (!known) this.accounts.push(news);
    else {
      const filled = Object.entries(news).filter(([field, value]) => value || field === 'isRealName');
      Object.assign(known, Object.fromEntries(filled));
    }
    this.selected = this.accounts.indexOf(known ?? news);
    this.save();
  }

  /** Forgets an account; the last of the others is then selected. */
  removeUserInfo(account: SavedAccountRecord) {
    this.accounts = this.accounts.filter((one) => one !== account);
    this.selected = Math.max(0, this.accounts.length - 1);
    this.save();
  }

  private load() {
    this.accounts = [];
    const selected = storage.getRecord(SELECTED)?.index ?? 0;
    for (let index = 0; index < MAX_ACCOUNTS; index++) {
      const stored = storage.getRecord(keyOf(index));
      const account = recordOf({ ...newUserInfo(), loginSign: secrets.get(keyOf(index)) ?? '', ...stored });
      // Without its token nobody can sign in with it.
      if (!stored || !account.loginSign) continue;
      if (index === selected) this.selected = this.accounts.length;
      this.accounts.push(account);
    }
  }

  private save() {
    for (let index = 0; index < MAX_ACCOUNTS; index++) {
      const account = this.accounts[index];
      if (account) {
        const { loginSign, ...open } = account;
        storage.set(keyOf(index), JSON.stringify(open));
        secrets.set(keyOf(index), loginSign);
      } else {
        storage.remove(keyOf(index));
        secrets.remove(keyOf(index));
      }
    }
    storage.set(SELECTED, JSON.stringify({ index: this.selected }));
  }
}
export const UserInfoDataManager = new UserInfoDataManagerStore();
