import type { Payment } from '~/common/datamodel/hall/PayInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { currencies, GOODS_TYPE_ANY_WORD } from '~/common/define/goods';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { RewardDesk } from '~/common/goods/rewardDesk';
import type { RewardGoodsEntry } from '~/common/ui/screens';
import type { Labelled } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import { bus } from '~/engine/events';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import { buyOffer } from '~/platform/payment/purchase';
import { fillPack } from '../packCard';
import { isWord, prizeOf } from './prizes';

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
  /** The pack for which the player has started a payment here that has not arrived yet. */
  private bought?: Pack;

  /** The payment opens on the popup of all pages. */
  constructor(private readonly hub: Component) {
    super();
  }

  override onLoad() {
    this.watch(TaskSystemInfo, 'PayItem', (offers) => {
      for (const [index, face] of this.packs.entries()) if (offers[index]) this.showPack(face, offers[index]);
    });
    RewardDesk.setOptions(this, {
      takes: (payment) => this.paySuccess(payment),
      awaits: (goods) => this.bought !== undefined && hasGoodsOf(this.bought, goods),
    });
  }

  onClickBuy(index: number) {
    const pack = TaskSystemInfo.PayItem[index];
    if (!pack) return;
    this.bought = pack;
    buyOffer(pack, this.hub.node);
  }

  private showPack(face: PackFace, { gold, gift, itemList, price }: Pack) {
    const items = OnceGoldSplit(itemList);
    const goods = items.filter(({ goodsID }) => goodsID !== GOODS_TYPE_ANY_WORD);
    fillPack(face.goods, [...currencies({ gold, gift }), ...goods].slice(0, SLOTS));
    face.words = items.find((one) => !goods.includes(one))?.goodsCount ?? 0;
    face.button.label.text = `${price}元`;
  }

  /**
   * A box deals the word cards that the server has drawn. Then a popup shows the other goods of the pack. The notice may
   * list only a part of all that, or nothing.
   */
  private paySuccess({ payID, itemList }: Payment): boolean {
    const pack = TaskSystemInfo.PayItem.find(({ id }) => id === payID);
    if (!pack || !this.bought) return false;
    this.bought = undefined;
    const goods = new Map([...goodsOf(pack), ...OnceGoldSplit(itemList)].map((one) => [one.goodsID, one]));
    RewardDesk.report([...goods.values()], (news) => bus.fire('getLoginPrize', prizeOf(news)));
    return true;
  }
}

const goodsOf = ({ itemList, gold, gift }: Pack) => [...OnceGoldSplit(itemList), ...currencies({ gold, gift })];
/** Word cards are drawn by the server, so the pack doesn't list them. */
const hasGoodsOf = (pack: Pack, goods: RewardGoodsEntry[]) =>
  goods.some(isWord) ||
  goodsOf(pack).some((sold) => goods.some((one) => one.goodsID === sold.goodsID && one.goodsCount === sold.goodsCount));
