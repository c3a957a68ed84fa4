import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GoodsInfoDataCache } from '~/common/datamodel/hall/GoodsInfoDataCache';
import { EXCHANGE_FOR_MONEY, HallExternInfo } from '~/common/datamodel/hall/HallExternInfo';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { showRewardOnce } from '~/common/ui/rewardOnce';
import { buildPrefab } from '~/common/ui/screens';
import { refill } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { RichText } from '~/engine/widgets/richText';
import type { ScrollView } from '~/engine/widgets/scrollView';
import type { ExchangeScreen } from './exchangeItem';
import { shownOffers } from './offers';
import { type Notice, noticeText } from './records';

/** Pixels a second. */
const SPEED = 40;

/** Tells who exchanged last, in a strip that runs without end, and lists the offers of one kind. */
export class ExchanageDescLayer extends Component {
  /** They follow each other through the window; each is filled anew when it has left it. */
  m_noticeListBg1!: Node;
  m_noticeListBg2!: Node;
  m_goodsList!: ScrollView;
  private notices: Notice[] = [];
  /** Rows that were filled so far. */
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
    this.bind(HallExternInfo, 'ExchangeGoodsInfo', ({ value: { goodsInfoList } }) => {
      const goods = OnceGoldSplit(goodsInfoList);
      // A room shows by itself what goods arrive.
      if (!GoodsInfoDataCache.isGame) showRewardOnce(goods, 'answer');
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
    const tiles = shownOffers(showType, AccountInfo.menberOrder).map((offer) => {
      const tile = buildPrefab('exchangeItem')!;
      tile.setData(screen, offer);
      return tile;
    });
    refill(this.m_goodsList.content, ...tiles);
    // The tutorial points at the first one for money.
    return showType === EXCHANGE_FOR_MONEY ? tiles[0]?.node : undefined;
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
