import { backOut, sequence, to, wait } from '~/engine/actions';
import type { Node } from '~/engine/node';
import { type GoodsInfo, GoodsInfoDataCache } from '../datamodel/hall/GoodsInfoDataCache';
import { GOODS_TYPE_COIN, GOODS_TYPE_GEM, GOODS_TYPE_SKIN, type GoodsCount } from '../define/goods';
import { FormatNumToString, FormatNumToStringSW } from '../tool/format';
import type { RewardGoodsEntry } from '../ui/screens';
import { cell, clickable, label, node, sprite } from '../widget/kit';
import { TEXT } from '../widget/look';

const WIDTH = 200;
const HEIGHT = 262;
/** The space for a picture on a tile. */
const INSIDE = 164;

/** A picture on a tile, with a text below. */
function tile(picture: string, text: string) {
  const { node: icon } = sprite(picture, { y: HEIGHT / 2 - 96, name: 'icon' });
  // Scaled down if it is larger than the tile, like piles of coins.
  icon.scale = Math.min(1, INSIDE / Math.max(icon.width, icon.height, 1));
  return node(
    { width: WIDTH, height: HEIGHT },
    sprite('hall/goods/Itembg', { y: HEIGHT / 2 - 100, name: 'bg' }),
    icon,
    label(text, { ...TEXT.reward, fit: WIDTH }, { y: HEIGHT / 2 - 238, name: 'label' }),
  );
}

/** Goods that are in no table have no picture or name, but their count is shown. */
const pictureOf = (icon: string | number) => (icon ? `hall/goods/${icon}` : '');
const nameOf = (goodsID: number) => GoodsInfoDataCache.getGoodsInfoByID(goodsID).goodsName;

/** A tile with name and count, for rewards and mails. */
export function goodsItem(entry: RewardGoodsEntry, count = `x${FormatNumToStringSW(entry.goodsCount)}`): Node {
  const { goodsIcon, goodsName } = GoodsInfoDataCache.getGoodsInfoByID(entry.goodsID);
  const isSkin = entry.goodsID === GOODS_TYPE_SKIN;
  const made = entry.spIcon
    ? tile(entry.spIcon, isSkin && entry.desp ? `皮肤${entry.desp}` : entry.desp || (entry.goodsName ?? '') + count)
    : tile(pictureOf(goodsIcon), goodsName + count);
  // A tap only plays a sound.
  return clickable(made, () => {});
}

/** Lets the goods jump onto their tiles one by one, after `delay` seconds. */
export function jumpIn(cells: Node[], delay: number) {
  for (const [place, cell] of cells.entries()) {
    const icon = cell.getChild('icon')!;
    const { scale } = icon;
    icon.scale = 0;
    icon.runAction(sequence(wait(delay + 0.1 * Math.min(place, 8)), to(0.3, { scale }, backOut)));
  }
}

/** The normal small tile, with the count on its lower edge. */
export const goodsCell = (
  { goodsID, goodsCount }: GoodsCount,
  size = 112,
  text = `x${FormatNumToString(goodsCount)}`,
) => cell(pictureOf(GoodsInfoDataCache.getGoodsInfoByID(goodsID).goodsIcon), text, size);

/** A large picture of goods: coins and diamonds are shown as a full chest. */
export const treasurePicture = (goodsID: number) =>
  ({ [GOODS_TYPE_COIN]: 'hall/shop/gold6', [GOODS_TYPE_GEM]: 'hall/shop/zuanshi6' })[goodsID] ??
  `hall/goods/${goodsID}`;

/** A tile for packs on sale. */
export const packItem = ({ goodsID, goodsCount }: GoodsCount) =>
  tile(pictureOf(GoodsInfoDataCache.getGoodsInfoByID(goodsID).goodsIcon), `x${goodsCount}`);

/** A tile for the player's bag. */
export const propItem = ({ goodsBigIcon, goodsName, goodsCount }: GoodsInfo) =>
  tile(pictureOf(goodsBigIcon), goodsName && `${goodsName}x${FormatNumToString(goodsCount)}`);

/** A tile for the gifts for online time, with the count on the picture and the name below. */
export function giftItem({ goodsID, goodsCount }: GoodsCount): Node {
  const made = tile(pictureOf(goodsID), nameOf(goodsID));
  made.getChild('icon')!.y += 14;
  const count = label(`X${FormatNumToStringSW(goodsCount)}`, { ...TEXT.icon, fit: INSIDE }, { y: HEIGHT / 2 - 166 });
  made.addChild(count.node);
  return made;
}

/** A small tile with the count on its lower edge and the name below, for packs with few goods. */
export function goodItems({ goodsID, goodsCount }: GoodsCount, size = 130): Node {
  const made = cell(pictureOf(goodsID), `x${FormatNumToString(goodsCount)}`, size);
  made.addChild(label(nameOf(goodsID), { ...TEXT.icon, fit: size + 6 }, { y: -size / 2 - 26, name: 'name' }).node);
  return made;
}
