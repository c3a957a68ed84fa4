import { observable } from '~/engine/observable';
import { CMD_HALL } from '../../define/CMD_HALL';
import { fortLv } from '../../define/fortLv';
import type { Received } from '../../net/commands';
import { HallConnection, receive, toHall } from '../../net/connections';
import type { Read } from '../../net/ProtoBuilder';

type FortLevel = Read<'fish.fortMultiple.s2c.FortMultipleInfo'>;

/** Stands for a missing level, such as the one after the highest. */
const NO_MULTIPLE = 9999999;

/** The levels of the cannon, and its upgrades. */
class HallFortUpgradeInfoModel extends observable('HallFortUpgradeInfo', () => ({
  fortMultipleInfoList: [] as FortLevel[],
  fortMultipleID: 0,
  fortMultiple: 1000,
  nextFortMultiple: -1,
  /** Whether the cannon has the highest level. */
  fullMultiple: true,
  /** The level of the last successful upgrade. */
  requestFortMultiple: 0,
  exchangeActivityReward: null as Received<typeof CMD_HALL.REQUEST_FORT_LEVEL> | null,
})) {
  readonly fortLv = fortLv;

  init() {
    receive(HallConnection, {
      [CMD_HALL.FORT_UPGRADE_INFO]: ({ fortMultipleInfo, currentFortMultipleID }) => {
        this.showLevel(currentFortMultipleID, fortMultipleInfo);
        this.setFortMultipleID(currentFortMultipleID);
        this.setFortMultipleInfoList(fortMultipleInfo);
      },
      [CMD_HALL.REQUEST_FORT_LEVEL]: (answer) => {
        if (answer.code === 0) {
          this.showLevel(answer.fortMultipleID, this.fortMultipleInfoList);
          this.setRequestFortMultiple(answer.fortMultipleID);
        }
        this.setExchangeActivityReward(answer);
      },
    });
  }

  private showLevel(id: number, list: FortLevel[]) {
    this.setFortMultiple(this.getCurrentFortUpgrade(id, list));
    this.setNextFortMultiple(this.getCurrentFortUpgrade(id + 1, list));
  }

  /** The multiple of a level. A missing level means that the highest one is reached. */
  getCurrentFortUpgrade(id: number, list = this.fortMultipleInfoList): number {
    this.fullMultiple = false;
    const level = list.find(({ fortMultipleID }) => fortMultipleID === id);
    if (level) return level.fortMultiple;
    this.setFullMultiple(true);
    return NO_MULTIPLE;
  }

  // For callers outside the game: the phone app, host pages and the console

  sendFortUpgradeInfoRequest = toHall(CMD_HALL.FORT_UPGRADE_INFO);

  sendRequestFortLevelRequest(fortLevel: number) {
    HallConnection.send(CMD_HALL.REQUEST_FORT_LEVEL, { fortLevel });
  }
}
export const HallFortUpgradeInfo = new HallFortUpgradeInfoModel();
