/*
 * Builds the nodes of the controls and hints around the play field, one function for each feature.
 * Each function stores the parts that change later on the feature object it is given and returns
 * the root node to be added to the screen. Many labels start empty and many icons hidden, because
 * the feature fills and shows them once it has data. Clicks lead back to methods of the feature or
 * open a screen directly.
 */
import { ActivityIcon, iconOf } from '~/activities/ActivityIcon';
import type { Activity } from '~/activities/activity';
import dayTask from '~/activities/dayTasks/dayTask.activity';
import dayDiscount from '~/activities/discounts/dayDiscount.activity';
import weekDiscount from '~/activities/discounts/weekDiscount.activity';
import elevenGift from '~/activities/doubleEleven/elevenGift.activity';
import { openFestival } from '~/activities/festival/openFestival';
import newPlayer from '~/activities/newPlayer/newPlayer.activity';
import novice from '~/activities/novice/novice.activity';
import { quietBroadcastLine } from '~/common/broadcast/broadcastLine';
import { opens } from '~/common/ui/opens';
import {
  button,
  clickable,
  column,
  dotOf,
  drawing,
  grid,
  iconButton,
  label,
  node,
  pill,
  progress,
  row,
  sprite,
} from '~/common/widget/kit';
import { money, plate, TEXT, tipSteps } from '~/common/widget/look';
import { isReviewed } from '~/config/settings';
import type { Node } from '~/engine/node';
import { BESIDE, view } from '~/engine/view';
import { BlockInput } from '~/engine/widgets/blockInput';
import { onClick } from '~/engine/widgets/button';
import type { DrawStep } from '~/engine/widgets/drawing';
import { Label } from '~/engine/widgets/label';
import { Sprite } from '~/engine/widgets/sprite';
import type { ExchangeHint } from './ExchangeHint';
import type { Menus } from './Menus';
import type { MoveTip } from './MoveTip';
import type { Offers } from './Offers';
import type { OnlineGift } from './OnlineGift';
import type { PlayTime } from './PlayTime';
import type { UpgradePanel } from './UpgradePanel';

// What stands around the play field: small and at the edges, so that the sky stays free.

const LEFT = -view.width / 2;
/**
 * Places count from the middle of the screen with y upwards, so the top right corner is (RIGHT,
 * TOP) and the lower edge is -TOP.
 */
const RIGHT = view.width / 2;
const TOP = view.height / 2;
/** Width of the panel that slides in. */
const DRAWER = 320;

/** A round icon of the room's own menus. */
const menuIcon = (name: string, click: Parameters<typeof clickable>[1], size = 88) =>
  clickable(sprite(name, { width: size, height: size }, { stretch: true }), click).node;

/** The way out, the room's name, and the menu that folds out. */
export function topLeft(menus: Menus): Node {
  menus.sceneNameLabelNode = label('', { ...TEXT.caption, bold: true });
  const help = menuIcon('feiji/game/menu/help', opens('helpLayer'));
  const lock = menuIcon('feiji/game/menu/table_open', onClick(menus, 'onClickLockRoom'));
  // The icon is built from a sprite, so the component is sure to exist. Through it the picture can
  // change while the node and its click stay.
  menus.padlock = lock.getComponent(Sprite)!;
  // During a store's review only the settings icon is left in the menu.
  for (const icon of [help, lock]) icon.active = !isReviewed();
  const settings = menuIcon('hall/icon/settings', opens('setingLayer'));
  // Anchored at its left end, the row unfolds to the right of the menu button.
  menus.leftItem = row({ gap: 16, x: 70, anchorX: 0, active: false }, help, settings, lock);
  // The exit button sits at this node's origin, 66 from the left and top edges; everything else is
  // placed relative to it.
  return node(
    { x: LEFT + 66, y: TOP - 66 },
    Object.assign(menuIcon('feiji/game/menu/exit', onClick(menus, 'btnClickExitGame')), { name: 'back' }),
    pill(330, 56, { x: 230 }, menus.sceneNameLabelNode),
    quietBroadcastLine(630, { x: 395, y: -60 }),
    node({ y: -134 }, menuIcon('hall/icon/menu', onClick(menus, 'onClickLetfBtn')), menus.leftItem),
  );
}

/** The gift for staying. */
export function giftButton(self: OnlineGift, caption: string): Node {
  const place = { x: LEFT + 66, y: TOP - 320, scale: 0.85 };
  const gift = iconButton('feiji/game/menu/online_gift', caption, opens('freeGift'), place);
  // Relies on iconButton naming its caption child 'label'. A text written to this field replaces
  // the caption passed in.
  self.freeGiftTimeLeft = gift.getChild('label')!.getComponent(Label)!;
  self.redPoint = dotOf(gift);
  return gift;
}

