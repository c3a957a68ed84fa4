/*
 * Shows the current state of the player's settings and account, and opens the popups that change
 * the account. The prefab must have set the fields before `onLoad`, which fills them. There are
 * two ways of refreshing: `refreshUI` handles the head, the text, the switches and what is
 * visible, while the watcher on `UIManager` handles only the marks of the two account cards.
 */
import { changeAccount } from '~/account/signOut';
import { AudioManager } from '~/common/audio/AudioManager';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { UIManager } from '~/common/datamodel/hall/UIManager';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab } from '~/common/ui/screens';
import { showHead } from '~/common/widget/assets';
import type { Switch } from '~/common/widget/kit';
import { isReviewed } from '~/config/settings';
import { session } from '~/config/state';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';
import type { AccountCard } from '../accountCard';

/** Settings for sound and vibration, and buttons for help, for securing the account and for changing it. */
export class setingLayer extends PopupBaseLayer {
  headIcon!: Sprite;
  m_versionLabel!: Label;
  m_music!: Switch;
  m_musicEffect!: Switch;
  m_phone!: Switch;
  m_cards!: Node;
  m_bindPhone!: AccountCard;
  m_shiming!: AccountCard;
  /** The button that changes the account. */
  exchange!: Node;

  override onLoad() {
    // `UIManager` sets its marks again whenever a phone is bound or a name is proven.
    this.watch(UIManager, 'tipsMarkChange', () => {
      // `refreshUI` does not touch these two marks, so a change to them belongs here.
      this.m_bindPhone.isDone = AccountInfo.bindingInfo;
      this.m_shiming.isDone = session.MyUserInfo.isRealName;
    });
    this.refreshUI();
  }

  /**
   * Public because the prefab calls it again after changing `isGame`; it can be repeated at any
   * time.
   */
  refreshUI() {
    const isInRoom = GoodsInfoDataCache.isGame;
    // In a room the player can neither change the account nor reach the cards. Outside a room,
    // `isReviewed()` can still hide the cards, but the button stays.
    this.exchange.active = !isInRoom;
    this.m_cards.active = !isInRoom && !isReviewed();
    showHead(this.headIcon, AccountInfo.faceId, session.WX_HEAD_URL);
    this.m_versionLabel.text = `${session.appJsVersion}  ${session.APP_ID}`;
    // `AudioManager` owns these settings. The switches only copy them, so they must be read again
    // if something else changes them.
    this.m_music.isChecked = AudioManager.getSwitchMusic();
    this.m_musicEffect.isChecked = AudioManager.getSwitchEffect();
    this.m_phone.isChecked = AudioManager.getPhoneVibrate();
  }

  onClickKefu() {
    openPrefab('kefuLayer', this.node);
  }

  onClickBindPhone() {
    openPrefab('bindPhoneLayer', this.node);
  }

  onClickShimingRenzheng() {
    openPrefab('realNameAuthenticationLayer', this.node);
  }

  onClickExitGame() {
    this.p_finish();
    changeAccount();
  }
}
