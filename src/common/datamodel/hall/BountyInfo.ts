import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection, on, receive, toHall } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { observable } from '~/engine/observable';
import { sells } from './offers';

export type BountyRecord = Read<'loginServer.pay.s2c.QueryBountyInfo'>;

export interface BountyFields {
  bountyState: Read<'loginServer.pay.s2c.BackBountyState'> | null;
  /** The tiers: that of level n stands at n - 1. */
  bountyInfomation: BountyRecord | null;
  bountyTask: Read<'loginServer.pay.s2c.BackDoBounty'> | null;
  bountyCheckState: Read<'loginServer.pay.s2c.BackBountyCheckState'> | null;
}
/** Nothing is known before the first answers. */
export const noBounty = (): BountyFields => ({
  bountyState: null,
  bountyInfomation: null,
  bountyTask: null,
  bountyCheckState: null,
});

/** The messages of the bounty activity; screens go through `bountyDataManager`. */
class BountyInfoModel extends observable('BountyInfo', noBounty) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.BOUNTYSTATE]: on('loginServer.pay.s2c.BackBountyState', this.setBountyState),
      [CMD_HALL.BOUNTYINFOMATION]: on('loginServer.pay.s2c.QueryBountyInfo', this.setBountyInfomation),
      [CMD_HALL.BOUNTYTASK]: on('loginServer.pay.s2c.BackDoBounty', this.setBountyTask),
      [CMD_HALL.BOUNTYCHECK]: on('loginServer.pay.s2c.BackBountyCheckState', this.setBountyCheckState),
    });
    sells(BountyInfo, { bountyInfomation: ({ list }) => list.flatMap(({ payOrder }) => payOrder ?? []) });
  }

  sendGetBountyStateRequest = toHall(CMD_HALL.BOUNTYSTATE, 'loginServer.pay.c2s.QueryBountyEmptyParams');
  sendInitBountyRequest = toHall(CMD_HALL.BOUNTYINFOMATION, 'loginServer.pay.c2s.QueryBountyEmptyParams');
  sendGetTaskRequest(level: number, id: number, taskType: number) {
    HallConnection.send(CMD_HALL.BOUNTYTASK, 'loginServer.pay.c2s.DoBountyTask', { level, id, taskType });
  }
  sendCheckStateRequest(level: number) {
    HallConnection.send(CMD_HALL.BOUNTYCHECK, 'loginServer.pay.c2s.DoBountyCheckState', { level });
  }
}
export const BountyInfo = new BountyInfoModel();
