import { AccountPopup } from '~/account/form/AccountPopup';
import { type SavedAccountRecord, UserInfoDataManager } from '~/account/UserInfoDataManager';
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
    showPopNormalWindow({
      titleText: '提示',
      contentText: '确认删除此账号登录吗？<br/>删除后此账号数据也同时删除不可找回！',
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
