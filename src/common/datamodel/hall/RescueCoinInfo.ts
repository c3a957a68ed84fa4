/*
 * Asks the hall how many rescues are left and claims one. `init` has to run before the first
 * request, because it registers the receivers that put the answers into the two fields. An answer
 * with code 0 is stored whole; with another code the setter gets null instead.
 */
import { game } from '~/config/state';
import { observable } from '~/engine/observable';
import { CMD_HALL } from '../../define/CMD_HALL';
import type { Received } from '../../net/commands';
import { HallConnection, receive, toHall } from '../../net/connections';
import { showTips } from '../../ui/screens';

/** Coins for players who have run out of them, a few times a day. A refusal shows a tip, and doesn't set the field. */
class RescueCoinInfoModel extends observable('RescueCoinInfo', () => ({
  BackQueryBenefit: null as Received<typeof CMD_HALL.HALL_QUERY_BENEFIT> | null,
  BackRecvBenefit: null as Received<typeof CMD_HALL.HALL_RECV_BENEFIT> | null,
})) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.HALL_QUERY_BENEFIT]: (answer) => {
        const isGranted = answer.code === 0;
        // The flag is 0 when `count` equals `max`, such as 3 of 3, and 1 at 2 of 3. It changes
        // before the field is set, so code bound to the field already reads the new flag.
        if (isGranted) game.isShowJiu = answer.count === answer.max ? 0 : 1;
        else showTips(answer.msg);
        this.setBackQueryBenefit(isGranted ? answer : null);
      },
      [CMD_HALL.HALL_RECV_BENEFIT]: (answer) => {
        const isGranted = answer.code === 0;
        if (!isGranted) showTips(answer.msg);
        this.setBackRecvBenefit(isGranted ? answer : null);
      },
    });
  }

  sendQueryBenefitRequest = toHall(CMD_HALL.HALL_QUERY_BENEFIT);
  sendRecvBenefitRequest = toHall(CMD_HALL.HALL_RECV_BENEFIT);
}
export const RescueCoinInfo = new RescueCoinInfoModel();
