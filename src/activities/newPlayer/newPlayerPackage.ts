/*
 * Follows the offer from request to purchase. start subscribes and then requests it; each offer
 * that arrives goes through show, which either closes the popup or keeps the offer for onClickBuy
 * and fills the labels.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { HallConnection } from '~/common/net/connections';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { type Labelled, lightOf } from '~/common/widget/kit';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';

type Offer = NonNullable<typeof PayInfo.NewPlayerPackage>;

/** Sells a welcome pack once, and closes when it is bought. */
export class newPlayerPackage extends PopupBaseLayer {
  override isAni = true;
  goldNum!: Label;
  giftNum!: Label;
  presentNum!: Label;
  /** Shows the price. */
  buyBtn!: Labelled<Button>;
  private offer?: Offer;

  override start() {
    // A payment doesn't close the popup by itself: the offer is requested again, and show closes
    // once availableTimes is down to 0.
    this.bind(PayInfo, 'paymentNofity', () => PayInfo.sendQueryNewPlayerPackageInfo());
    this.listen('onShowGame', () => {
      if (!HallConnection.isConnected()) this.p_finish();
    });
    this.watch(PayInfo, 'NewPlayerPackage', (offer) => this.show(offer));
    PayInfo.sendQueryNewPlayerPackageInfo();
  }

  /** Works once each time the popup is opened. */
  onClickBuy() {
    if (!this.offer) return;
    // Nothing in this class turns the button or its light on again, so a second click can't start
    // a second purchase.
    this.buyBtn.interactable = lightOf(this.buyBtn).active = false;
    buyOffer(this.offer, this.node);
  }

  private show(offer: Offer) {
    if (offer.availableTimes <= 0) {
      this.p_finish();
      return;
    }
    this.offer = offer;
    this.buyBtn.label.text = `${offer.price}元抢购`;
    this.goldNum.text = offer.gold;
    this.giftNum.text = offer.gift;
    this.presentNum.text = `${offer.presentMin}~${offer.presentMax}`;
  }
}
