import { AccountPopup } from '~/account/form/AccountPopup';
import { isGuest, type SavedAccountRecord, UserInfoDataManager } from '~/account/UserInfoDataManager';
import { openPrefab, showPopNormalWindow, showTips } from '~/common/ui/screens';
import { bus } from '~/engine/events';
import type { Node } from '~/engine/node';
import type { Toggle } from '~/engine/widgets/toggle';

declare module '~/engine/events' {
  interface Events {
    clickLogin: SavedAccountRecord;
    /** An account was removed from this device. */
    refreshUI: undefined;
  }
}

/** Lets the player choose among the accounts stored on this device, or remove all but one. */
export class chooseAccount extends AccountPopup {
  m_list!: Node;
  /** Makes the row of an account. */
  makeRow!: (account: SavedAccountRecord, canDelete: boolean) => Toggle;
  private loginAccount: SavedAccountRecord | null = null;

  override start() {
    this.initData();
  }

  onClickLogin() {
    if (this.loginAccount) bus.fire('clickLogin', this.loginAccount);
    else showTips('请选择账号之后登录！');
  }

  onClickAccountLogin() {
    openPrefab('accountLogin', this.node);
  }

  onDeleteAccount(account: SavedAccountRecord) {
    if (UserInfoDataManager.getUserInfoList().length <= 1) {
      showTips('必须保留一个账户');
      return;
    }
    // Only his token leads a guest back to his data. WeChat and distribution channels know their players.
    const isLost = isGuest(account) && account.loginSign !== '' && !account.wechatAccount;
    const loss = isLost ? '删除后此账号数据也同时删除不可找回！' : '账号数据不会丢失，可以重新登录。';
    showPopNormalWindow({
      titleText: '提示',
      contentText: `确认删除此账号登录吗？<br/>${loss}`,
      rightBtnText: '确定',
      rightBtnCallBack: () => {
        UserInfoDataManager.removeUserInfo(account);
        bus.fire('refreshUI');
        this.initData();
      },
      leftBtnText: '取消',
    });
  }

  private initData() {
    const accounts = UserInfoDataManager.getUserInfoList();
    if (this.loginAccount && !accounts.includes(this.loginAccount)) this.loginAccount = null;
    const group: Toggle[] = [];
    this.m_list.removeAllChildren();
    for (const account of accounts) {
      const row = this.makeRow(account, accounts.length > 1);
      row.group = group;
      row.isChecked = account === this.loginAccount;
      row.onToggle = () => {
        this.loginAccount = account;
      };
      group.push(row);
      this.m_list.addChild(row.node);
    }
  }
}
