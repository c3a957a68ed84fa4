import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { type ExchangeItem, HallExternInfo, isEarned } from '~/common/datamodel/hall/HallExternInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { formatTimeString } from '~/common/tool/time';
import { openPrefab, showPopNormalWindow, showTips } from '~/common/ui/screens';
import { countDown } from '~/common/widget/countDown';
import { refill } from '~/common/widget/kit';
import { golden } from '~/common/widget/look';
import { isAndroid } from '~/config/settings';
import { TOP_LAYER_ZORDER } from '~/config/state';
import type { Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Label } from '~/engine/widgets/label';
import { checkName } from '~/platform/web/nameCheck';
import { keepExchange } from './exchangeSwitch';
import { isForMoney } from './offers';
import { tileFace } from './tileFace';

/** The part of the exchange's screen that its tiles use. */
export interface ExchangeScreen {
  readonly node: Node;
  /** Whether tiles react to taps. */
  readonly isAllowClickExchange: boolean;
  /** The kind of offer on the tile that was tapped last. */
  clickType: number;
  /** Called when a tile was tapped; with the offer if the player can have it. */
  onClickType(offer?: ExchangeItem): void;
  bindPhone(): void;
  realName(): void;
  showExchangeJiayoubao(offer: ExchangeItem): void;
}

/**
 * One offer of the exchange. After a tap it checks all conditions, and shows the player the first one that he doesn't
 * meet.
 */
export class exchangeItem extends Component {
  offer!: ExchangeItem;
  /** The time left for the ticket of the new player's week. */
  timeNode?: Label;
  private screen!: ExchangeScreen;
  /** The node on which the shop opens. */
  private parent!: Node;
  private countdown?: Timer;

  setData(screen: ExchangeScreen, offer: ExchangeItem, parent = screen.node) {
    Object.assign(this, { screen, offer, parent });
    refill(this.node, ...tileFace(this, offer));
  }

  override start() {
    if (!this.timeNode) return;
    this.bind(TaskSystemInfo, 'Novice7dayInfo', ({ value }) => value && this.countDown(value.leftTime));
    TaskSystemInfo.sendNovice7dayIntoDayTask();
  }

  onClick() {
    const { screen, offer } = this;
    if (!screen.isAllowClickExchange) return;
    if (HallExternInfo.isExchanging) showTips('兑换中...');
    else if (!isEarned(offer)) {
      showTips('100元兑换券不足，快完成任务领取吧~');
      openPrefab('NewPlayer7DayRewards');
    } else {
      screen.clickType = offer.goodType;
      if (isForMoney(offer)) this.exchange();
      else if (offer.leftNum > 0) screen.onClickType(offer);
      else showTips('今日库存不足');
    }
  }

  /** A click on the button of an offer that is used up for today. */
  onClickBuy() {
    this.screen.showExchangeJiayoubao(this.offer);
  }

  private exchange() {
    const { screen, offer } = this;
    if (isAndroid() && !AccountInfo.bindingInfo) {
      screen.onClickType();
      screen.bindPhone();
    } else if (offer.vipLowest > 0)
      checkName('exchange', {
        prove: () => screen.node.isValid && screen.realName(),
        goOn: () => screen.node.isValid && this.checkOffer(),
        onAnswer: keepExchange,
      });
    else this.checkOffer();
  }

  private checkOffer() {
    const { screen, offer } = this;
    if (AccountInfo.menberOrder < offer.vipLowest) this.sendToShop();
    else if (offer.leftNum > 0 && offer.selfLeftNum > 0) screen.onClickType(offer);
    else {
      screen.onClickType();
      showTips('机长您来晚了，今日该红包已被兑换完');
    }
  }

  private sendToShop() {
    showPopNormalWindow({
      contentText: `VIP等级不足${golden(`VIP${this.offer.vipLowest}`)},请充值提升VIP等级`,
      rightBtnText: '充值',
      rightBtnCallBack: () => {
        openPrefab('shopLayer', this.parent, { order: TOP_LAYER_ZORDER });
      },
      leftBtnText: '返回',
    });
  }

  private countDown(seconds: number) {
    const label = this.timeNode!;
    this.countdown?.cancel();
    this.countdown = countDown(this, seconds, (left) => {
      label.text = formatTimeString(left);
      label.node.active = left >= 0;
    });
  }
}
