import { requestHallData } from '~/activities/hallRequests';
import { SystemMessages } from '~/common/broadcast/SystemMessages';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GuideInfo } from '~/common/datamodel/hall/GuideInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { onNewHour } from '~/common/ui/newDay';
import { loadScene, openPrefab, showTips } from '~/common/ui/screens';
import { loadSkeleton, skinFolder, updateImage } from '~/common/widget/assets';
import { menuPopDownAnim } from '~/common/widget/menuAnims';
import { onTouchOutside } from '~/common/widget/nodes';
import { isReviewed } from '~/config/settings';
import { game, HALL } from '~/config/state';
import { by, forever, sequence } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { ConnectionWatch } from '../ConnectionWatch';
import { HallGuide } from '../guide/HallGuide';
import { RoomEntry } from '../rooms/RoomEntry';
import { VIP_ROOM } from '../rooms/rooms';
import { ActivityIcons } from './ActivityIcons';
import type { FoldOut } from './foldOut';
import { PopupQueue } from './PopupQueue';
import { checkPlayer, checkSwitches } from './playerChecks';
import { RedDots } from './RedDots';

/** Players from this VIP level on can enter the private room. */
const VIP_LEVEL = 2;

/** The hall: buttons for everything, around the gates to the rooms. Each feature is a separate component. */
export class hallLayer extends Component {
  readonly icons = new ActivityIcons();
  readonly redDots = new RedDots();
  readonly guide = new HallGuide();
  private readonly entry = new RoomEntry(HALL);
  /** The plane in its current skin. */
  skinNode!: Skeleton;
  exchangeTip!: Node;
  /** The gate to the red-envelope hall. */
  mianban_chaojihongbao!: Node;
  /** The menu that 更多 opens. */
  menu!: Node;
  /** The panels of activities. */
  foldOuts!: FoldOut[];
  /** Shops, offers and rankings. */
  hiddenInReview!: Node[];

  override onLoad() {
    const watch = new ConnectionWatch();
    const messages = new SystemMessages(watch, true);
    for (const feature of [this.icons, this.redDots, watch, messages, this.entry, this.guide, new PopupQueue()])
      this.node.addComponent(feature);
    this.watch(AccountInfo, 'useSkinID', (skin) =>
      loadSkeleton(this.skinNode, `${skinFolder(skin)}/skinsp`, 'skin_ani'),
    );
    this.listen('PLAYING_GAME', () => this.onClickEnvelopeHall());
    this.exchangeTip.runAction(forever(sequence(by(0.5, { y: 10 }), by(0.5, { y: -10 }))));

    const foldMenu = () => this.menu.active && menuPopDownAnim(this.menu);
    onTouchOutside(this, foldMenu, this.menu.parent!, this.menu);
    for (const panel of this.foldOuts) onTouchOutside(this, () => panel.close(), panel.node, panel.bkg.node);

    if (game.gameExitAgainEnter) this.onBtnClickStartGame();
    // Without the player's data it is unknown whether he is new.
    else if (AccountInfo.userInfoAccount) GuideInfo.sendGuideInfo();
    game.gameExitAgainEnter = false;
    this.entry.playMusic();
    requestHallData();
    // Some gifts are available for one hour only.
    onNewHour(this, () => TaskSystemInfo.sendIntoTimeGift());
    checkSwitches();
    if (isReviewed()) this.hideMoney();
  }

  onClickEnvelopeHall() {
    this.play(() => loadScene('hongbaoLayer'));
  }

  onClickVipRoom() {
    this.play(() => {
      if (!this.onBtnClickStartGame()) showTips('VIP2及以上才能进入哦');
    });
  }

  /** Enters the VIP room, or opens the page that explains how to get there. */
  onBtnClickStartGame(): boolean {
    const isOpen = AccountInfo.menberOrder >= VIP_LEVEL;
    if (!isOpen) openPrefab('vipNewLayer', this.node);
    else if (isReviewed()) showTips('敬请期待');
    else this.entry.enterRoomRequestfunction(VIP_ROOM);
    return isOpen;
  }

  /** For developers: after several taps on the id, purchases are no longer test payments. */
  changePayMethod() {
    game.changePayBtnClickNum++;
  }

  private play(enter: () => void) {
    checkPlayer(() => {
      // The platform's answer may be late.
      if (this.isValid) enter();
    });
  }

  private hideMoney() {
    for (const node of this.hiddenInReview) node.active = false;
    updateImage(this.mianban_chaojihongbao, 'hall/new_Hall/chaojihongbao');
    // The tutorial, which usually claims it, doesn't run here.
    GuideInfo.sendRecvFirstGift();
  }
}
