import { winPill } from '../../effects/winPill';
import { SeatGame } from '../../room/SeatGame';
import { CoinCount } from '../../seat/CoinCount';

/** Another seat's money tree: only what it has brought so far. */
export class MoneyTreeOther extends SeatGame {
  protected begin() {
    this.mark();
    const { label } = this.put(winPill('eff_planes/plane_0114'), this.room.seats.totals);
    const count = label.node.addComponent(new CoinCount(String, 0));
    count.show(0);
    this.hear('MoneyTreeNoticeInfo', ({ gold }) => count.show(gold));
    this.hear('MoneyTreeResult', () => this.end());
  }
}
