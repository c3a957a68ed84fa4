/*
 * Builds the hall's nodes and hands hallLayer and its components the ones that they work with. The
 * builder creates the menu, the folding panels, the columns and the bar first, because several of
 * them are needed twice: once as a field for later changes, once as a child in the tree returned
 * at the end. Taps either open a screen directly or call a method of hallLayer, which checks the
 * player before entering a room.
 */
import { broadcastLine } from '~/common/broadcast/broadcastLine';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { GOODS_TYPE_COIN, GOODS_TYPE_GEM, GOODS_TYPE_GIFT } from '~/common/define/goods';
import { FormatNumToStringYi } from '~/common/tool/format';
import { closeByBackKey } from '~/common/ui/back';
import { opens } from '~/common/ui/opens';
import { prefab } from '~/common/ui/prefab';
import { openPrefab, type ScreenName } from '~/common/ui/screens';
import {
  clickable,
  column,
  dotOf,
  drawing,
  iconButton,
  label,
  node,
  on,
  type Part,
  pill,
  sprite,
} from '~/common/widget/kit';
import { life } from '~/common/widget/life';
import { gradient, plate, SETS, TEXT } from '~/common/widget/look';
import { menuPopAnim } from '~/common/widget/menuAnims';
import type { Node } from '~/engine/node';
import { BEYOND, fromBottom, fromTop, spread, view } from '~/engine/view';
import { BlockInput } from '~/engine/widgets/blockInput';
import { Layout } from '~/engine/widgets/layout';
import { Skeleton } from '~/engine/widgets/skeleton';
import { openCustomerService } from '~/user/service/openCustomerService';
import { openExchange, openShop, openUserCentre } from '../openers';
import { playerHeader } from '../playerHeader';
import { roomGate } from '../roomGate';
import { FoldOut, foldOut } from './foldOut';
import { hallLayer } from './hallLayer';
import { topPlayers } from './topPlayers';

/** The bar at the bottom, whose edge is so far up. Tall phones show more of it. */
const BAR = { width: 1100, height: 220 + BEYOND, edge: 180 };
const [light, mid, deep, edge] = SETS.panel;
const barSteps = plate(BAR.width, BAR.height, 'panel', {
  r: 40,
  drop: 0,
  gloss: false,
  fill: gradient([0, light], [0.14, mid], [0.31, deep], [0.48, edge], [1, '#0B1040']),
});

/** A button in the bottom bar, with larger text than the other icons. */
function barButton(picture: string, caption: string, x: number, click: () => void): Node {
  // The caption is left empty here, since iconButton would write it in the usual size; a label of
  // size 36 is added below instead.
  const button = iconButton(picture, '', click, { x, y: -68, height: 176 });
  button.getChild('icon')!.y = 28;
  button.addChild(label(caption, { ...TEXT.icon, size: 36 }, { y: -66 }).node);
  return button;
}

/** How far below the upper edge the columns of icons begin. */
const ICONS = 340;

/**
 * Icons at the side. The platform may place many here: then they shrink, so that the column ends above the bar. Panels
 * that slide out beside them keep their size.
 */
function iconColumn(x: number, ...icons: Part[]): Node {
  const made = column({ gap: 6, width: 128, x, y: fromTop(ICONS), anchorY: 1 }, ...icons);
  made.getComponent(Layout)!.onArranged = (self) => {
    // Never enlarges, only shrinks. In a view 1640 high, 1640 - 340 - 180 - 20 = 1100 remain, so a
    // column 1375 high gets the scale 0.8.
    self.scale = Math.min(1, (view.height - ICONS - BAR.edge - 20) / self.height);
    // The windows are inside the column and inherit its scale; the inverse, 1.25 for a column at
    // 0.8, cancels it.
    for (const { window } of self.getComponentsInChildren(FoldOut)) window.scale = 1 / self.scale;
  };
  return made;
}

