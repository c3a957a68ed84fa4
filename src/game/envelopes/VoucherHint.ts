import { RoomFeature } from '../room/RoomFeature';

/** After a small win of vouchers, a hint says how to get more. It waits until no speed-up pack is open. */
export class VoucherHint extends RoomFeature {
  private bFewHongBaoTip = false;

  setFewHongBaoNumTip(isFew: boolean) {
    this.bFewHongBaoTip = isFew;
  }

  override update() {
    if (!this.bFewHongBaoTip || this.room.node.getChild('hongbaoJiasuLayer')) return;
    this.bFewHongBaoTip = false;
    this.room.my?.showHongBaoTip();
  }
}
