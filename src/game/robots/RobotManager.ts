import { FishInfo } from '~/common/datamodel/fish/FishInfo';
import { DataManager } from '~/common/datamodel/game/DataManager';
import { TableInfo } from '~/common/datamodel/game/TableInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { between } from '~/common/tool/random';
import { Node } from '~/engine/node';
import { RoomFeature } from '../room/RoomFeature';
import type { player } from '../seat/player';
import { readRobtoInfo } from './behaviour';
import { robotItem } from './robotItem';

/** At most this many robots of one client use the same skill at once. */
const MOST_SKILLED = 2;

/** The robots at the table that the server has assigned to this client. */
export class RobotManager extends RoomFeature {
  private robots = new Map<player, robotItem>();

  override onLoad() {
    // When the player leaves the table, his robots stop.
    this.atEnd(() => this.keep([]));
    // The server assigns them again after each lost connection.
    this.bind(FishInfo, 'gameConfig', () => this.keep([]));
    this.bind(TableInfo, 'robotControlInfoList', () => this.refreshRobotControlInfoList());
    // A robot may be assigned before it has sat down.
    this.bind(DataManager, 'tabelInfoChange', () => this.refreshRobotControlInfoList());
  }

  getRobotCount() {
    return this.robots.size;
  }

  /** Whether enough other robots use this skill. */
  isCrowded(robot: robotItem, skill: 'isLocking' | 'isRapid') {
    return [...this.robots.values()].filter((other) => other !== robot && other[skill]).length >= MOST_SKILLED;
  }

  private refreshRobotControlInfoList() {
    const own = TableInfo.robotControlInfoList.filter(({ useUserID }) => useUserID === AccountInfo.userId);
    const ids = new Set(own.map(({ robotUserID }) => robotUserID));
    const seats = this.room.players.flatMap((seat) => (seat && ids.has(seat.userInfo.userID) ? [seat] : []));
    this.keep(seats);
    // Robots that join later wait before they fire.
    const isFirst = !this.robots.size;
    for (const seat of seats) if (!this.robots.has(seat)) this.crateRobot(seat, isFirst ? 0 : between(5, 12));
  }

  private crateRobot(seat: player, fireDelayTime: number) {
    const robot = new robotItem(this, this.room, seat, readRobtoInfo(this.room.roomIndex), fireDelayTime);
    this.robots.set(seat, robot);
    // This client reports the hits of its bullets.
    seat.userInfo.isRobot = true;
    // Removed together with its seat.
    seat.node.addChild(new Node('robot')).addComponent(robot);
  }

  /** Removes all other robots. */
  private keep(seats: player[]) {
    for (const [seat, robot] of this.robots) {
      if (seats.includes(seat)) continue;
      robot.node.destroy();
      seat.userInfo.isRobot = false;
      this.robots.delete(seat);
    }
  }
}
