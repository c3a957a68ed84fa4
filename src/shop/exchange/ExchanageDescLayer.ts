import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { GOODS_TYPE_GIFT } from '~/common/define/goods';
import { buildPrefab } from '~/common/ui/screens';
import { refill } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { RichText } from '~/engine/widgets/richText';
import type { ScrollView } from '~/engine/widgets/scrollView';
import type { ExchangeScreen } from './exchangeItem';
import { isForMoney, isOpenTo, shownOffers } from './offers';
import { type Notice, noticeText } from './records';

/** In pixels a second. */
const SPEED = 40;

/** Shows the latest exchanges of all players in an endless scrolling strip, and below it the offers of one kind. */
export class ExchanageDescLayer extends Component {
  /** The two panels of the strip follow each other. One that has left it gets new texts and moves to the end. */
  m_noticeListBg1!: Node;
  m_noticeListBg2!: Node;
  m_goodsList!: ScrollView;
  private notices: Notice[] = [];
  /** How many rows were filled so far. */
  private addCount = 0;

  override start() {
    this.bind(HallExternInfo, 'BackQueryExchangeRecentList', ({ value }) => {
      this.notices = value.map(({ userID, nickName, score }) => ({
        userName: nickName || `ID_${userID}`,
        goodsDesc: score / 100,
      }));
      this.fill(this.m_noticeListBg1);
      this.fill(this.m_noticeListBg2);
    });
  }

  override update(dt: number) {
    const { m_noticeListBg1: first, m_noticeListBg2: second, notices } = this;
    if (!notices.length) return;
    first.y += dt * SPEED;
    second.y += dt * SPEED;
    if (first.y >= first.height) this.follow(first, second);
    else if (second.y >= first.height) this.follow(second, first);
  }

  showUI(screen: ExchangeScreen, showType: number) {
    const level = AccountInfo.menberOrder;
    const tiles = shownOffers(showType, level).map((offer) => {
      const tile = buildPrefab('exchangeItem')!;
      tile.setData(screen, offer);
      return tile;
    });
    refill(this.m_goodsList.content, ...tiles);
    // The tutorial points at the first offer for money that the player can take.
    const { goodsCount } = GoodsInfoDataCache.getGoodsInfoByID(GOODS_TYPE_GIFT);
    // Until the hall has sent his goods, his vouchers are unknown, and he may well have some.
    const vouchers = GoodsInfoDataCache.refreshGoods ? goodsCount : Number.POSITIVE_INFINITY;
    return tiles.find(({ offer }) => isForMoney(offer) && isOpenTo(offer, vouchers, level))?.node;
  }

  private follow(panel: Node, other: Node) {
    this.fill(panel);
    panel.y = other.y - panel.height;
  }
  private fill(panel: Node) {
    const { notices } = this;
    for (const row of panel.getComponentsInChildren(RichText)) {
      const notice = notices[this.addCount++ % notices.length];
      row.text = notice ? noticeText(notice) : '';
    }
  }
}
