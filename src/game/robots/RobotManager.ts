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

/** So many robots of one client use the same skill at a time. */
const MOST_SKILLED = 2;

/** The robots at the table whose seats the server has this client play. */
export class RobotManager extends RoomFeature {
  private robots = new Map<player, robotItem>();

  override onLoad() {
    // Whoever stands up plays for nobody any more.
    this.atEnd(() => this.keep([]));
    // After each loss of the connection the server names them anew.
    this.bind(FishInfo, 'gameConfig', () => this.keep([]));
    this.bind(TableInfo, 'robotControlInfoList', () => this.refreshRobotControlInfoList());
    // Some may be named before they have sat down.
    this.bind(DataManager, 'tabelInfoChange', () => this.refreshRobotControlInfoList());
  }

  getRobotCount() {
    return this.robots.size;
  }

  /** Enough others are at it. */
  isCrowded(robot: robotItem, skill: 'isLocking' | 'isRapid') {
    return [...this.robots.values()].filter((other) => other !== robot && other[skill]).length >= MOST_SKILLED;
  }

  private refreshRobotControlInfoList() {
    const own = TableInfo.robotControlInfoList.filter(({ useUserID }) => useUserID === AccountInfo.userId);
    const ids = new Set(own.map(({ robotUserID }) => robotUserID));
    const seats = this.room.players.flatMap((seat) => (seat && ids.has(seat.userInfo.userID) ? [seat] : []));
    this.keep(seats);
    // Whoever joins robots that play already looks around first.
    const isFirst = !this.robots.size;
    for (const seat of seats) if (!this.robots.has(seat)) this.crateRobot(seat, isFirst ? 0 : between(5, 12));
  }

  private crateRobot(seat: player, fireDelayTime: number) {
    const robot = new robotItem(this, this.room, seat, readRobtoInfo(this.room.roomIndex), fireDelayTime);
    this.robots.set(seat, robot);
    // It goes with its seat.
    seat.node.addChild(new Node('robot')).addComponent(robot);
  }

  /** Lets go of all others. */
  private keep(seats: player[]) {
    for (const [seat, robot] of this.robots) {
      if (seats.includes(seat)) continue;
      robot.node.destroy();
      this.robots.delete(seat);
    }
  }
}
