import { PayInfo, type PaymentNotifyItem } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { currencies, GOODS_TYPE_ANY_WORD } from '~/common/define/goods';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import type { Labelled } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import { bus } from '~/engine/events';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import { buyOffer } from '~/platform/payment/purchase';
import { fillPack } from '../packCard';
import { prizeOf } from './prizes';

type Pack = (typeof TaskSystemInfo.PayItem)[number];

/** What a pack's card shows. */
export interface PackFace {
  goods: Node;
  button: Labelled<Button>;
  /** Word cards that come with it. */
  words: number;
}

/** Kinds of goods on a card. */
const SLOTS = 5;

/** Four reduced packs that bring word cards, too. */
export class buyGift extends Component {
  packs: PackFace[] = [];
  /** A purchase that began here is still to be paid. */
  private isSendGet = false;

  /** What opens to pay stands on the hub. */
  constructor(private readonly hub: Component) {
    super();
  }

  override onLoad() {
    this.watch(TaskSystemInfo, 'PayItem', (offers) => {
      for (const [index, face] of this.packs.entries()) if (offers[index]) this.showPack(face, offers[index]);
    });
    this.bind(PayInfo, 'paymentNofity', ({ value }) => {
      for (const payment of value ?? []) this.paySuccess(payment);
    });
  }

  onClickBuy(_: unknown, index: number) {
    const pack = TaskSystemInfo.PayItem[index];
    if (!pack) return;
    this.isSendGet = true;
    buyOffer(pack, this.hub.node);
  }

  private showPack(face: PackFace, { gold, gift, itemList, price }: Pack) {
    const items = OnceGoldSplit(itemList);
    const goods = items.filter(({ goodsID }) => goodsID !== GOODS_TYPE_ANY_WORD);
    fillPack(face.goods, [...currencies({ gold, gift }), ...goods].slice(0, SLOTS));
    face.words = items.find((one) => !goods.includes(one))?.goodsCount ?? 0;
    face.button.label.text = `${price}元`;
  }

  /** The server draws the word cards; the rest is as the pack says. A box deals it all: the notice has no more to show. */
  private paySuccess(payment: PaymentNotifyItem) {
    const pack = TaskSystemInfo.PayItem.find(({ id }) => id === payment.payID);
    if (!pack || !this.isSendGet) return;
    this.isSendGet = false;
    const { gold, gift, itemList } = pack;
    const { wordList } = prizeOf(OnceGoldSplit(payment.itemList));
    const listtabel = [...OnceGoldSplit(itemList), ...currencies({ gold, gift })];
    if (!listtabel.length) return;
    payment.itemList = '';
    bus.fire('getLoginPrize', { wordList, listtabel });
    TaskSystemInfo.sendDoubleSectionQuery();
  }
}
