import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { session } from '~/config/state';
import type { Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { isRewardWaiting } from '~/shop/vip/vipLevels';
import type { FoldOut } from './foldOut';

/** Seconds after a change until the icons of the panels are up to date. */
const SETTLE_SECONDS = 3;

const TASKS = [UIManager.TIME_TASK, UIManager.ACHIEVMENT_TASK, UIManager.DAY_TASK];

/** The red dots of the hall's own buttons. */
export class RedDots extends Component {
  m_noticeTipsMarkIcon!: Node;
  m_signTipsIcon!: Node;
  taskRedPoint!: Node;
  headRedPoint!: Node;
  vipRedPoint!: Node;
  /** Shown while the player has a skin that he has not seen yet. */
  newSkinNode!: Node;
  /** Shown until the player has verified his name. */
  anniu_shimingrenzheng!: Node;
  realNameRedPoint!: Node;
  allActivity!: FoldOut;
  private settling?: Timer;

  override onLoad() {
    this.showAccount();
    this.bind(UIManager, 'tipsMarkChange', ({ value }) => this.refreshtipsMark(value));
    this.bind(PayInfo, 'vipPrivilegeInfoList', () => this.showVip());
    this.bind(AccountInfo, 'menberOrder', () => this.showVip());
    this.bind(AccountInfo, 'SkinInfo', ({ value }) => {
      this.newSkinNode.active = value?.some(({ isNew }) => isNew) ?? false;
    });
  }

  private refreshtipsMark(id: number) {
    if (id === UIManager.MAIL_TIP_MARK) this.m_noticeTipsMarkIcon.active = UIManager.getTipsMark(id);
    if (id === UIManager.SIGN_TIP_MARK) this.m_signTipsIcon.active = UIManager.getTipsMark(id);
    if (id === UIManager.BIND_PHONE_MARK || id === UIManager.BIND_IDCARD) this.showAccount();
    if (TASKS.includes(id)) this.taskRedPoint.active = TASKS.some((one) => UIManager.getTipsMark(one));
    if (session.firstLogin) this.announceActivities();
  }

  private showVip() {
    const levels = PayInfo.vipPrivilegeInfoList?.vipPrivilegeInfo ?? [];
    this.vipRedPoint.active = levels.some((level) => isRewardWaiting(level, AccountInfo.menberOrder));
  }

  /** Before the player's data has arrived, no red dot is on. */
  private showAccount() {
    const isKnown = AccountInfo.userInfoAccount !== null;
    const { isRealName } = session.MyUserInfo;
    this.anniu_shimingrenzheng.active = !isRealName;
    this.realNameRedPoint.active = isKnown;
    this.headRedPoint.active = isKnown && !(isRealName && AccountInfo.bindingInfo);
  }

  /** If the last login was a day or more ago, the panel always has a red dot. */
  private announceActivities() {
    this.settling?.cancel();
    this.settling = this.scheduleOnce(() => {
      this.allActivity.redPoint.active = true;
    }, SETTLE_SECONDS);
  }
}
