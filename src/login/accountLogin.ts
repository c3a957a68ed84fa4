import { AccountForm } from '~/account/form/AccountForm';
import { FULL, UserInfoDataManager } from '~/account/UserInfoDataManager';
import { openPrefab, type ScreenName, showTips } from '~/common/ui/screens';
import { session } from '~/config/state';
import type { Component } from '~/engine/component';
import type { EditBox } from '~/engine/widgets/editBox';
import { WebHttpHelper } from '~/platform/web/WebHttpHelper';

/** Signs in with an account and its password, and leads to a new account or a new password. */
export class accountLogin extends AccountForm {
  m_accountEditBox!: EditBox;
  m_passwordEditBox!: EditBox;
  /** The two steps to a new password for a forgotten one, while they are open. */
  private readonly recovery: Component[] = [];

  override start() {
    this.listen('setPassWord', () => this.openStep('setNewPassword'));
    this.listen('errsetPassWord', (notice) => {
      if (notice.type !== 1) return;
      openPrefab('forKefu', this.node)?.init(notice);
    });
    this.listen('NewPassword', ({ type }) => {
      if (type !== 1) return;
      for (const { node } of this.recovery.splice(0)) node.destroy();
    });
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

  protected override objection() {
    return UserInfoDataManager.isFull() ? FULL : '';
  }

  protected override send() {
    session.MyUserInfo.loginType = 2;
    WebHttpHelper.requestAccountLogin(this.m_accountEditBox.text, this.m_passwordEditBox.text, this.awaitAnswer());
  }

  private openStep(name: ScreenName) {
    const step = openPrefab(name, this.node);
    if (step) this.recovery.push(step);
  }
}
