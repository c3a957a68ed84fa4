import type { Handle } from '~/engine/events';
import { BindTool, observable } from '~/engine/observable';
import type { CMD_GAME } from '../../define/CMD_GAME';
import { hasSeat, isSeatless, NO_SEAT, US_FREE, US_LOOKON, US_NULL, US_SIT } from '../../define/seats';
import type { Received } from '../../net/commands';
import { AccountInfo } from '../hall/AccountInfo';
import { RoomInfo, type TableStatusRecord } from './RoomInfo';
import { newUserRecord, type RoomUserRecord, roomUsers } from './roomUsers';
import { STILL_SEATED, TableInfo } from './TableInfo';

/** The place of a user at no table. */
const NOWHERE = { tableID: NO_SEAT, chairID: NO_SEAT, userStatus: US_FREE };

/** A server may still name the chair that a user has left, where somebody else may sit by now. */
function freeChair<T extends { userStatus: number }>(user: T): T {
  const hasLeft = user.userStatus === US_NULL || user.userStatus === US_FREE;
  return hasLeft ? Object.assign(user, NOWHERE) : user;
}

/**
 * Combines the game server's messages about users and tables: everybody in the room, the own record, the users at the
 * own table, and the state of each table. It binds its sources before any screen, so that screens find it up to date.
 */
