import { DataManager } from '~/common/datamodel/game/DataManager';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { openPrefab, showTips } from '~/common/ui/screens';
import { menuPopAnim } from '~/common/widget/menuAnims';
import { performWithDelay } from '~/common/widget/nodeTimers';
import { by, call, sequence, sineIn } from '~/engine/actions';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { RoomFeature } from './RoomFeature';

/** The rooms by index. */
const ROOMS: Record<number, string> = { 1: '新手海湾', 2: '深海宝藏', 3: '尊贵金鲨' };
/** Seconds until the slid-out menu goes by itself. */
const STAYS = 5;

/** The room's title, the menu that folds out, and the one with the offers, which slides in from the edge. */
export class Menus extends RoomFeature {
  sceneNameLabelNode!: Label;
  leftItem!: Node;
  rightMenu!: Node;
  /** Calls the menu; the other one sends it back. */
  rightMenuBtn_1!: Node;
  rightMenuBtn_2!: Node;
  /** The help, the table's lock and the lucky cat, hidden while a store reviews the app. */
  notForReview: Node[] = [];
  private rightMenuShow = true;
  private rightMenuIsAction = false;

  override onLoad() {
    const { roomIndex, roomNodeIndex } = this.room;
    this.sceneNameLabelNode.text = `${ROOMS[roomIndex] ?? ''}${roomNodeIndex}:第${DataManager.getMyTableID()}桌`;
    this.rightMenuBtn_1.active = false;
    this.slideBackLater();
  }

  clickRightMenuBtn() {
    if (this.rightMenuIsAction) return;
    this.rightMenuIsAction = true;
    this.rightMenuShow = !this.rightMenuShow;
    const { rightMenu, rightMenuShow } = this;
    rightMenu.stopAllActions();
    rightMenu.runAction(
      sequence(
        by(0.2, { x: rightMenuShow ? rightMenu.width : -rightMenu.width }, sineIn),
        call(() => {
          this.rightMenuIsAction = false;
          this.rightMenuBtn_1.active = !rightMenuShow;
          this.rightMenuBtn_2.active = rightMenuShow;
          if (rightMenuShow) this.slideBackLater();
        }),
      ),
    );
  }

  onClickLetfBtn() {
    menuPopAnim(this.leftItem);
  }

  onClickLockRoom() {
    const { my } = this.room;
    if (!my) return;
    const { ownerChairID, isLock } = TableInfo.lockRoomStatus ?? {};
    if (ownerChairID === my.seat) TableInfo.sendChangeLockRoomStatusRequest(isLock === 1 ? 0 : 1);
    else showTips('您不是房主！');
  }

  btnClickExitGame() {
    openPrefab('exitGameTip', this.room.node, { before: (tip) => tip.init(this.room) });
  }

  private slideBackLater() {
    performWithDelay(this.rightMenu, () => this.clickRightMenuBtn(), STAYS);
  }
}
