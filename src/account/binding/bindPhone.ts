import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { openPrefab } from '~/common/ui/screens';
import { dotOf, type Labelled } from '~/common/widget/kit';
import { session } from '~/config/state';
import { Component } from '~/engine/component';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';

/** The page about the phone in the welfare hub: shows whether one is bound, and leads to binding it. */
export class bindPhone extends Component {
  m_state!: Label;
  m_bind!: Labelled<Button>;

  override onLoad() {
    this.watch(AccountInfo, 'bindingInfo', (isBound) => {
      this.m_state.text = isBound ? `当前状态:${session.MyUserInfo.phoneNumber}` : '当前状态:未绑定';
      this.m_bind.label.text = isBound ? '已绑定' : '绑定手机';
      this.m_bind.interactable = !isBound;
      dotOf(this.m_bind).active = !isBound;
    });
  }

  onClickBindPhone() {
    openPrefab('bindPhoneLayer');
  }
}
