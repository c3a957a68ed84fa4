import { AccountPopup } from '~/account/AccountPopup';
import { UserInfoDataManager } from '~/account/UserInfoDataManager';
import { openPrefab, type ScreenName, showTips } from '~/common/ui/screens';
import { session } from '~/config/state';
import type { Component } from '~/engine/component';
import type { EditBox } from '~/engine/widgets/editBox';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';

/** Signs in with an account and its password, and leads to a new account or a new password. */
export class accountLogin extends AccountPopup {
  m_accountEditBox!: EditBox;
  m_passwordEditBox!: EditBox;
  /** The two steps of replacing a lost password, while they are open. */
  private readonly recovery: Component[] = [];

  override start() {
    this.listen('setPassWord', () => this.openStep('setNewPassword'));
    this.listen('errsetPassWord', (notice) => {
      if (notice.type !== 1) return;
      openPrefab('forKefu', this.node, { after: (layer) => layer.init(notice) });
    });
    this.listen('NewPassword', ({ type, msg }) => {
      if (type !== 1) return;
      if (msg) showTips(msg);
      for (const { node } of this.recovery.splice(0)) node.destroy();
    });
  }

  onClickSubmit() {
    const account = this.m_accountEditBox.text;
    const password = this.m_passwordEditBox.text;
    if (!account) showTips('账号不能为空');
    else if (!password) showTips('密码不能为空');
    else if (UserInfoDataManager.isFull()) showTips('最多保存5个账户，请删除一个再登陆');
    else {
      session.nLoginType = 2;
      WebHttpHelper.requestAccountLogin(account, password);
    }
  }

  onClickforgetPassword() {
    this.openStep('forgetPassword');
  }

  onClickCreate() {
    if (UserInfoDataManager.isFull()) {
      showTips('最多创建5个账户');
      return;
    }
    openPrefab('foundAccount', this.node);
  }

  private openStep(name: ScreenName) {
    openPrefab(name, this.node, { after: (layer) => this.recovery.push(layer) });
  }
}