class DataManagerModel extends observable('DataManager', () => ({
  tabelInfoChange: false,
  tabelInfoScoreChange: false,
  tabelStatuChange: false,
  isReadUserInfo: false,
  isReadTableStatuListInfo: false,
  /** The users at the own table. */
  tableInfo: [] as RoomUserRecord[],
  allTableStatus: [] as TableStatusRecord[],
  allVipTableStatus: [] as TableStatusRecord[],
  faceID: null as number | null,
  /** Where the player sat last in this room. An outdated message may have said that he has left. */
  lastPlace: null as { tableID: number; chairID: number } | null,
})) {
  private bindings: Handle[] = [];

  get allUserInfo() {
    return roomUsers.all;
  }
  get myUserInfo() {
    return roomUsers.mine;
  }

  init() {
    this.bindings = [
      BindTool.bind(RoomInfo, 'userInfo', ({ value }) => value && this.refreshUserInfo(value)),
      BindTool.bind(RoomInfo, 'userInfoList', ({ value }) => value && this.refreshUserInfoList(value)),
      BindTool.bind(TableInfo, 'userStatus', ({ value }) => value && this.refreshUserStatus(value)),
      BindTool.bind(TableInfo, 'userSitDownResult', () => this.confirmSeat()),
      BindTool.bind(TableInfo, 'userSitDownResultCode', ({ value }) => value === STILL_SEATED && this.findSeat()),
      BindTool.bind(RoomInfo, 'tableStatus', ({ value }) => value && this.refreshTableStatus(value)),
      BindTool.bind(RoomInfo, 'tableStatusList', ({ value }) => this.refreshTableStatuList('allTableStatus', value)),
      BindTool.bind(RoomInfo, 'tableStatusVipList', ({ value }) =>
        this.refreshTableStatuList('allVipTableStatus', value),
      ),
      BindTool.bind(AccountInfo, 'faceId', ({ value }) => {
        this.faceID = value;
      }),
      BindTool.bind(AccountInfo, 'userInfoAccount', ({ value }) => value && this.refreshOwnAccount(value)),
    ];
  }

  getMyUserInfo() {
    return roomUsers.mine;
  }
  getMyTableID() {
    return roomUsers.mine.tableID;
  }

  getUserInfoByUserID(userID: number): RoomUserRecord | undefined {
    return roomUsers.mine.userID === userID ? roomUsers.mine : this.listed(userID);
  }

  getTableStatuByTableID(tableID: number): TableStatusRecord | undefined {
    if (tableID === NO_SEAT) return undefined;
    return [...this.allTableStatus, ...this.allVipTableStatus].find((table) => table.tableID === tableID);
  }

  getTableUserInfo(tableID: number): RoomUserRecord[] {
    return roomUsers.all.filter((user) => user.tableID === tableID && tableID !== NO_SEAT);
  }

  setUserScore(userScore: Received<typeof CMD_GAME.USER_SCORE_PUSH>) {
    const known = this.listed(userScore.userID);
    if (known) Object.assign(known, userScore);
    else roomUsers.all.push({ ...newUserRecord(), ...userScore });
    this.setTabelInfoScoreChange(true);
  }

  /** Called before each entry to a room. Otherwise a seat in the last room would look like one in this. */
  initGameData() {
    Object.assign(roomUsers.mine, NOWHERE);
    this.lastPlace = null;
    this.setIsReadUserInfo(false);
    this.setIsReadTableStatuListInfo(false);
  }

  private listed(userID: number) {
    return roomUsers.all.find((user) => user.userID === userID);
  }

  private refreshUserInfo(user: RoomUserRecord) {
    freeChair(user);
    if (user.userID === AccountInfo.userId) roomUsers.mine = user;
    this.setIsReadUserInfo(true);
    const known = this.listed(user.userID);
    if (known) Object.assign(known, user);
    else roomUsers.all.push(user);
    this.clearChair(user);
    this.refreshTabelInfo();
  }

  /** Another account gets a new record. */
  private refreshOwnAccount(account: NonNullable<typeof AccountInfo.userInfoAccount>) {
    if (roomUsers.mine.userID !== account.userID) roomUsers.mine = newUserRecord();
    Object.assign(roomUsers.mine, account);
  }

  private refreshUserInfoList(users: RoomUserRecord[]) {
    roomUsers.all = users;
    users.forEach(freeChair);
    const own = this.listed(AccountInfo.userId);
    if (own) roomUsers.mine = own;
    else users.push(roomUsers.mine);
    this.refreshTabelInfo();
  }

  /** The player has a seat. The message that says which one may come later. */
  private confirmSeat(place = {}) {
    const { mine } = roomUsers;
    if (!hasSeat(mine)) this.refreshUserStatus({ ...NOWHERE, userID: mine.userID, ...place, userStatus: US_SIT });
  }

  /**
   * The server says that the player still has a seat. If that is in another room, this one doesn't answer the request
   * for his table.
   */
  private findSeat() {
    if (this.lastPlace) this.confirmSeat(this.lastPlace);
    else TableInfo.sendGameOptionRequest(true);
  }

  private refreshUserStatus(message: Received<typeof CMD_GAME.USER_STATUS>) {
    const status = freeChair({ ...message });
    for (const user of [this.getUserInfoByUserID(status.userID), this.listed(status.userID)])
      if (user) Object.assign(user, status);
    this.clearChair(status);
    this.refreshTabelInfo();
  }

  /** Removes an earlier user of this chair, in case the message that he left was not received. */
  private clearChair({ userID, tableID, chairID, userStatus }: Received<typeof CMD_GAME.USER_STATUS>) {
    if (userStatus === US_LOOKON) return;
    for (const user of this.getTableUserInfo(tableID))
      if (user.chairID === chairID && user.userID !== userID && user.userStatus !== US_LOOKON)
        Object.assign(user, NOWHERE);
  }

  private refreshTabelInfo() {
    const { tableID, chairID } = roomUsers.mine;
    if (tableID !== NO_SEAT) this.lastPlace = { tableID, chairID };
    this.tableInfo = this.getTableUserInfo(tableID);
    this.setTabelInfoChange(true);
  }

  private refreshTableStatus(table: TableStatusRecord) {
    const tables = table.tableType === 0 ? this.allTableStatus : this.allVipTableStatus;
    const known = tables.find(({ tableID }) => tableID === table.tableID);
    if (known) Object.assign(known, table);
    else tables.push(table);
    this.setTabelStatuChange(true);
    // Some servers say only this when the player has sat down. If it was him, they answer this request.
    if (TableInfo.isSeatRequested && isSeatless(roomUsers.mine)) TableInfo.sendGameOptionRequest(true);
  }

  private refreshTableStatuList(kind: 'allTableStatus' | 'allVipTableStatus', tables: TableStatusRecord[]) {
    this.setIsReadTableStatuListInfo(true);
    this[kind] = tables;
    this.setTabelStatuChange(true);
  }

  // For callers outside the game: the phone app, host pages and the console

  unBindEvent() {
    for (const handle of this.bindings.splice(0)) BindTool.unbind(handle);
  }

  getMyUserID() {
    return roomUsers.mine.userID;
  }

  getMyChairID() {
    return roomUsers.mine.chairID;
  }

  getMyFaceId() {
    return this.faceID;
  }

  getUserInfoInMyTableByChairID(chairID: number): RoomUserRecord | undefined {
    return this.getPlayerUserInMyTable().find((user) => user.chairID === chairID && user.userStatus !== US_LOOKON);
  }

  getUserInfoInMyTableByChairIDExceptLookOn(chairID: number): RoomUserRecord | undefined {
    return this.getUserInfoInMyTableByChairID(chairID);
  }

  /** Another player on this chair. */
  getUserInfoInSelectedTableByChairIDExceptLookOn(tableID: number, chairID: number): RoomUserRecord | undefined {
    return roomUsers.all.find(
      (user) =>
        user.tableID === tableID &&
        user.chairID === chairID &&
        user.userStatus !== US_LOOKON &&
        user.userID !== roomUsers.mine.userID,
    );
  }

  getPlayerUserInMyTable(): RoomUserRecord[] {
    return roomUsers.all.filter((user) => user.tableID === roomUsers.mine.tableID);
  }

  cleanAllUserInfo() {
    roomUsers.all = [];
    roomUsers.mine = newUserRecord();
  }
}
export const DataManager = new DataManagerModel();
