/*
 * Fills the player's centre from shared account data. onLoad writes the ID, the gun level and the
 * account button once, then ties the rest of the page to AccountInfo, GoodsInfoDataCache and
 * UIManager. The click handlers change no account data themselves: they open popups on this node,
 * and a new name, head or skin shows up through those ties. Binding an account comes back as the
 * errsetPassWord notice instead, which setPassWordErr handles together with the form kept in
 * bindForm.
 */
import { DataManager } from '~/common/datamodel/game/DataManager';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { propItem } from '~/common/goods/goodsCells';
import { copyText } from '~/common/native/device';
import { FormatNumToString, FormotGameNickName } from '~/common/tool/format';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showTips } from '~/common/ui/screens';
import { headPicture, skinFolder } from '~/common/widget/assets';
import { refill } from '~/common/widget/kit';
import { session } from '~/config/state';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';
import type { PasswordNotice } from '~/platform/web/WebHttpHelper';
import type { AccountCard } from '../accountCard';

/**
 * Levels 0 to 9 have a badge picture. A level outside this range leaves the icon as it was, so no
 * path such as v10 is built.
 */
const BADGES = 10;

/** The player's centre: who he is, what he owns, and buttons to change his data and to secure his account. */
export class packageLayer extends PopupBaseLayer {
  m_userIcon!: Sprite;
  m_nameLabel!: Label;
  m_IDLabel!: Label;
  m_vipIcon!: Sprite;
  m_paoLeave!: Label;
  SkinNode!: Sprite;
  planeName!: Label;
  m_goodsLayoutNode!: Node;
  changeNickNameNode!: Node;
  m_bindPhoneNode!: AccountCard;
  m_shiMingNode!: AccountCard;
  bindAndChange!: AccountCard;
  /** The form that was opened last to bind the account. */
  private bindForm?: Component;

  override onLoad() {
    this.m_IDLabel.text = AccountInfo.userId;
    // A gunLevel of 0 or none falls back to MaxPaoLv. The value is read once, so a later change
    // does not reach this label.
    const multiple = DataManager.getMyUserInfo().gunLevel || AccountInfo.MaxPaoLv;
    this.m_paoLeave.text = `${FormatNumToString(multiple)}倍`;
    this.refreshBindAndChange();
    this.watch(GoodsInfoDataCache, 'refreshGoods', () => this.refreshGoods());
    this.watch(AccountInfo, 'menberOrder', (level) => {
      if (level >= 0 && level < BADGES) this.m_vipIcon.path = `hall/vipNew/v${level}`;
    });
    this.watch(AccountInfo, 'nickName', (name) => {
      this.m_nameLabel.text = FormotGameNickName(name, 12);
    });
    this.watch(AccountInfo, 'isChangeNickName', (isChanged) => {
      this.changeNickNameNode.active = !isChanged;
    });
    this.watch(AccountInfo, 'faceId', (faceId) => {
      this.m_userIcon.path = headPicture(faceId);
    });
    this.watch(AccountInfo, 'useSkinID', () => this.refreshUseSkinID());
    this.bind(AccountInfo, 'SkinInfo', () => this.refreshUseSkinID());
    // `UIManager` sets its marks again whenever a phone is bound or a name is proven.
    this.watch(UIManager, 'tipsMarkChange', () => {
      // Both cards read their state afresh here, because the mark itself says nothing about phone
      // or name.
      this.m_bindPhoneNode.isDone = AccountInfo.bindingInfo;
      this.m_shiMingNode.isDone = session.MyUserInfo.isRealName;
    });
    this.listen('errsetPassWord', (notice) => this.setPassWordErr(notice));
    if (session.WX_HEAD_URL) this.m_userIcon.address = session.WX_HEAD_URL;
  }

  onClickChangeHead() {
    openPrefab('headLayer', this.node);
  }

  onClickChangeName() {
    openPrefab('changeName', this.node);
  }

  onClickChangeSkin() {
    openPrefab('skinLayer', this.node);
  }

  onClickBindAccount() {
    // The account name in the session decides between the two forms. The opened form is kept, as
    // setPassWordErr has to hand it on.
    this.bindForm = openPrefab(session.MyUserInfo.account ? 'changePassword' : 'bindAccount', this.node);
  }

  onClickBindPhone() {
    openPrefab('bindPhoneLayer', this.node);
  }

  onClickShiming() {
    openPrefab('realNameAuthenticationLayer', this.node);
  }

  async onClickCopy() {
    showTips((await copyText(this.m_IDLabel.text)) ? '复制成功！' : '复制失败，请手动记下账号ID');
  }

  private refreshUseSkinID() {
    // Skin ids count from 1 and SkinInfo from 0, so id 3 takes its name from SkinInfo[2]. An id of
    // 0 counts as skin 1. Until the list is there the name stays empty, which is why SkinInfo is
    // bound as well.
    const skin = AccountInfo.useSkinID || 1;
    this.SkinNode.path = `${skinFolder(skin)}/skin`;
    this.planeName.text = AccountInfo.SkinInfo?.[skin - 1]?.name ?? '';
  }

  private refreshGoods() {
    // Goods with a count of 0 are listed only if isEmptyShow is 1. Without isBagShow they stay
    // out, however many there are. Gaps in the list fail the first test and drop out.
    const listed = Object.values(GoodsInfoDataCache.getGoodsInfoList()).filter(
      (goods) => goods?.isBagShow === 1 && (goods.goodsCount > 0 || goods.isEmptyShow === 1),
    );
    refill(this.m_goodsLayoutNode, ...listed.map((goods) => Object.assign(propItem(goods!), { scale: 0.86 })));
  }

  private refreshBindAndChange() {
    const hasName = Boolean(session.MyUserInfo.account);
    this.bindAndChange.button.label.text = hasName ? '修改密码' : '绑定账号';
  }

  /** The account now has a name and a password. The message about it also closes the form. */
  private setPassWordErr(notice: PasswordNotice) {
    // Notices of another type leave both the button and the form untouched.
    if (notice.type !== 2) return;
    // The caption follows the account name in the session, so the name must be stored there before
    // this notice is sent.
    this.refreshBindAndChange();
    openPrefab('forKefu', this.node)?.init(notice, this.bindForm);
  }
}
