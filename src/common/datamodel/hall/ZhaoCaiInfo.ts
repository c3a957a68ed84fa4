import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection, on, receive, toHall } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { observable } from '~/engine/observable';

/** The lucky cat: a few calls for money a day, and once a month what they have put aside. */
class ZhaoCaiInfoModel extends observable('ZhaoCaiInfo', () => ({
  backQueryCallMoney: null as Read<'loginServer.qdn.s2c.BackQueryCallMoney'> | null,
  backCallMoney: null as Read<'loginServer.qdn.s2c.BackGameCallMoney'> | null,
  backMonthlyBonus: null as Read<'loginServer.qdn.s2c.BackRecvCallMoney'> | null,
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.QUERY_CALLMONEY]: on('loginServer.qdn.s2c.BackQueryCallMoney', this.setBackQueryCallMoney),
      [CMD_HALL.GAME_CALLMONEY]: on('loginServer.qdn.s2c.BackGameCallMoney', this.setBackCallMoney),
      [CMD_HALL.RECV_CALLMONEY]: on('loginServer.qdn.s2c.BackRecvCallMoney', this.setBackMonthlyBonus),
    });
  }

  sendQueryCallMoney = toHall(CMD_HALL.QUERY_CALLMONEY, 'loginServer.qdn.c2s.QueryCallMoney');
  sendGameCallMoney = toHall(CMD_HALL.GAME_CALLMONEY, 'loginServer.qdn.c2s.GameCallMoney');
  sendRecvCallMoney = toHall(CMD_HALL.RECV_CALLMONEY, 'loginServer.qdn.c2s.RecvCallMoney');
}
export const ZhaoCaiInfo = new ZhaoCaiInfoModel();
