import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { guideName } from '~/common/datamodel/hall/GuideInfo';
import {
  EXCHANGE_FOR_COINS,
  EXCHANGE_FOR_MONEY,
  type ExchangeItem,
  HallExternInfo,
  TX_ALIPAY,
} from '~/common/datamodel/hall/HallExternInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { GOODS_TYPE_GIFT } from '~/common/define/goods';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { GuideManager } from '~/common/guide/GuideManager';
import type { guideLayer } from '~/common/guide/guideLayer';
import { ask, PATIENCE } from '~/common/ui/ask';
import { onNewDay } from '~/common/ui/newDay';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { openPrefab, showTips } from '~/common/ui/screens';
import { selectTab, type Tab } from '~/common/widget/kit';
import { online, session } from '~/config/state';
import type { Node } from '~/engine/node';
import type { ExchanageDescLayer } from './ExchanageDescLayer';
import type { ExchangeScreen } from './exchangeItem';
import { checkExchange } from './exchangeSwitch';
import type { exchangeType } from './exchangeType';
import { proposals } from './offers';

/** The tutorial's last step points at an offer for money. Without one that the player can take, the step is done. */
const GUIDE = guideName[7]!;
/** Seconds until the offers are in their places. */
const SETTLE = 0.2;
/** Seconds for which the player can read the tip. */
const READING = 1.2;

/** The exchange: vouchers for money or coins. */
export class exchangeLayerNew extends PopupBaseLayer implements ExchangeScreen {
  override openingSound = 'audio/exchange';
  m_descLayer!: ExchanageDescLayer;
  m_hongbaoBtnNode!: Tab;
  m_jinbiBtnNode!: Tab;
  clickType = 0;
  /** The offers are loaded, and the tutorial has shown its step, if it is due. */
  private isReady = false;
  private m_showType = EXCHANGE_FOR_MONEY;
  private firstTile?: Node;
  private guide?: guideLayer;
  private confirmation?: exchangeType;

  override start() {
    this.bind(HallExternInfo, 'BackQueryExchangeItem', () => this.initUI());
    this.bind(HallExternInfo, 'BackPresentToMoney', ({ value }) => this.refreshBackPresentToMoney(value));
    // By then the new list of offers has arrived.
    this.listen('payoutSeen', () => this.showExchangeTips());
    this.bind(HallExternInfo, 'ExchangeGoodsInfo', () => this.request());
    RewardDesk.setOptions(this, { only: 'cards' });
    // Any payment may have brought further exchanges or a higher VIP level.
    this.bind(PayInfo, 'paymentNofity', ({ value }) => value?.length && this.request());
    // The last envelope of the new player's week makes the ticket.
    this.bind(TaskSystemInfo, 'Novice7dayRedPacket', () => this.request());
    // Offers that were used up are available again.
    onNewDay(this, () => this.request());
    // Logged in again: an answer may have been lost with the connection.
    this.bind(AccountInfo, 'userInfoAccount', () => this.request());
    this.initData();
  }

  get isAllowClickExchange() {
    return this.isReady;
  }

  /** The web platform decides whether the player may exchange for money. */
  initData() {
    const isForMoney = online.exchange === true;
    this.m_hongbaoBtnNode.node.active = isForMoney;
    this.choose(isForMoney ? EXCHANGE_FOR_MONEY : EXCHANGE_FOR_COINS);
    this.request();
  }

  onClickShowTipBtn(showType: number) {
    this.choose(showType);
    this.showOffers();
  }
  onClickRecord() {
    openPrefab('exchangeRecord', this.node);
  }
  onClickQuestion() {
    openPrefab('exchangeQusetion', this.node);
  }

  onClickType(offer?: ExchangeItem) {
    this.guide?.onClickGuide();
    // Two answers about the player's name may arrive, but one popup is enough.
    if (!offer || this.confirmation?.isValid) return;
    this.confirmation = openPrefab('exchangeType', this.node, { before: (popup) => popup.init(offer) });
  }

  bindPhone() {
    openPrefab('bindPhoneLayer', this.node);
  }
  realName() {
    openPrefab('realNameAuthenticationLayer', this.node);
  }
  showExchangeJiayoubao(offer: ExchangeItem) {
    const open = () => openPrefab('ExchangeJiayoubaoLayer', this.node, { before: (popup) => popup.setData(offer) });
    ask(this, PayInfo, 'exchagneJiayoubao', () => PayInfo.sendExchangeJiayoubao(offer.payID), {
      seconds: PATIENCE,
      onAnswer: ({ list }) => list.some(({ id, canBuy }) => id === offer.payID && canBuy) && open(),
    });
  }

  private request() {
    HallExternInfo.sendQueryExchangeRecentList();
    HallExternInfo.sendRequestQueryExchangeItem();
    // The hall has asked as well, but its answer was lost or is still to come.
    if (online.exchange === undefined) checkExchange(() => this.isValid && online.exchange && this.offerMoney());
  }

  private offerMoney() {
    // Several answers may come. A later one must not change the tab again.
    if (this.m_hongbaoBtnNode.node.active) return;
    this.m_hongbaoBtnNode.node.active = true;
    // A player who has chosen an offer meanwhile stays with it.
    if (!this.clickType) this.onClickShowTipBtn(EXCHANGE_FOR_MONEY);
  }
  private choose(showType: number) {
    this.m_showType = showType;
    selectTab([this.m_hongbaoBtnNode, this.m_jinbiBtnNode], showType - 1);
  }
  private showOffers() {
    this.firstTile = this.m_descLayer.showUI(this, this.m_showType);
  }

  private initUI() {
    // The tutorial points at a tile, which must not be replaced.
    if (this.guide?.isValid) return;
    this.showOffers();
    if (session.isNewPlayer) this.scheduleOnce(() => this.startNextGuide(), SETTLE);
    else this.isReady = true;
  }

  private startNextGuide() {
    if (GuideManager.checkIsShowGuide(GUIDE))
      this.guide ??= GuideManager.showGuideLayer(GUIDE, this.node, this.firstTile);
    this.isReady = true;
  }

  private refreshBackPresentToMoney({ price, num }: typeof HallExternInfo.BackPresentToMoney) {
    this.request();
    if (this.isToAlipay) showTips(`消耗礼券：${price} 获取 ${num / 100}元`, READING);
  }
  private get isToAlipay() {
    return this.clickType === EXCHANGE_FOR_MONEY && HallExternInfo.BackPresentToMoney.txType === TX_ALIPAY;
  }

  private showExchangeTips() {
    if (!this.isToAlipay || this.confirmation?.isValid) return;
    const { goodsCount } = GoodsInfoDataCache.getGoodsInfoByID(GOODS_TYPE_GIFT);
    const { current, next } = proposals(goodsCount, AccountInfo.menberOrder);
    if (current) openPrefab('ExchangeTipsLayer', this.node, { before: (popup) => popup.showUI(this, current, next) });
  }
}
