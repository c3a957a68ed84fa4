/*
 * Builds the login page: a line with five chests above the panels for today and tomorrow. The
 * parts are created empty and handed to a loginGift, which fills them when data arrives and
 * receives the taps. Hints therefore read their contents only when asked. The component is added
 * to the page last, when its parts are set.
 */
import { GOODS_TYPE_ANY_WORD, type GoodsCount } from '~/common/define/goods';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { FormatNumToStringSW } from '~/common/tool/format';
import {
  button,
  capsule,
  card,
  cell,
  clickable,
  column,
  drawing,
  halo,
  label,
  lit,
  node,
  picture,
  progress,
  refill,
  rich,
  row,
  sprite,
  well,
} from '~/common/widget/kit';
import { type Enamel, enamel, onEnamel, SETS, TEXT } from '~/common/widget/look';
import type { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { Hint } from './Hint';
import { LoginChest } from './LoginChest';
import { loginGift } from './loginGift';
import { PAGE } from './pageSize';
import { contentsOf, randomWords } from './words';

const CHESTS = ['green', 'silver', 'violet', 'red', 'gold'];
/**
 * Distance between the centres of two chests. The line spans four such steps, 760 in all, so its
 * ends lie at the first and last chest, as progressOf assumes.
 */
const STEP = 190;
const LINE_Y = -140;
const PANEL = { width: PAGE.width, height: 290 };
const CELL = 146;
/** Goods of a day, besides the red envelope. */
const SLOTS = 3;

const knot = (set: Enamel) =>
  drawing(36, 36, [
    { kind: 'circle', x: 18, y: 18, r: 16, fill: enamel(set), stroke: { width: 5, color: SETS[set][3] } },
  ]);

function loginChest(self: loginGift, color: string, index: number) {
  const made = new LoginChest();
  made.days = label('', TEXT.line, { y: LINE_Y - 48 });
  made.chest = picture(`hall/chest/${color}`, 190, 166).node;
  made.knot = knot('gold').node;
  const claim = () => self.onClickGetLogin(index);
  // The mark sticks out of the chest's area.
  made.canGet = clickable(capsule('可领取', 'green', { y: 104 }), claim);
  made.recevied = sprite('hall/common/taken', { y: 4, scale: 0.8 }).node;
  made.shuangjie_light = halo(250, 300, '#FFB01C');
  // Hidden until the first data tells the state of the chest.
  for (const mark of [made.canGet, made.recevied, made.shuangjie_light]) mark.active = false;
  const chest = node(
    { width: STEP, height: 200, y: -14 },
    made.shuangjie_light,
    made.chest,
    made.recevied,
    made.canGet,
  );
  clickable(chest, claim).addComponent(new Hint(() => contentsOf(made.contents)));
  // Centres the row on the middle chest: index 0 stands at 190 * (0 - 2) = -380 and index 4 at
  // 380.
  node(
    { x: STEP * (index - (CHESTS.length - 1) / 2), width: STEP, height: 468 },
    chest,
    node({ y: LINE_Y }, knot('panel'), made.knot),
    made.days,
  ).addComponent(made);
  // The component is returned instead of its node, because loginGift calls show on it. The page
  // accepts it as a child as well.
  return made;
}

function goodsSlot({ goodsID, goodsCount }: GoodsCount, isSecret: boolean): Node {
  // A secret gift shows its kind but not its amount.
  if (goodsID !== GOODS_TYPE_ANY_WORD)
    return cell(`hall/goods/${goodsID}`, isSecret ? '??????' : `x${FormatNumToStringSW(goodsCount)}`, CELL);
  const words = cell(`hall/goods/${goodsID}`, '随机字卡', CELL);
  // The cell itself gives no number of cards, so the hint has to tell it.
  words.addComponent(new Hint(() => randomWords(goodsCount)));
  return words;
}

function showGift(place: Node, rewardStr: string, isSecret: boolean) {
  const goods = OnceGoldSplit(rewardStr);
  const words = goods.filter(({ goodsID }) => goodsID === GOODS_TYPE_ANY_WORD);
  // Word cards take their places first, so they are never pushed out by other goods. With one
  // entry for them, two others fit.
  const others = goods.filter((one) => !words.includes(one)).slice(0, SLOTS - words.length);
  // The envelope comes on top of the three slots and doesn't depend on the reward string, so a day
  // without goods still shows it.
  const envelope = cell('hall/goods/1003', '', CELL);
  envelope.addComponent(new Hint(() => '有机会获得随机红包'));
  // Replaces the old cells, since a panel is filled again after each refresh.
  refill(place, ...[...others, ...words].map((one) => goodsSlot(one, isSecret)), envelope);
}

/** A day's gifts below its title, and its state or button at the right. */
const dayPanel = (title: string, set: Enamel, gifts: Node, end: Node) =>
  card(
    PANEL.width,
    PANEL.height,
    set,
    {},
    column(
      { ...PANEL, pack: 'spread', align: 'start', padding: [30, 16, 30, 26] },
      label(title, onEnamel(40, set)),
      row({ width: PANEL.width - 60, pack: 'spread' }, gifts, end),
    ),
  );

export function loginPage(hub: Component): Node {
  const self = new loginGift(hub);
  self.showGift = showGift;
  self.loginTimes = rich('', { ...TEXT.title, size: 46, outline: { width: 8, color: 0x1a1250 } }, { y: 184 });
  self.chests = CHESTS.map((color, index) => loginChest(self, color, index));
  self.line = progress(STEP * (CHESTS.length - 1), 'gold', { y: LINE_Y });
  self.todayNode = row({ gap: 14 });
  self.tomorrowNode = row({ gap: 14 });
  // The light around the button is switched together with it in refreshToday, so it must be made
  // with lit.
  self.getButton = lit(button('', 'gold', () => self.onClickGetGift(), { size: 'large', width: 230 }));
  const lock = column({ width: 230, gap: 8 }, picture('hall/room/lock', 84), label('明天来领', TEXT.line));
  self.tomorrowShow = dayPanel('明日礼物', 'violet', self.tomorrowNode, lock);
  const page = column(
    { ...PAGE, gap: 16, pack: 'start' },
    well(PAGE.width, 468, {}, self.line, ...self.chests, self.loginTimes),
    dayPanel('今日礼物', 'gold', self.todayNode, self.getButton.node),
    self.tomorrowShow,
  );
  page.addComponent(self);
  return page;
}
