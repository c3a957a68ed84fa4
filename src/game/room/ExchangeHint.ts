import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { EXCHANGE_FOR_MONEY, HallExternInfo, isEarned } from '~/common/datamodel/hall/HallExternInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { onNewDay } from '~/common/ui/newDay';
import { isReviewed } from '~/config/settings';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { exchangeHint } from './ExchangeHint.layout';
import { RoomFeature } from './RoomFeature';

/** `dayType` of an item that can be exchanged on a limited number of days. */
const SOME_DAYS = 2;

/** Shows the next payout that the player can get for his vouchers. */
export class ExchangeHint extends RoomFeature {
  exchangeTips!: Node;
  exchangehongbaoLabel!: Label;
  exchangeTipsLabel!: Label;

  override layout() {
    return exchangeHint(this);
  }

  override onLoad() {
    this.exchangeTips.active = false;
    // While a store reviews the app, nothing offers money.
    if (isReviewed()) return;
    this.bind(HallExternInfo, 'BackQueryExchangeItem', () => this.exchangeHongbaoTips());
    const request = HallExternInfo.sendRequestQueryExchangeItem;
    // Also set by each login: the answer may have been lost with the connection.
    this.watch(AccountInfo, 'menberOrder', request);
    // A payment may have brought further exchanges, and a new day brings back those that were used up.
    this.bind(PayInfo, 'paymentNofity', ({ value }) => value?.length && request());
    onNewDay(this, request);
  }

  private exchangeHongbaoTips() {
    const level = AccountInfo.menberOrder;
    const items = HallExternInfo.BackQueryExchangeItem.filter(
      (item) => item.goodType === EXCHANGE_FOR_MONEY && isEarned(item),
    );
    const today = items.find(
      ({ vipLowest, selfLeftNum, dayType, limitDays, selfUseNum }) =>
        vipLowest <= level && selfLeftNum > 0 && (dayType !== SOME_DAYS || limitDays > selfUseNum),
    );
    const next = items.find(({ vipLowest }) => vipLowest === level + 1);
    const shown = today ?? next;
    this.exchangehongbaoLabel.text = shown ? `${shown.nameStr.split('元')[0]}元` : '';
    this.exchangeTipsLabel.text = today ? '今日可领' : next ? '升级可领' : '明日可领';
    this.exchangeTips.active = true;
  }
}