/** The offers of the day, in a panel that slides in from the left edge. */
export function offers(self: Offers, playTime: PlayTime): Node {
  // These icons start hidden and are kept on self, so that each can be switched on by itself. The
  // novice icon below is not among them; its ActivityIcon component gets it together with its
  // light.
  const entry = (activity: Activity) => Object.assign(iconOf(activity), { active: false });
  self.newPlayerPackageNode = entry(newPlayer);
  self.everyDayGift = entry(dayDiscount);
  self.weekDiscountBtn = entry(weekDiscount);
  self.dayTaskNode = entry(dayTask);
  self.elevenGiftNode = entry(elevenGift);
  const noviceIcon = iconOf(novice);
  const light = sprite('hall/light/burst', { y: 18, scale: 0.5, active: false }).node;
  // The negative order puts the light behind the icon's other children.
  noviceIcon.addChild(light, -1);
  const panel = grid(
    {
      columns: 2,
      width: DRAWER,
      gap: 12,
      padding: 20,
      align: 'center',
      face: (w, h) => plate(w, h, 'panel', { r: 28, gloss: false }),
    },
    noviceIcon,
    self.newPlayerPackageNode,
    self.everyDayGift,
    self.weekDiscountBtn,
    self.dayTaskNode,
    self.elevenGiftNode,
    iconButton('hall/icon/festival', '双节活动', () => openFestival(3)),
    iconButton('hall/icon/lucky-cat', '招财猫', onClick(playTime, 'onClickZhao'), { active: !isReviewed() }),
  );
  // Keeps touches on the panel from reaching the play field behind it.
  panel.addComponent(new BlockInput());
  panel.addComponent(new ActivityIcon(novice, noviceIcon, light));
  // Makes a tab for the drawer's edge at x. It is 52 wide and centred at x + 22, so it covers x -
  // 4 to x + 48 and overlaps the edge by 4. Both tabs call the same method, which therefore has to
  // know whether the drawer is out.
  const handle = (arrow: string, x: number) => {
    const face = drawing(
      52,
      120,
      plate(52, 120, 'violet', { r: 20, drop: 0, gloss: false }),
      { x: x + 22 },
      label(arrow, { size: 30, color: 0xffffff }),
    );
    return clickable(face, onClick(self, 'clickRightMenuBtn')).node;
  };
  // Away, the panel lies beyond what any phone shows.
  const way = DRAWER + BESIDE;
  // Once the drawer has moved left by its full width, this tab stands at the screen's left edge,
  // and the panel ends BESIDE further out. The other tab stays attached to the panel and leaves
  // with it.
  self.rightMenuBtn_1 = handle('▶', way);
  self.rightMenuBtn_2 = handle('◀', DRAWER);
  // The panel is placed by its middle: at 160 it covers 0 to 320, from the drawer's origin to the
  // second tab.
  panel.x = DRAWER / 2;
  // The width equals the distance between the two resting places, so a slide can be worked out
  // from the node itself.
  self.rightMenu = node(
    { name: 'rightMenu', x: LEFT - 4, y: 160, width: way, anchorX: 0 },
    self.rightMenuBtn_1,
    self.rightMenuBtn_2,
    panel,
  );
  return self.rightMenu;
}

/** How near the next cannon is; opened by its button, which makes room for it. */
export function upgradePanel(self: UpgradePanel): Node {
  self.nextGunText = label('', { ...TEXT.icon, size: 30 });
  self.fireRewardLabel = label('', TEXT.reward);
  const stones = progress(196);
  self.qianghuashiprogressBar = stones;
  self.currOwnQhsText = stones.label;
  self.upgradeMoreInfo = column(
    { gap: 14, padding: 20, anchorX: 1, face: (w, h) => plate(w, h, 'panel', { r: 28, gloss: false }) },
    self.nextGunText,
    row({ gap: 8 }, label('奖励', TEXT.caption), self.fireRewardLabel),
    self.qianghuashiprogressBar,
    button('补齐', 'gold', onClick(self, 'btnClickQianghuashi'), { size: 'small', width: 196 }),
    button('火力礼包', 'green', onClick(self, 'btnClickUpgradeShop'), { size: 'small', width: 196 }),
  );
  self.btn_zhisheng = iconButton('feiji/game/menu/upgrade', '火力升级', onClick(self, 'btnClickUpgradeLevel'));
  // The right end stays 12 from the screen's edge, so the row grows to the left and the button
  // moves aside when the panel appears.
  return row({ x: RIGHT - 12, y: 330, anchorX: 1, gap: 8 }, self.btn_zhisheng, self.upgradeMoreInfo);
}

/** On the exchange button of the own seat's bar. */
export function exchangeHint(self: ExchangeHint): Node {
  self.exchangehongbaoLabel = label('', money(26));
  self.exchangeTipsLabel = label('', { ...TEXT.caption, size: 24 });
  // The right end is fixed, so longer texts extend to the left. The row lies 176 above the lower
  // edge.
  self.exchangeTips = row(
    { x: RIGHT - 150, y: -TOP + 176, anchorX: 1, gap: 8, padding: [16, 6, 16, 6], face: tipSteps },
    self.exchangehongbaoLabel,
    self.exchangeTipsLabel,
  );
  return self.exchangeTips;
}

/** Points down at the plane that it follows. */
export function moveTip(self: MoveTip): Node {
  const text = label('您在此处，长按控制飞机发炮', { ...TEXT.body, size: 34 });
  self.words = row({ y: 60, padding: [32, 14, 32, 14], face: tipSteps }, text);
  // Drawing steps count y downwards, unlike nodes, so the third point (20, 24) is the lowest and
  // the triangle points down.
  const arrow: DrawStep = { kind: 'poly', points: [0, 0, 40, 0, 20, 24], fill: '#FFC62A' };
  self.move_plane_tips = node({}, node({}, self.words, drawing(40, 24, [arrow], { y: 10 })));
  return self.move_plane_tips;
}
