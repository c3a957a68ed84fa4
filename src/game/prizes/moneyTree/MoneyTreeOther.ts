import { winPill } from '../../effects/winPill';
import { SeatGame } from '../../room/SeatGame';
import { CoinCount } from '../../seat/CoinCount';

/** The money tree of another player. It only shows his coins so far. */
export class MoneyTreeOther extends SeatGame {
  protected begin() {
    this.mark();
    const { label } = this.put(winPill('eff_planes/plane_0114'), this.room.seats.totals);
    const count = label.node.addComponent(new CoinCount(String, 0));
    count.show(0);
    this.receive('MoneyTreeNoticeInfo', ({ gold }) => count.show(gold));
    this.receive('MoneyTreeResult', () => this.end());
  }
}
