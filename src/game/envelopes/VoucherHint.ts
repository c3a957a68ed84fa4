import { RoomFeature } from '../room/RoomFeature';
import { isSpeedUpOffered } from './speedUp/reminder';

/** After a small win of vouchers, a hint recommends the speed-up, if there is one. It waits while a pack is open. */
export class VoucherHint extends RoomFeature {
  private bFewHongBaoTip = false;

  setFewHongBaoNumTip(isFew: boolean) {
    this.bFewHongBaoTip = isFew;
  }

  override update() {
    if (!this.bFewHongBaoTip || this.room.node.getChild('hongbaoJiasuLayer')) return;
    this.bFewHongBaoTip = false;
    if (isSpeedUpOffered()) this.room.my?.showHongBaoTip();
  }
}
