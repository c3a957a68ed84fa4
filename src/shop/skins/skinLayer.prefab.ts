/*
 * Builds the popup of skins: two currency counters, the scene with the chosen plane, the row of
 * actions and the scrolling list. The builders store the nodes they make in the fields of the
 * skinLayer component, which fills them once the skins are known. The list starts empty, because
 * the layer gets the function that builds a card and calls it for each listed skin at each
 * refresh. The generator at the end leads the popup from the skin that is on to another one.
 */
import { GOODS_TYPE_COIN, GOODS_TYPE_GEM } from '~/common/define/goods';
import { goodsCounter } from '~/common/goods/currencyLayer';
import { FormatNumToStringYi } from '~/common/tool/format';
import { prefab } from '~/common/ui/prefab';
import {
  button,
  capsule,
  card,
  checkBox,
  clickable,
  column,
  cornerMark,
  drawing,
  grid,
  halo,
  inside,
  label,
  node,
  on,
  popup,
  row,
  scrollWell,
  sprite,
  WIDE,
} from '~/common/widget/kit';
import { box, onEnamel, TEXT } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import { Button } from '~/engine/widgets/button';
import { Skeleton } from '~/engine/widgets/skeleton';
import { COINS, GEMS } from '../shopOffers';
import { skinItem } from './skinItem';
import { skinLayer } from './skinLayer';

const WIDTH = inside(WIDE);
const SCENE = { width: WIDTH, height: 700 };
const CARD = { width: 172, height: 304 };
const GAP = 14;
/**
 * Positions count from the centre, so half the width is taken off to start the texts 28 pixels
 * from the left edge.
 */
const LEFT = 28 - WIDTH / 2;

function scene(self: skinLayer): Node {
  self.skinName = label('', { ...TEXT.title, size: 60 }, { x: LEFT, y: 296, anchorX: 0 });
  const status = capsule('', null, { x: LEFT, y: 218, anchorX: 0 });
  self.SkinStatus = status.label;
  self.skinNode = on(new Skeleton(), { scale: 2.4, y: 60 });
  // Hidden until a skin with a weapon is chosen; select then also replaces this picture with that
  // skin's own.
  self.skillNode = sprite('hall/skins/skin_4/skin_skill', { x: 378, y: 240, active: false });
  self.skinProperty = label('', { ...TEXT.heading, size: 34, outline: undefined, lineHeight: 42 });
  self.skinIntroduce = label('', { ...TEXT.caption, lineHeight: 36, fit: 880 });
  return node(
    SCENE,
    sprite('hall/skins/hangar'),
    sprite('hall/skins/stage', { y: -166, scale: 1.1 }),
    self.skinNode,
    drawing(WIDTH - 44, 88, [box(WIDTH - 44, 88, 22, { fill: '#0B1040a8' })], { y: -288 }),
    column({ y: -288 }, self.skinProperty, self.skinIntroduce),
    self.skinName,
    status,
    self.skillNode,
  );
}

/** The button for the chosen skin, and the filter of the list. */
function actions(self: skinLayer): Node {
  // This and the mark below both start hidden, since nothing is chosen yet. After that, select
  // shows exactly one of them.
  self.Button = button('使 用', 'green', () => self.onClickButton(), {
    size: 'large',
    width: 400,
    silent: true,
    active: false,
  });
  self.wornNode = capsule('使用中', null, { active: false });
  self.searchNode = checkBox();
  // The words toggle the check box itself, so a click on either one ends in onToggle and rebuilds
  // the list.
  const words = clickable(label('只看已拥有', TEXT.icon), () => self.searchNode.toggle(), { silent: true });
  const have = row({ x: 340, gap: 18 }, self.searchNode, words);
  self.searchNode.onToggle = () => self.onClickHave();
  return node({ width: WIDTH, height: 112 }, self.Button, self.wornNode, have);
}

/**
 * The caller must call init on the new card before it can be clicked, because the click passes on
 * the component and its skinInfo is read from there.
 */
function item(choose: (item: skinItem) => void): skinItem {
  const self = new skinItem();
  const fit = CARD.width - 16;
  self.SkinNode = sprite('hall/skins/skin_1/skin', { y: 44, scale: 0.82 });
  self.skinName = label('', { ...onEnamel(30, 'violet'), fit }, { y: -76 });
  self.skinType = label('', { ...onEnamel(27, 'violet', 0xfff3b0), fit }, { y: -116 });
  self.newSkinNode = cornerMark('新', { x: -58, y: 130 });
  const frame = box(CARD.width + 8, CARD.height + 14, 32, { stroke: { width: 7, color: '#FFC62A' } });
  self.chooseSkin = drawing(CARD.width + 8, CARD.height + 14, [frame], { y: -3, active: false }).node;
  const face = card(
    CARD.width,
    CARD.height,
    'violet',
    {},
    halo(180, 220, '#ffffff', { y: 44 }),
    self.SkinNode,
    self.skinName,
    self.skinType,
    self.newSkinNode,
    self.chooseSkin,
  );
  // The component gets its node here, so this has to come before clickable, which receives the
  // component.
  face.addComponent(self);
  return clickable(self, () => choose(self));
}

export default prefab(
  skinLayer,
  (self) => {
    // Each counter opens the shop at the tab of its own currency: coins at tab 1, gems at tab 2.
    const more = (goodsID: number, shopType: number) =>
      goodsCounter(goodsID, 458, FormatNumToStringYi, () => self.onClickShop(shopType));
    self.skinItemPrefab = item;
    // Five cards and the four gaps between them take 5 × 172 + 4 × 14 = 916 pixels, so wider cards
    // need fewer columns or a wider popup.
    self.content = grid({ width: WIDTH, columns: 5, gap: GAP, padding: [18, 20, 18, 22] });
    return popup(
      { title: '战机皮肤', width: WIDE, close: () => self.onClickClose() },
      row({ gap: 36 }, more(GOODS_TYPE_COIN, COINS), more(GOODS_TYPE_GEM, GEMS)),
      scene(self),
      actions(self),
      scrollWell(CARD.height + 42, self.content),
    );
  },
  function* (layer) {
    yield 1;
    yield 'worn';
    // Index 3 is the fourth card. At least four skins must be listed by now, as the exclamation
    // marks check nothing at run time.
    layer.content.children[3]!.getComponent(Button)!.click();
    yield 0.1;
    yield '';
  },
);
