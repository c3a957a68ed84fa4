/*
 * Fills the cards of the limited packs and sells the packs. Data runs in a circle: a query updates
 * PayInfo.RecvElevenGift, the watcher redraws the dates and cards, and goods that arrive after a
 * purchase cause the next query. The counts therefore come from the sale data and are not raised
 * locally on a click.
 */
import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { currencies } from '~/common/define/goods';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { RewardDesk } from '~/common/goods/rewardDesk';
import { timeSpan } from '~/common/tool/time';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import type { Labelled } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import { buyOffer } from '~/platform/payment/purchase';
import { closeWithHall } from '../closeWithHall';
import { fillPack } from '../packCard';

type Pack = NonNullable<typeof PayInfo.RecvElevenGift>['payitem'][number];

/** The parts of a pack's card. */
interface GiftCard {
  item: Node;
  buyTimes: Label;
  buyBtn: Labelled<Button>;
}

/** Cells on a card. */
const CELLS = 4;
/**
 * With a limit of 3, a pack bought twice is still for sale, and one bought three times is not.
 */
const isLeft = ({ alreadybuyCount, buyCount }: Pack) => alreadybuyCount < buyCount;

/** Four reduced packs that can be bought a few times a day during double eleven. */
export class elevenGift extends PopupBaseLayer {
  override isAni = true;
  timeDate!: Label;
  giftList: GiftCard[] = [];

  override onLoad() {
    this.bind(HallGoodsInfo, 'offsetGoodsInfo', () => this.query());
    // A room also reports the goods of others.
    this.bind(GameGoodsInfo, 'offsetGoodsInfo', ({ value }) => AccountInfo.isMe(value.userId) && this.query());
    RewardDesk.setOptions(this, { only: 'cards' });
    closeWithHall(this);
    this.watch(PayInfo, 'RecvElevenGift', ({ startTime, endTime, payitem }) => {
      this.timeDate.text = `活动时间：${timeSpan('yyyy.MM.dd ', startTime, endTime, '—')}`;
      // Cards and packs are paired by index. A card without a pack keeps its former content, and
      // packs beyond the last card aren't shown.
      for (const [index, card] of this.giftList.entries()) if (payitem[index]) this.fill(card, payitem[index]);
    });
    this.query();
  }

  onClickBuy(index: number) {
    const pack = PayInfo.RecvElevenGift?.payitem[index];
    // Before the first sale data there is no pack, so a click does nothing. The limit is checked
    // here again, apart from the button's own state.
    if (pack && isLeft(pack)) buyOffer(pack, this.node);
  }

  private query() {
    PayInfo.sendQueryElevenGiftInfo();
  }

  private fill({ item, buyTimes, buyBtn }: GiftCard, pack: Pack) {
    const { gold, gift, itemList, alreadybuyCount, buyCount, price } = pack;
    // Currencies come first, so they keep their cells when the list is cut: two currencies and
    // three further entries lose the last entry.
    fillPack(item, [...currencies({ gold, gift }), ...OnceGoldSplit(itemList)].slice(0, CELLS));
    buyTimes.text = `每日限购${alreadybuyCount}/${buyCount}次`;
    buyBtn.interactable = isLeft(pack);
    buyBtn.label.text = isLeft(pack) ? `${price} 元` : '明日再来';
  }
}
