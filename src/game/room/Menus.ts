/*
 * Keeps the corner menu in step with the table and turns its taps into requests and popups.
 * `layout` fills the three fields through `topLeft`, and the bindings made in `onLoad` then write
 * to them, so the nodes have to exist first.
 */
import { DataManager } from '~/common/datamodel/game/DataManager';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { NO_SEAT } from '~/common/define/seats';
import { openPrefab, showTips } from '~/common/ui/screens';
import { menuPopAnim } from '~/common/widget/menuAnims';
import { game } from '~/config/state';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import type { Sprite } from '~/engine/widgets/sprite';
import { topLeft } from './Menus.layout';
import { RoomFeature } from './RoomFeature';

/** The rooms' names, by `roomIndex`. */
const ROOMS: Record<number, string> = { 1: '新手海湾', 2: '深海宝藏', 3: '尊贵金鲨' };

/** The exit button, the room's name, and the menu with help, settings and the table's lock. */
export class Menus extends RoomFeature {
  sceneNameLabelNode!: Label;
  leftItem!: Node;
  padlock!: Sprite;

  override layout() {
    return topLeft(this);
  }

  override onLoad() {
    // After a reconnection, the player may sit at another table.
    this.watch(DataManager, 'tabelInfoChange', () => this.showTitle());
    // A missing status counts as unlocked: only an `isLock` of exactly 1 shows the closed padlock.
    this.bind(TableInfo, 'lockRoomStatus', ({ value }) => {
      this.padlock.path = `feiji/game/menu/table_${value?.isLock === 1 ? 'locked' : 'open'}`;
    });
  }

  /**
   * Room 1 with node index 2 and table 5 gives '新手海湾2:第5桌'. Without a seat the part from the colon
   * on is left out, and an unknown `roomIndex` leaves just the node index.
   */
  private showTitle() {
    const { roomIndex, roomNodeIndex } = this.room;
    const table = DataManager.getMyTableID();
    const room = game.isVipRoom ? '贵宾战区' : `${ROOMS[roomIndex] ?? ''}${roomNodeIndex}`;
    this.sceneNameLabelNode.text = table === NO_SEAT ? room : `${room}:第${table}桌`;
  }

  onClickLetfBtn() {
    menuPopAnim(this.leftItem);
  }

  onClickLockRoom() {
    const { my } = this.room;
    if (!my) return;
    const { ownerChairID, isLock } = TableInfo.lockRoomStatus ?? {};
    // This only asks for the opposite state. The icon follows when `lockRoomStatus` changes, not
    // at the tap.
    if (ownerChairID === my.seat) TableInfo.sendChangeLockRoomStatusRequest(isLock === 1 ? 0 : 1);
    else showTips('您不是房主！');
  }

  btnClickExitGame() {
    openPrefab('exitGameTip', this.room.node, { before: (tip) => tip.init(this.room) });
  }
}