export default prefab(hallLayer, (self) => {
  const header = playerHeader({
    nameWidths: [12, 12],
    badge: { path: 'hall/vipNew/v', scale: 0.54 },
    counters: [
      { goodsID: GOODS_TYPE_COIN, format: String, more: openShop(1) },
      { goodsID: GOODS_TYPE_GEM, format: FormatNumToStringYi, more: openShop(2) },
      { goodsID: GOODS_TYPE_GIFT, format: FormatNumToStringYi, more: openExchange },
    ],
  });
  // Closed at once, so that it doesn't cover the new screen.
  const choosing = (name: ScreenName) => () => {
    // The menu is declared only below, which works because this function runs on a tap, long after
    // the declaration.
    menu.active = false;
    openPrefab(name);
  };
  const menu: Node = drawing(
    156,
    330,
    plate(156, 330, 'panel', { r: 28, gloss: false }),
    { x: -4, y: -90, anchorY: 1, active: false, name: 'bkg' },
    iconButton('hall/icon/settings', '设置', choosing('setingLayer'), { y: -86 }),
    iconButton('hall/icon/gift-code', '礼品码', choosing('giftCodeLayer'), { y: -242 }),
  ).node;
  menu.addComponent(new BlockInput());
  const menuButton = iconButton('hall/icon/menu', '更多', () => menuPopAnim(menu), { x: 460, y: fromTop(92) });
  // The menu has to be a child of its button: hallLayer passes menu.parent to onTouchOutside along
  // with the menu itself. Its position is therefore relative to the button.
  menuButton.addChild(menu);
  closeByBackKey(menuButton, () => menu.active);
  self.menu = menu;

  const allActivity = foldOut('hall/icon/activity', '活动');
  const chaozhiqiang = foldOut('hall/icon/gift', '礼包');
  // Set after both exist, as each refers to the other. Opening one then closes its neighbour at
  // once.
  allActivity.other = chaozhiqiang;
  chaozhiqiang.other = allActivity;
  self.foldOuts = [allActivity, chaozhiqiang];
  const leftContent = column({ gap: 6, width: 128 });
  const rightContent = column({ gap: 6, width: 128 });
  // Two of these containers are the insides of the folding panels, the other two are plain columns
  // that join the icons at the sides.
  self.icons.contentArr = [allActivity.content, leftContent, rightContent, chaozhiqiang.content];
  // A closed panel hides the dots of its icons, so the dot on its button has to be worked out
  // again after a change.
  self.icons.onChanged = () => {
    for (const panel of self.foldOuts) panel.showRedPoint();
  };

  const sign = iconButton('hall/icon/sign-in', '签到', opens('signLayer'));
  const vip = iconButton('hall/icon/vip', 'VIP', opens('vipNewLayer'));
  const realName = iconButton('hall/new_Hall/anniu_shimingrenzheng', '实名认证', opens('realNameAuthenticationLayer'));

  const tasks = barButton('hall/icon/tasks', '任务', 212, opens('taskSystemLayer'));
  const mail = barButton('hall/icon/mail', '邮件', 424, opens('noticeLayer'));
  // Hangs above the exchange button in the middle of the bar. hallLayer moves it up and down by 10
  // without end, starting from this height.
  self.exchangeTip = pill(172, 48, { y: 38 }, label('兑换好礼', { ...TEXT.icon, color: 0xffd23e }));
  // The upper edge is the anchor, 180 above the bottom of the view, and the rest of the plate
  // reaches below it. The five buttons stand 212 apart, from -424 to 424.
  const bar = drawing(
    BAR.width,
    BAR.height,
    barSteps,
    { y: fromBottom(BAR.edge), anchorY: 1 },
    barButton('hall/icon/shop', '商城', -424, openShop(1)),
    barButton('hall/icon/bag', '背包', -212, openUserCentre),
    barButton('hall/icon/exchange', '兑换', 0, openExchange),
    tasks,
    mail,
    self.exchangeTip,
  );

  const skin = sprite('hall/skins/stage', { y: -130, scale: 0.9 });
  // Starts hidden; RedDots turns it on when the list of skins contains a new one.
  const skinMark = pill(84, 44, { x: 96, y: 108, active: false }, label('NEW', { ...TEXT.icon, color: 0xffd23e }));
  self.skinNode = on(new Skeleton(), { scale: 1.5 });
  const plane = clickable(
    node({ x: -250, y: spread(-400) - 20, width: 440, height: 420 }, skin, self.skinNode, skinMark),
    opens('skinLayer'),
  );

  self.mianban_chaojihongbao = roomGate('hall/room/envelope', '红包战区', '', () => self.onClickEnvelopeHall(), {
    y: 330,
  });
  const ranking = topPlayers({ y: 30 });
  // hallLayer.hideMoney switches these off. The sign-in and real-name buttons are not among them,
  // although they share columns with nodes that are.
  self.hiddenInReview = [vip, ranking, bar.node, allActivity.node, chaozhiqiang.node, leftContent, rightContent];

  self.guide.gate = self.mianban_chaojihongbao;
  // RedDots writes to some of these nodes as soon as it loads, so they must be in place before
  // hallLayer adds it in onLoad. The keys have to match its field names exactly, because
  // Object.assign accepts any key.
  Object.assign(self.redDots, {
    m_noticeTipsMarkIcon: dotOf(mail),
    m_signTipsIcon: dotOf(sign),
    taskRedPoint: dotOf(tasks),
    headRedPoint: header.dot,
    vipRedPoint: dotOf(vip),
    newSkinNode: skinMark,
    anniu_shimingrenzheng: realName,
    realNameRedPoint: dotOf(realName),
    allActivity,
  });

  // Later children lie above earlier ones: the left column comes after the gates and the bar, so
  // its open panels cover them, and the menu comes last.
  return node(
    { width: view.width, height: view.height },
    sprite('hall/bg/hall'),
    life('hall'),
    header.node,
    clickable(
      label(`ID:${AccountInfo.userId}`, { ...TEXT.caption, size: 30 }, { x: -356, y: fromTop(114), anchorX: 0 }),
      () => self.changePayMethod(),
    ),
    iconButton('hall/icon/notice', '公告', opens('gongGao'), { x: 228, y: fromTop(92) }),
    iconButton('hall/icon/service', '客服', openCustomerService, { x: 344, y: fromTop(92) }),
    broadcastLine(1000, { y: fromTop(296) }),
    self.mianban_chaojihongbao,
    ranking,
    plane,
    roomGate('hall/room/4', '贵宾战区', 'VIP2及以上可进', () => self.onClickVipRoom(), {
      x: 250,
      y: spread(-400),
      scale: 1.1,
    }),
    iconColumn(464, vip, rightContent, realName),
    bar,
    iconColumn(-464, sign, allActivity, chaozhiqiang, leftContent),
    menuButton,
  );
});
