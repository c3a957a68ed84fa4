/*
 * Runs the popup for invitations: it shows the vouchers earned, claims them, lists the invited
 * friends and shows a picture with the code of the player's link. ShareInfo from the server sets
 * the amounts and the button, and is kept for the list, which is filled when it opens. The nodes
 * and labels have to be assigned before start, which already uses them.
 */
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { GOODS_TYPE_GIFT } from '~/common/define/goods';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { album } from '~/common/native/album';
import { SDKMgr } from '~/common/native/SDKMgr';
import { serviceUrl } from '~/common/net/HttpHelper';
import { compareVersion } from '~/common/tool/format';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { showTips } from '~/common/ui/screens';
import { type Labelled, popIn, selectTab, type Tab } from '~/common/widget/kit';
import type { ListView } from '~/common/widget/ListView';
import { onEnamel } from '~/common/widget/look';
import { settings } from '~/config/settings';
import { session } from '~/config/state';
import { log } from '~/engine/log';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Drawing } from '~/engine/widgets/drawing';
import type { Label } from '~/engine/widgets/label';
import { qrCode } from './qrCode';
import type { Friend } from './ShareItem';

type ShareInfo = NonNullable<typeof TaskSystemInfo.ShareInfo>;
type ShareReward = NonNullable<typeof TaskSystemInfo.ShareReward>;

/** Older apps can't save a picture to the album. */
const SAVES_FROM = '1.0.6';

/** The colours of the amount while it can be claimed. */
const CLAIM = { color: 0x026900, outline: { width: 8, color: 0xfff6c8 } };

/** The link to the game for friends, with the id of the player who invites them. */
export function getShareUrl(): string {
  // Encoded, because a channel name with & or # would otherwise add parameters or cut off the
  // userId behind it. Without a SHARE_CHANNEL the APP_CHANNEL is used.
  const channelCode = encodeURIComponent(session.SHARE_CHANNEL || session.APP_CHANNEL);
  return `${serviceUrl('/share_download.html')}?channelCode=${channelCode}&userId=${AccountInfo.userId}`;
}

/** Vouchers for invited friends: the amounts, the list of friends, and a picture that invites others. */
export class ShareLayer extends PopupBaseLayer {
  override openingSound = '';
  tabBtnList: Tab[] = [];
  totalScoreLabel!: Label;
  validScoreLabel!: Label;
  takeBtn!: Labelled<Button>;
  /** The full-screen picture to share, and its code. */
  shareNode!: Node;
  qrcodeNode!: Drawing;
  shareListNode!: Node;
  listView!: ListView<Friend>;
  emptyNode!: Node;
  /**
   * The latest answer of the server. It is null until the first one arrives, and the list then
   * counts as empty.
   */
  private data: ShareInfo | null = null;

  override start() {
    this.bind(TaskSystemInfo, 'ShareReward', ({ value }) => value && this.onTakeResult(value));
    this.onClickTab(0);
    // Nothing can be claimed until ShareInfo names an amount.
    this.canTake(false);
    this.watch(TaskSystemInfo, 'ShareInfo', (info) => this.onUpdateUI(info));
    TaskSystemInfo.sendQueryShareInfo();
  }

  /** All tabs show the same page. */
  onClickTab(index: number) {
    selectTab(this.tabBtnList, index);
  }

  onClickTake() {
    RewardDesk.claim(this, TaskSystemInfo, 'ShareReward', () => TaskSystemInfo.sendTakeShareReward(), {
      button: this.takeBtn,
      // The amount comes from the answer and not from the label, so the popup shows what was
      // really paid. Other codes give an empty list, and onTakeResult shows their message.
      gives: ({ code, present }) => (code === 0 ? [{ goodsID: GOODS_TYPE_GIFT, goodsCount: present }] : []),
      query: () => TaskSystemInfo.sendQueryShareInfo(),
    });
  }

  showSharePicture(isShown: boolean) {
    this.shareNode.active = isShown;
    // Drawn when the picture is first shown, then kept. A link that changes later does not change
    // the code of this popup.
    if (isShown && !this.qrcodeNode.steps.length)
      this.qrcodeNode.steps = qrCode(getShareUrl(), this.qrcodeNode.node.width);
  }

  /** Saves the picture to the phone's album. */
  saveSharePic() {
    // The version SAVES_FROM itself is accepted: 1.0.6 can save, 1.0.5 can't.
    if (!settings.isNative || !compareVersion(SDKMgr.getAppVersion(), SAVES_FROM)) {
      log.debug('pictures can not be saved here');
      return;
    }
    // Not awaited, as album tells the player itself how it went.
    void album.saveScreen('share_pic');
  }

  showShareList(isShown: boolean) {
    this.shareListNode.active = isShown;
    if (!isShown) return;
    popIn(this.shareListNode.getChild('panel')!);
    const friends = this.data?.list ?? [];
    // Each friend is copied with his index, by which ShareItem darkens every other row.
    this.listView.setDataSet(friends.map((friend, index) => ({ ...friend, index })));
    this.emptyNode.active = !friends.length;
  }

  override onClickClose() {
    this.p_finish(false);
  }

  private onUpdateUI(info: ShareInfo) {
    this.data = info;
    this.totalScoreLabel.text = info.spreadPresentAll;
    this.validScoreLabel.text = info.spreadPresent;
    // The button follows what is left to claim, not the total, which stays above zero after a
    // claim.
    this.canTake(info.spreadPresent > 0);
  }

  private canTake(isReady: boolean) {
    this.takeBtn.interactable = isReady;
    this.takeBtn.label.style = isReady ? CLAIM : onEnamel(48, 'grey');
  }

  private onTakeResult({ code, msg }: ShareReward) {
    // Success turns the button off without waiting for the next ShareInfo. A failure leaves it as
    // it is, so the player can try again.
    if (code === 0) this.canTake(false);
    else showTips(`${msg || '兑换失败'} errorcode = ${code}`);
  }
}
