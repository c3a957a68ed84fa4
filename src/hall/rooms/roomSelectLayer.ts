/*
 * Shows the tables of a room and takes the player from a chosen chair into the game. Taps on
 * chairs only send requests; the scene changes when the shared models report a seat or the game's
 * configuration. The prefab must have set the labels, the containers and both factories before
 * onLoad, which ends by drawing everything. Leaving for the hall closes the game connection, while
 * entering the game keeps it.
 */
import { READING_TIME, signOut } from '~/account/signOut';
import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { RoomInfo, type TableStatusRecord } from '~/common/datamodel/game/RoomInfo';
import type { RoomUserRecord } from '~/common/datamodel/game/roomUsers';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { CHAIRS, hasSeat, NO_SEAT } from '~/common/define/seats';
import { GameConnection, HallConnection, STATUS_CONNECT_FAILURE, STATUS_CONNECTED } from '~/common/net/connections';
import { loadScene, openPrefab, showTips } from '~/common/ui/screens';
import { refill } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { FishManager } from '~/game/world/FishManager';
import type { roomSelecItem } from './roomSelecItem';
import { ROOM_TITLES } from './rooms';

/** The tables of a room. The player chooses a seat, or lets the server choose one. */
export class roomSelectLayer extends Component {
  m_titleLabel!: Label;
  m_sceneNameLabel!: Label;
  m_layoutNode!: Node;
  /** The nodes of the four chairs. */
  fortNodeList: Node[] = [];
  makeTable!: (table: TableStatusRecord) => roomSelecItem;
  makeSeat!: (user: RoomUserRecord | undefined, chair: number) => Node;
  /**
   * Counts from 1, so the lookups in ROOM_TITLES subtract 1. It is read once, when the screen is
   * created.
   */
  private readonly roomIndex = FishManager.getRoomIndex();
  private tables: roomSelecItem[] = [];
  /** The table whose seats are shown. */
  private currentTalbeID = 1;
  /** Whether any seat was requested from the server. */
  private isSitDown = false;

  override onLoad() {
    this.bind(RoomInfo, 'userInfo', () => this.showTable());
    this.bind(RoomInfo, 'userInfoList', () => this.showTable());
    // The seat may show up in either of these two changes, so both check for it.
    this.bind(DataManager, 'tabelStatuChange', () => this.enterIfSeated());
    this.bind(DataManager, 'tabelInfoChange', () => this.enterIfSeated());
    this.bind(FishInfo, 'gameConfig', () => this.enter());
    this.bind(TableInfo, 'userSitDownResultCode', () => {
      // Any answer lets the player use the quick start again. The tip appears only if he has no
      // seat after it.
      this.isSitDown = false;
      if (!this.enterIfSeated()) showTips('坐下失败，请重新点击选座按钮！');
    });
    this.bind(GameConnection, 'socketStatus', ({ value }) => {
      // A request sent before the connection changed may never be answered, so the quick start is
      // released here too.
      this.isSitDown = false;
      if (value !== STATUS_CONNECT_FAILURE) return;
      showTips('网络连接失败,请重新登录游戏');
      // The delay leaves the tip on the screen for a while before the player is signed out.
      this.scheduleOnce(signOut, READING_TIME);
    });
    this.bind(HallConnection, 'socketStatus', ({ value }) => {
      // A new connection to the hall doesn't know the player yet, so he logs in again.
      if (value === STATUS_CONNECTED) AccountInfo.sendLoginRequest(AccountInfo.nickName);
    });
    this.bind(RoomInfo, 'loginResult', ({ value: isIn }) => {
      if (!isIn) this.scheduleOnce(() => this.leave(), 0.1);
    });
    this.showRoom();
  }

  /** Lists the tables. After that each updates itself. */
  showRoom() {
    this.m_titleLabel.text = ROOM_TITLES[this.roomIndex - 1] ?? '';
    // Needs the table list as it is now. Later changes of a table's status reach its card
    // directly, but a table added later appears only after another call.
    this.tables = RoomInfo.tableStatusList.map(this.makeTable);
    refill(this.m_layoutNode, ...this.tables);
    this.showTable();
  }

  /**
   * Sends nothing to the server: choosing a table only changes which chairs are shown.
   */
  onClickTable(tableID: number) {
    this.currentTalbeID = tableID;
    this.showTable();
  }

  /** Shows the player on a chair, or sits down if it is free. */
  onClickSeat(user: RoomUserRecord | undefined, chair: number) {
    if (user) {
      // The card gets a copy with the gold as its score, so the shared record stays unchanged.
      const record = { ...user, score: user.gold };
      openPrefab('personInfo', null, { before: (card) => card.setData(record) });
    } else if (DataManager.getTableStatuByTableID(this.currentTalbeID)?.isLocked)
      showTips('房间已被玩家加锁请选择其他桌子进入游戏！', 3);
    else TableInfo.sendUserSitdownRequest(this.currentTalbeID, chair);
  }

  onClickStartGame() {
    if (this.isSitDown) return;
    this.isSitDown = true;
    // NO_SEAT for both table and chair leaves the choice to the server. isSitDown blocks further
    // taps until an answer or a change of the connection.
    TableInfo.sendUserSitdownRequest(NO_SEAT, NO_SEAT);
  }

  onClickChangeTable() {
    openPrefab('roomServerListLayer', this.node, { before: (list) => list.setData(this.roomIndex) });
  }

  onClickClose() {
    // Must come before leave, which closes the connection this request needs.
    TableInfo.sendUserStandUpRequest(true);
    this.leave();
  }

  /**
   * Marks the current table and rebuilds all its chairs. For room 1, server 1 and table 3 the name
   * reads 新手海湾1:第3桌. A room without a title keeps the previous text.
   */
  private showTable() {
    const tableID = this.currentTalbeID;
    for (const table of this.tables) table.isCurrent = table.tableID === tableID;
    const title = ROOM_TITLES[this.roomIndex - 1];
    if (title) this.m_sceneNameLabel.text = `${title}${FishManager.getRoomNodeIndex()}:第${tableID}桌`;
    const users = DataManager.getTableUserInfo(tableID);
    for (const [index, chair] of CHAIRS.entries()) {
      // Players are matched by chairID, not by their position in the list, so gaps and any order
      // are fine. No match gives a free chair.
      const user = users.find(({ chairID }) => chairID === chair);
      refill(this.fortNodeList[index]!, this.makeSeat(user, chair));
    }
  }

  /**
   * Also returns whether there is a seat, so that the answer to a request can tell success from
   * failure.
   */
  private enterIfSeated() {
    const isSeated = hasSeat(DataManager.myUserInfo);
    if (isSeated) this.enter();
    return isSeated;
  }

  private enter() {
    this.letGo();
    loadScene('gameLayer');
  }

  private leave() {
    GameConnection.closeConnect();
    loadScene('hallLayer');
  }
}
