import { CMD_HALL } from '../../define/CMD_HALL';
import { toHall } from '../../net/connections';
import { hallModel } from '../model';

/** The lucky cat: a few calls for coins a day, and once a month its savings. */
class ZhaoCaiInfoModel extends hallModel('ZhaoCaiInfo', {
  backQueryCallMoney: CMD_HALL.QUERY_CALLMONEY,
  backCallMoney: CMD_HALL.GAME_CALLMONEY,
  backMonthlyBonus: CMD_HALL.RECV_CALLMONEY,
}) {
  sendQueryCallMoney = toHall(CMD_HALL.QUERY_CALLMONEY);
  sendGameCallMoney = toHall(CMD_HALL.GAME_CALLMONEY);
  sendRecvCallMoney = toHall(CMD_HALL.RECV_CALLMONEY);
}
export const ZhaoCaiInfo = new ZhaoCaiInfoModel();
