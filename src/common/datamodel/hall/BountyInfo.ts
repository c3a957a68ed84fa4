/*
 * Connects the bounty activity to the hall: it names the commands whose answers belong to the
 * model, sends the requests for them, and hands the payment orders of the tiers to `sells`.
 */
import { CMD_HALL } from '../../define/CMD_HALL';
import type { Received } from '../../net/commands';
import { HallConnection, toHall } from '../../net/connections';
import { hallModel } from '../model';
import { sells } from './offers';

export type BountyRecord = Received<typeof CMD_HALL.BOUNTYINFOMATION>;

export const BOUNTY_ANSWERS = {
  bountyState: CMD_HALL.BOUNTYSTATE,
  /** The tiers; level n has the index n - 1. */
  bountyInfomation: CMD_HALL.BOUNTYINFOMATION,
  bountyTask: CMD_HALL.BOUNTYTASK,
  bountyCheckState: CMD_HALL.BOUNTYCHECK,
};

/** The messages of the bounty activity. Screens use `bountyDataManager`. */
class BountyInfoModel extends hallModel('BountyInfo', BOUNTY_ANSWERS) {
  override init() {
    super.init();
    // Tiers without a `payOrder` add nothing: three tiers of which one has none give the orders of
    // the other two, in one flat list. `BountyInfo` is the constant assigned below, so `init` must
    // not run from a constructor.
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
