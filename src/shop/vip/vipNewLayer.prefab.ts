/*
 * Builds the popup of VIP levels from top to bottom: the currency counters, the progress to the
 * next level, the scene with one level's privileges, its reward and its pack. Each builder stores
 * its nodes in the fields of the vipNewLayer component, which later writes the texts, swaps the
 * pictures and shows or hides the parts. Parts that exclude each other, such as the plane and the
 * crown, are both built here and start with one of them hidden. The generator at the end shows a
 * reached level, a locked one and the highest.
 */
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { GOODS_TYPE_COIN, GOODS_TYPE_GEM } from '~/common/define/goods';
import { goodsCounter } from '~/common/goods/currencyLayer';
import { FormatNumToStringYi } from '~/common/tool/format';
import { prefab } from '~/common/ui/prefab';
import {
  arrowButton,
  button,
  card,
  column,
  dotted,
  inside,
  label,
  node,
  on,
  picture,
  pill,
  popup,
  progress,
  rich,
  row,
  sprite,
  veil,
  WIDE,
  well,
} from '~/common/widget/kit';
import { money, TEXT } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import { Skeleton } from '~/engine/widgets/skeleton';
import { vipNewLayer } from './vipNewLayer';

const WIDTH = inside(WIDE);
const SCENE = { width: WIDTH, height: 540 };
/** The x of the plane or the crown, and that of the texts. */
const STAGE = 228;
/**
 * The left edge of the texts, 50 pixels inside the popup's width, as x counts from the centre.
 */
const TEXTS = 50 - WIDTH / 2;
/** Four cells with their gaps. */
const GOODS = { x: -162, width: 572, height: 128, gap: 18, pack: 'start' } as const;
const RIGHT = 328;

/**
 * Both counters open the shop without naming a tab.
 */
const purses = (self: vipNewLayer) =>
  row(
    { gap: 36 },
    ...[GOODS_TYPE_COIN, GOODS_TYPE_GEM].map((id) =>
      goodsCounter(id, 458, FormatNumToStringYi, () => self.onClickShop()),
    ),
  );

/** How far the player is from the next level. */
function progressLine(self: vipNewLayer): Node {
  // The two marks hold pictures of levels 0 and 1 only until showProgress puts in the player's own
  // and the next.
  self.vipMarkNow = sprite('hall/vipNew/v0', { scale: 0.7 });
  self.vipMarkNext = sprite('hall/vipNew/v1', { scale: 0.7 });
  self.vipBuyTip = rich(' ', { ...TEXT.line, size: 34, outline: undefined });
  self.vipProgressbar = progress(410);
  const line = row(
    { gap: 14 },
    self.vipMarkNow,
    column({ gap: 8, align: 'start', width: 410 }, self.vipBuyTip, self.vipProgressbar),
    node({ width: 112, height: 112 }, self.vipMarkNext),
    button('充 值', 'green', () => self.onClickShop(), { width: 216 }),
  );
  return well(WIDTH, 132, {}, line);
}

/** The level with its privileges, and the plane that it grants. */
function scene(self: vipNewLayer): Node {
  self.vipSpLabel = label(1, money(132));
  // The top edge is fixed at y 98, so the rows grow downwards however many privileges a level has.
  self.vipDesLayout = column({ x: TEXTS, y: 98, anchorX: 0, anchorY: 1, gap: 20, align: 'start' });
  // The layer hands this function straight to map, which also passes the index and the array. A
  // second parameter here would receive the index.
  self.vipDesItem = (text) =>
    row(
      { gap: 14 },
      picture('hall/common/taken', 40),
      label(text, { ...TEXT.line, size: 31, lineHeight: 42, fit: 370 }),
    );
  self.skinSkeletonAnim = on(new Skeleton(), { scale: 2, y: 4 });
  // Starts hidden while the crown is visible; showSkin then keeps exactly one of the two.
  self.skinNode = node(
    { x: STAGE, active: false },
    sprite('hall/skins/stage', { y: -188, scale: 0.92 }),
    self.skinSkeletonAnim,
  );
  self.crownNode = sprite('hall/hero/vip', { x: STAGE, y: -32 }).node;
  // The layer finds the dots again with dotOf, so the arrows must stay wrapped in dotted.
  self.leftBtn = dotted(arrowButton('left', () => self.onClickDir(-1), { x: -WIDTH / 2 }));
  self.rightBtn = dotted(arrowButton('right', () => self.onClickDir(1), { x: WIDTH / 2 }));
  return node(
    SCENE,
    sprite('hall/vipNew/hangar'),
    row({ x: TEXTS, y: 184, anchorX: 0, gap: 22 }, label('VIP', { ...TEXT.title, size: 80 }), self.vipSpLabel),
    self.vipDesLayout,
    self.skinNode,
    self.crownNode,
    self.leftBtn,
    self.rightBtn,
  );
}

