import type { OrderItem } from '~/common/datamodel/hall/offers';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { type ChargeArgs, ch_Other, ch_YJ } from '~/common/define/payChannels';
import { ADULT } from '~/common/ui/minors';
import { openPrefab, showTips } from '~/common/ui/screens';
import { isIos, isReviewed, settings } from '~/config/settings';
import { session } from '~/config/state';
import type { Node } from '~/engine/node';
import { checkName } from '../web/nameCheck';
import { AppPurcharse } from './AppPurchaseRelate';
import { ApplePay } from './applePay';
import { PurcharseConfig } from './PurcharseConfig';

/**
 * Buys something for real money. A player who has not proven his name may have to do so first, and minors can't pay.
 * `parent` is the selling screen, on which all popups open.
 */
export function buy(args: ChargeArgs, parent: Node) {
  ifAllowed(() => (isIos() ? ApplePay.pay(args) : pay(args, parent)));
}

/** Buys what a catalogue offers. */
export function buyOffer({ id, price = 0, name = '' }: Pick<OrderItem, 'id' | 'price' | 'name'>, parent: Node) {
  buy({ channel: settings.ch_Default, packageID: id, productPrice: price, productDes: name }, parent);
}

/** Buys a pack of the client's own table by its number. `soldOut` is the tip for a pack that can't be bought again. */
export function buyPackage(index: number, parent: Node, soldOut?: string) {
  const channel = settings.ch_Default;
  const { productType: packageID, productPrice, productDes } = PurcharseConfig.getPackage(channel)[index]!;
  if (soldOut && PayInfo.cheackGiftStatus([packageID])) showTips(soldOut);
  else ifAllowed(() => pay({ channel, packageID, productPrice, productDes }, parent));
}

function ifAllowed(goOn: () => void) {
  checkName('payment', {
    // The player may simply close it.
    prove: () => openPrefab('realNameAuthenticationLayer'),
    goOn() {
      if (session.MyUserInfo.isRealName && session.MyUserInfo.age < ADULT) showTips('未满18周岁，无法充值!');
      else if (!isReviewed()) goOn();
    },
  });
}

/** Pays through the build's own channel, if it has one. Otherwise the player chooses. */
function pay(args: ChargeArgs, parent: Node) {
  const { ch_Default } = settings;
  if (ch_Default === ch_Other || ch_Default === ch_YJ) AppPurcharse(args);
  else openPrefab('ChooseChargeLayer', parent)?.init(args);
}
