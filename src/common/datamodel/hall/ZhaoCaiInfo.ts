import { observable } from '~/engine/observable';
import { CMD_HALL } from '../../define/CMD_HALL';
import type { Received } from '../../net/commands';
import { HallConnection, receive, toHall } from '../../net/connections';

/** The lucky cat: a few calls for coins a day, and once a month its savings. */
class ZhaoCaiInfoModel extends observable('ZhaoCaiInfo', () => ({
  backQueryCallMoney: null as Received<typeof CMD_HALL.QUERY_CALLMONEY> | null,
  backCallMoney: null as Received<typeof CMD_HALL.GAME_CALLMONEY> | null,
  backMonthlyBonus: null as Received<typeof CMD_HALL.RECV_CALLMONEY> | null,
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.QUERY_CALLMONEY]: this.setBackQueryCallMoney,
      [CMD_HALL.GAME_CALLMONEY]: this.setBackCallMoney,
      [CMD_HALL.RECV_CALLMONEY]: this.setBackMonthlyBonus,
    });
  }

  sendQueryCallMoney = toHall(CMD_HALL.QUERY_CALLMONEY);
  sendGameCallMoney = toHall(CMD_HALL.GAME_CALLMONEY);
  sendRecvCallMoney = toHall(CMD_HALL.RECV_CALLMONEY);
}
export const ZhaoCaiInfo = new ZhaoCaiInfoModel();
