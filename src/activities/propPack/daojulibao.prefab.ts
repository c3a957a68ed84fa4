/*
 * Builds the popup that sells a pack with the wild or the scatter card. The builder gives the
 * component its empty labels and nodes, and two functions for the looks and the tiles. `initData`
 * fills the popup through them, so it can run only after the builder. The generator at the end
 * fills the same popup with one pack and then the other.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import {
  GOODS_TYPE_COIN,
  GOODS_TYPE_GEM,
  GOODS_TYPE_LOCK,
  GOODS_TYPE_SCATTER,
  GOODS_TYPE_WILD,
  type GoodsCount,
} from '~/common/define/goods';
import { prefab } from '~/common/ui/prefab';
import { updateImage } from '~/common/widget/assets';
import { column, extras, label, packPopup, payButton, ribbon, sprite, worth } from '~/common/widget/kit';
import { money, TEXT } from '~/common/widget/look';
import { PopUpAnimEnter } from '~/common/widget/PopUpAnimEnter';
import { DaoJuLiBaoLayer } from './DaoJuLiBaoLayer';

const NAMES: Record<number, string> = {
  [GOODS_TYPE_WILD]: '狂暴卡',
  [GOODS_TYPE_LOCK]: '瞄准卡',
  [GOODS_TYPE_SCATTER]: '散射卡',
  [GOODS_TYPE_COIN]: '金币',
  [GOODS_TYPE_GEM]: '钻石',
};
/**
 * Goods without an entry still get a general name, so an unexpected item in a pack doesn't leave a
 * gap.
 */
const nameOf = (goodsID: number) => NAMES[goodsID] ?? '道具卡';

/** The pictures of coins and diamonds, which are piles. */
const PICTURES: Record<number, string> = {
  [GOODS_TYPE_COIN]: 'hall/shop/gold3',
  [GOODS_TYPE_GEM]: 'hall/shop/zuanshi3',
};
const pictureOf = (goodsID: number) => PICTURES[goodsID] ?? `hall/goods/${goodsID}`;

/**
 * `setLooks` reads an entry without a fallback, so a card that gets a pack in the manager needs
 * one here too.
 */
const LOOKS: Record<number, [title: string, hero: string]> = {
  [GOODS_TYPE_WILD]: ['狂暴礼包', 'prop-wild'],
  [GOODS_TYPE_SCATTER]: ['散射礼包', 'prop-scatter'],
};

/** The card comes first and is larger, the other goods are extras. */
const goods = ([card, ...others]: GoodsCount[]) =>
  card
    ? [
        worth(
          'violet',
          sprite(pictureOf(card.goodsID), { width: 270, height: 270 }, { stretch: true }),
          label(nameOf(card.goodsID), { ...TEXT.line, size: 44 }),
          label(`x${card.goodsCount}`, { ...money(140), lineHeight: 130, fit: 380 }),
        ),
        extras(
          ...others.map(({ goodsID, goodsCount }): [string, string] => [
            pictureOf(goodsID),
            `${nameOf(goodsID)}x${goodsCount}`,
          ]),
        ),
      ]
    : [];

export default prefab(
  DaoJuLiBaoLayer,
  (self) => {
    const title = ribbon('狂暴礼包');
    const hero = sprite('hall/hero/prop-wild', { scale: 1.45 });
    // Changes the existing title and picture instead of building new ones, so `initData` can be
    // called again with another card.
    self.setLooks = (card) => {
      const [text, picture] = LOOKS[card]!;
      title.label.text = text;
      updateImage(hero, `hall/hero/${picture}`);
    };
    self.goodsPrefab = goods;
    self.goodsNode = column({ gap: 18 });
    // The price is known only with the pack. `initData` writes it, for example 9.9元.
    const pay = payButton('', () => self.onClickBuy());
    self.buyLabel = pay.label;
    const root = packPopup({ title: title.node, hero, close: () => self.onClickClose() }, self.goodsNode, pay);
    root.getChild('panel')!.addComponent(new PopUpAnimEnter());
    return root;
  },
  function* (self) {
    // Both packs are requested first, because the `initData` calls below read the answers from
    // `PayInfo` without a check.
    PayInfo.sendQueryDaoJuLiBaoRequest(1);
    PayInfo.sendQueryDaoJuLiBaoRequest(2);
    yield 1;
    self.initData(PayInfo.DaoJuLiBaoDataWild!, GOODS_TYPE_WILD);
    yield 0.2;
    yield '';
    self.initData(PayInfo.DaoJuLiBaoDataScatter!, GOODS_TYPE_SCATTER);
    yield 0.2;
    yield 'scatter';
  },
);
