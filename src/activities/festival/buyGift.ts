import type { Payment } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { currencies, GOODS_TYPE_ANY_WORD } from '~/common/define/goods';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { RewardDesk } from '~/common/goods/rewardDesk';
import type { Labelled } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import { bus } from '~/engine/events';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import { buyOffer } from '~/platform/payment/purchase';
import { fillPack } from '../packCard';
import { prizeOf } from './prizes';

type Pack = (typeof TaskSystemInfo.PayItem)[number];

/** The parts of a pack's card. */
export interface PackFace {
  goods: Node;
  button: Labelled<Button>;
  /** Word cards in the pack. */
  words: number;
}

/** Kinds of goods on a card. */
const SLOTS = 5;

/** Four reduced packs that also contain word cards. */
export class buyGift extends Component {
  packs: PackFace[] = [];
  /** The player has started a payment here that has not arrived yet. */
  private isSendGet = false;

  /** The payment opens on the popup of all pages. */
  constructor(private readonly hub: Component) {
    super();
  }

  override onLoad() {
    this.watch(TaskSystemInfo, 'PayItem', (offers) => {
      for (const [index, face] of this.packs.entries()) if (offers[index]) this.showPack(face, offers[index]);
    });
    RewardDesk.setOptions(this, { takes: (payment) => this.paySuccess(payment) });
  }

  onClickBuy(index: number) {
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

  /** A box deals the word cards that the server has drawn. Then a popup shows the other goods of the pack. */
  private paySuccess({ payID, itemList }: Payment): boolean {
    const pack = TaskSystemInfo.PayItem.find(({ id }) => id === payID);
    if (!pack || !this.isSendGet) return false;
    this.isSendGet = false;
    const { wordList } = prizeOf(OnceGoldSplit(itemList));
    const { gold, gift } = pack;
    bus.fire('getLoginPrize', {
      wordList,
      listtabel: [...OnceGoldSplit(pack.itemList), ...currencies({ gold, gift })],
    });
    return true;
  }
}
