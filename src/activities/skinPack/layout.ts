/*
 * Builds the widgets of a skin pack popup and hands those that change to the SkinPackLayer. Texts
 * that depend on the pack start empty and are written by showPack. The looks passed in supply the
 * title, the pictures and the skin's name, so different activities can share this layout.
 */
import {
  button,
  capsule,
  card,
  dotted,
  halo,
  label,
  node,
  on,
  packPopup,
  payButton,
  row,
  sprite,
  strip,
} from '~/common/widget/kit';
import { money } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import type { SkinPackLayer } from './SkinPackLayer';

interface Looks {
  title: string;
  /** A picture in "hall/hero/". */
  hero: string;
  /**
   * Part of the path of the animation: 12 would load "hall/skins/skin_12/skinsp".
   */
  skin: number;
  /** The name of the skin. */
  plane: string;
}

const CARD = { width: 404, height: 226 };

/**
 * Each call also adds a slot to itemList, so the order of the calls decides which goods a card
 * gets. The picture is replaced as soon as showPack fills the slot.
 */
function item(self: SkinPackLayer): Node {
  const icon = sprite('hall/shop/gold6', { y: 28, scale: 0.64 });
  const words = label('', { ...money(48), fit: CARD.width - 40 });
  const made = card(
    CARD.width,
    CARD.height,
    'violet',
    {},
    halo(CARD.width - 40, 170, '#ffffff', { y: 24 }),
    icon,
    strip('violet', CARD.width - 24, 58, { y: -74 }, words),
  );
  self.itemList.push({ card: made, icon, label: words });
  return made;
}

/** A popup with the skin's plane in front of the activity's picture, and the goods below. */
export function skinPackPopup(self: SkinPackLayer, { title, hero, skin, plane }: Looks): Node {
  const flying = new Skeleton(`hall/skins/skin_${skin}/skinsp`);
  const stage = node({}, sprite(`hall/hero/${hero}`, { scale: 1.25 }), on(flying, { scale: 2.1, y: -6 }));
  // The last argument makes the animation loop.
  flying.setAnimation(0, 'skin_ani', true);
  const dates = capsule('', null, { height: 54 });
  self.timeTipLabel = dates.label;
  const get = button('活动获取', 'blue', () => self.onClickGet(), { size: 'huge', width: 256 });
  get.label.style = { size: 46 };
  self.getBtn = dotted(get);
  self.buyBtn = payButton('', () => self.onClickBuy(), 536);
  // The arguments are evaluated from left to right, so the first card in the row receives the
  // first of the goods.
  return packPopup(
    { title, hero: stage, heroScale: 1.875, close: () => self.onClickClose() },
    label(`永久拥有 ${plane}`, money(80)),
    dates,
    row({ gap: 16 }, item(self), item(self)),
    row({ gap: 32 }, self.getBtn, self.buyBtn),
  );
}
