import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection, on, receive, toHall } from '~/common/net/connections';
import type { Read } from '~/common/net/ProtoBuilder';
import { game } from '~/config/state';
import { observable } from '~/engine/observable';
import { showTips } from '../../ui/screens';

/** Coins for players who have run short, a few times a day. A refusal is told as a tip and leaves its field empty. */
class RescueCoinInfoModel extends observable('RescueCoinInfo', () => ({
  BackQueryBenefit: null as Read<'loginServer.rescueCoin.s2c.BackQueryBenefit'> | null,
  BackRecvBenefit: null as Read<'loginServer.rescueCoin.s2c.BackRecvBenefit'> | null,
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.HALL_QUERY_BENEFIT]: on('loginServer.rescueCoin.s2c.BackQueryBenefit', (answer) => {
        const isGranted = answer.code === 0;
        if (isGranted) game.isShowJiu = answer.count === answer.max ? 0 : 1;
        else showTips(answer.msg);
        this.setBackQueryBenefit(isGranted ? answer : null);
      }),
      [CMD_HALL.HALL_RECV_BENEFIT]: on('loginServer.rescueCoin.s2c.BackRecvBenefit', (answer) => {
        const isGranted = answer.code === 0;
        if (!isGranted) showTips(answer.msg);
        this.setBackRecvBenefit(isGranted ? answer : null);
      }),
    });
  }

  sendQueryBenefitRequest = toHall(CMD_HALL.HALL_QUERY_BENEFIT, 'loginServer.rescueCoin.c2s.BackQueryBenefit');
  sendRecvBenefitRequest = toHall(CMD_HALL.HALL_RECV_BENEFIT, 'loginServer.rescueCoin.c2s.BackRecvBenefit');
}
export const RescueCoinInfo = new RescueCoinInfoModel();
