import { observable } from '~/engine/observable';
import { CMD_HALL } from '../../define/CMD_HALL';
import type { Received } from '../../net/commands';
import { HallConnection, receive, toHall } from '../../net/connections';
import { sells } from './offers';

export type BountyRecord = Received<typeof CMD_HALL.BOUNTYINFOMATION>;

export interface BountyFields {
  bountyState: Received<typeof CMD_HALL.BOUNTYSTATE> | null;
  /** The tiers; level n has the index n - 1. */
  bountyInfomation: BountyRecord | null;
  bountyTask: Received<typeof CMD_HALL.BOUNTYTASK> | null;
  bountyCheckState: Received<typeof CMD_HALL.BOUNTYCHECK> | null;
}
/** The fields before the first answers. */
export const noBounty = (): BountyFields => ({
  bountyState: null,
  bountyInfomation: null,
  bountyTask: null,
  bountyCheckState: null,
});

/** The messages of the bounty activity. Screens use `bountyDataManager`. */
class BountyInfoModel extends observable('BountyInfo', noBounty) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.BOUNTYSTATE]: this.setBountyState,
      [CMD_HALL.BOUNTYINFOMATION]: this.setBountyInfomation,
      [CMD_HALL.BOUNTYTASK]: this.setBountyTask,
      [CMD_HALL.BOUNTYCHECK]: this.setBountyCheckState,
    });
    sells(BountyInfo, { bountyInfomation: ({ list }) => list.flatMap(({ payOrder }) => payOrder ?? []) });
  }

  sendGetBountyStateRequest = toHall(CMD_HALL.BOUNTYSTATE);
  sendInitBountyRequest = toHall(CMD_HALL.BOUNTYINFOMATION);
  sendGetTaskRequest(level: number, id: number, taskType: number) {
    HallConnection.send(CMD_HALL.BOUNTYTASK, { level, id, taskType });
  }
  sendCheckStateRequest(level: number) {
    HallConnection.send(CMD_HALL.BOUNTYCHECK, { level });
  }
}
export const BountyInfo = new BountyInfoModel();