const caption = (text: string, y: number) => label(text, TEXT.line, { x: 26 - WIDTH / 2, y, anchorX: 0 });

function reward(self: vipNewLayer): Node {
  // Four cells of 128 and three gaps of 18 take 566 of the 572 pixels; a fifth cell would need
  // 712. The cell's size is set in the layer and has to fit the height given here.
  self.contentItemNode = row(GOODS);
  self.takeBtn = button('', 'gold', () => self.onClickTakeReward(), { width: 250, x: RIGHT, silent: true });
  // Has the same size and x as the goods and follows them in the card, so that it covers them
  // while the level is locked.
  self.lockNode = veil(GOODS, false, { x: GOODS.x, active: false });
  self.lockLabel = rich(' ', { ...TEXT.line, size: 32, outline: undefined }, { x: 20 });
  self.lockTip = pill(
    424,
    50,
    { x: -64, y: 70, active: false },
    self.lockLabel,
    picture('hall/room/lock', 62, 62, { x: -196, y: 6 }),
  );
  return card(
    WIDTH,
    204,
    'violet',
    {},
    caption('等级奖励', 70),
    node({ y: -24 }, self.contentItemNode, self.lockNode),
    self.lockTip,
    self.takeBtn,
  );
}

function pack(self: vipNewLayer): Node {
  // Uses the measures of the reward's row, so the cells of both rows stand in the same columns.
  self.specialLayout = row({ ...GOODS, y: -22 });
  self.specialBuyTip = label('', { ...money(68), fit: 270 }, { x: RIGHT, y: 64 });
  self.spBuyBtn = button('', 'gold', () => self.onClickBuyPackage(), { width: 250, x: RIGHT, y: -44 });
  // Takes the place of the price and the button when a level has no pack.
  self.soonNode = label('敬请期待', money(56), { x: RIGHT, active: false }).node;
  return node(
    { width: WIDTH, height: 250 },
    sprite('hall/banner/red'),
    caption('特权礼包', 84),
    self.specialLayout,
    self.specialBuyTip,
    self.spBuyBtn,
    self.soonNode,
  );
}

export default prefab(
  vipNewLayer,
  (self) =>
    popup(
      { title: 'VIP特权', width: WIDE, close: () => self.onClickClose() },
      purses(self),
      progressLine(self),
      scene(self),
      reward(self),
      pack(self),
    ),
  function* (popup) {
    // Takes the player's level, the level to show and the amount paid. showVipLevel merely stores
    // its number, so the list is set to itself last: the layer watches it and draws with all three
    // values.
    const show = (own: number, level: number, paid: number) => {
      AccountInfo.setMenberOrder(own);
      popup.showVipLevel(level);
      PayInfo.setRechargeAmount(paid);
      PayInfo.setVipPrivilegeInfoList(PayInfo.vipPrivilegeInfoList);
    };
    yield 0.5;
    // The amounts are in hundredths of a yuan, so 14600 is displayed as 146.
    show(3, 3, 14_600);
    yield 0.5;
    yield '';
    // Level 6 is above the player's 3, so the veil and the lock appear and the reward can't be
    // taken.
    show(3, 6, 14_600);
    yield 0.5;
    yield 'locked';
    // At level 9 the bar is full, and the mark of the next level and the right arrow are hidden.
    show(9, 9, 3_000_000);
    yield 0.5;
    yield 'highest';
  },
);
