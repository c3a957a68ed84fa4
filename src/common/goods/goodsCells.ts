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
/** Of a tile. */
const INSIDE = 164;

/** A picture on its tile, with a text below. */
function tile(picture: string, text: string) {
  const { node: icon } = sprite(picture, { y: HEIGHT / 2 - 96, name: 'icon' });
  // Piles of coins are larger than their tile.
  icon.scale = Math.min(1, INSIDE / Math.max(icon.width, icon.height, 1));
  return node(
    { width: WIDTH, height: HEIGHT },
    sprite('hall/goods/Itembg', { y: HEIGHT / 2 - 100, name: 'bg' }),
    icon,
    label(text, { ...TEXT.reward, fit: WIDTH }, { y: HEIGHT / 2 - 238, name: 'label' }),
  );
}

/** Goods that no table knows have neither a picture nor a name; their count shows all the same. */
const pictureOf = (icon: string | number) => (icon ? `hall/goods/${icon}` : '');
const nameOf = (goodsID: number) => GoodsInfoDataCache.getGoodsInfoByID(goodsID).goodsName;

/** Goods with name and count, as rewards and mails show them. */
export function goodsItem(entry: RewardGoodsEntry): Node {
  const { goodsIcon, goodsName } = GoodsInfoDataCache.getGoodsInfoByID(entry.goodsID);
  const count = `x${FormatNumToStringSW(entry.goodsCount)}`;
  const isSkin = entry.goodsID === GOODS_TYPE_SKIN;
  const made = entry.spIcon
    ? tile(entry.spIcon, isSkin && entry.desp ? `皮肤${entry.desp}` : entry.desp || (entry.goodsName ?? '') + count)
    : tile(pictureOf(goodsIcon), goodsName + count);
  // A tap is answered with a sound, no more.
  return clickable(made, () => {});
}

/** Has the goods jump onto their tiles one after the other, after so many seconds. */
export function jumpIn(cells: Node[], delay: number) {
  for (const [place, cell] of cells.entries()) {
    const icon = cell.getChild('icon')!;
    const { scale } = icon;
    icon.scale = 0;
    icon.runAction(sequence(wait(delay + 0.1 * Math.min(place, 8)), to(0.3, { scale }, backOut)));
  }
}

/** A small tile with the count at its foot, as rows and packs show several of them. */
export const goodsCell = (
  { goodsID, goodsCount }: GoodsCount,
  size = 112,
  text = `x${FormatNumToString(goodsCount)}`,
) => cell(pictureOf(GoodsInfoDataCache.getGoodsInfoByID(goodsID).goodsIcon), text, size);

/** The picture of goods that are worth showing off: coins and diamonds fill a chest. */
export const treasure = (goodsID: number) =>
  ({ [GOODS_TYPE_COIN]: 'hall/shop/gold6', [GOODS_TYPE_GEM]: 'hall/shop/zuanshi6' })[goodsID] ??
  `hall/goods/${goodsID}`;

/** In a pack for sale. */
export const packItem = ({ goodsID, goodsCount }: GoodsCount) =>
  tile(pictureOf(GoodsInfoDataCache.getGoodsInfoByID(goodsID).goodsIcon), `x${goodsCount}`);

/** In the player's bag. */
export const propItem = ({ goodsBigIcon, goodsName, goodsCount }: GoodsInfo) =>
  tile(pictureOf(goodsBigIcon), goodsName && `${goodsName}x${FormatNumToString(goodsCount)}`);

/** Of the room's gift for the time online: the picture of the goods' own id, the count at its foot and the name below. */
export function giftItem({ goodsID, goodsCount }: GoodsCount): Node {
  const made = tile(pictureOf(goodsID), nameOf(goodsID));
  made.getChild('icon')!.y += 14;
  const count = label(`X${FormatNumToStringSW(goodsCount)}`, { ...TEXT.icon, fit: INSIDE }, { y: HEIGHT / 2 - 166 });
  made.addChild(count.node);
  return made;
}

/** Of packs and cards whose goods are few: a small tile with the count at its foot, and the name below. */
export function goodItems({ goodsID, goodsCount }: GoodsCount, size = 130): Node {
  const made = cell(pictureOf(goodsID), `x${FormatNumToString(goodsCount)}`, size);
  made.addChild(label(nameOf(goodsID), { ...TEXT.icon, fit: size + 6 }, { y: -size / 2 - 26, name: 'name' }).node);
  return made;
}
