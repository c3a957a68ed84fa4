/*
 * Builds the lottery popup and plays a sample session on it. The builders create the nodes, store
 * them in the fields of the layer and of its three components (ring, box reveal and automatic
 * draws), and connect clicks to the methods of these classes. Prices, balance and luck start out
 * blank, because the layer writes them when the server's answer arrives. The generator at the end
 * drives the finished popup through its states with invented answers.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { prefab } from '~/common/ui/prefab';
import { ButtonExtend } from '~/common/widget/ButtonExtend';
import {
  button,
  ClickButton,
  chooser,
  clickable,
  column,
  cornerMark,
  currency,
  DIALOG,
  dim,
  inside,
  type Labelled,
  label,
  lamps,
  node,
  on,
  picture,
  popup,
  progress,
  rich,
  row,
  rules,
  sprite,
  tab,
  tabbed,
  WIDE,
  well,
  wellOf,
} from '~/common/widget/kit';
import { type Enamel, money, onEnamel, panelSteps, TEXT } from '~/common/widget/look';
import type { Node } from '~/engine/node';
import { view } from '~/engine/view';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import { Skeleton } from '~/engine/widgets/skeleton';
import './animations';
import { AutoDraw } from './AutoDraw';
import { BoxReveal } from './BoxReveal';
import { LotteryRing, type Slot } from './LotteryRing';
import { LuckyLotteryLayer } from './LuckyLotteryLayer';
import { LOTTERY_TYPE } from './wheels';

const WIDTH = inside(WIDE);
const VOUCHER = 'hall/goods/1003';
const SLOT = { width: 212, height: 204 };
const STEP = { x: 228, y: 216 };
/**
 * Slots along one edge, both corners included. Four edges that share their corners make 4 x 3 = 12
 * slots, the number that ring creates.
 */
const SIDE = 4;
/** The opacity of the trail, from the light backwards. */
const TRAIL = [128, 64];

/** The position of a slot, clockwise from the top left of a square. */
function placeOf(index: number) {
  // Each edge owns its first corner and stops before the next one, so no corner is used twice.
  const along = index % (SIDE - 1);
  const end = SIDE - 1;
  const [column, line] = [
    [along, 0],
    [end, along],
    [end - along, end],
    [0, end - along],
  ][Math.floor(index / end)]!;
  // Centres the square on the origin, with y pointing up: index 0 lands at (-342, 324) and index 4
  // at (342, 108).
  return { x: (column! - end / 2) * STEP.x, y: (end / 2 - line!) * STEP.y };
}

/**
 * Returns the parts next to the node, because showWheel replaces the board, icon, count and mark
 * whenever the wheel changes.
 */
function slot(index: number): Slot {
  const board = sprite('hall/luckLottery/item_board1');
  const icon = node({ y: 26 });
  const count = label('', { ...TEXT.reward, fit: SLOT.width - 30 }, { y: -56 });
  const mark = cornerMark('大奖', { x: -64, y: 80, active: false });
  return { node: node({ ...SLOT, ...placeOf(index) }, board, icon, count, mark), board, icon, count, mark };
}

function ring(self: LotteryRing): Node {
  // The order matters: a reward's id is its index here plus one, and the light runs through the
  // list as it stands.
  self.itemList = Array.from({ length: 12 }, (_, index) => slot(index));
  // One maker for the light and its trail. Only the paler trail is drawn additively; all of them
  // stay hidden until the ring places them.
  const light = (opacity: number) =>
    node({ active: false }, sprite('hall/luckLottery/select', { opacity }, { additive: opacity < 255 }));
  self.selectNode = light(255);
  self.selectEffecNode = TRAIL.map(light);
  self.base = sprite('hall/luckLottery/base1', { y: -6 });
  self.stone = sprite('hall/luckLottery/stone1', { y: -6 });
  const fan = sprite('hall/luckLottery/fan');
  // The idle fan and the desk share the middle of the ring, and LotteryRing.clear shows one of
  // them at a time.
  self.midIdleNode = node({}, fan, self.stone);
  self.deskTopNode = node({});
  self.midWorkNode = node({ active: false }, sprite('hall/luckLottery/desk'), self.deskTopNode);
  const lights = lamps('hall/luckLottery/lamps', { y: -6 });
  self.lamps = lights;
  self.flashLightNode = on(new Skeleton('hall/luckLottery/flash'), { active: false });
  self.stoneSkeletonNode = on(new Skeleton('hall/luckLottery/light'), { active: false });
  // The lights come last so that they lie over the slots, with the main light above its trail.
  const made = node(
    {},
    node({}, self.base, lights, self.midIdleNode, self.midWorkNode, self.stoneSkeletonNode, self.flashLightNode),
    ...self.itemList.map((one) => one.node),
    ...self.selectEffecNode,
    self.selectNode,
  );
  made.addComponent(self);
  return made;
}

function reveal(self: BoxReveal): Node {
  self.boxRewardAnimNode = on(new Skeleton('hall/luckLottery/reveal'), { scale: 2.2 });
  self.boxItemNode = node({ y: 200, scale: 1.6 });
  // Covers the whole view with a dimmed ground and stays inactive until showBoxReward turns it on.
  const made = node(
    { active: false, width: view.width, height: view.height },
    dim(),
    self.boxRewardAnimNode,
    self.boxItemNode,
  );
  made.addComponent(self);
  return made;
}

/** The button for automatic draws, with its two states. */
function autoButton(self: AutoDraw): Button {
  const made = button('挂机助手', 'blue', () => self.onClickHelper(), { width: 360 });
  // The button's normal caption serves as the idle face. AutoDraw hides it while the two-line
  // column is shown, and the other way round.
  self.helperIdleNode = made.label.node;
  self.helperLabel = rich('', onEnamel(31, 'blue'));
  self.word = label('', onEnamel(31, 'blue'));
  self.helperWorkNode = column({ gap: -6, y: 1, active: false }, self.helperLabel, self.word);
  made.node.addChild(self.helperWorkNode);
  made.node.addComponent(self);
  return made;
}

/**
 * Completes the AutoDraw that autoButton began: the button holds its running state, this panel the
 * choice of how many draws. Both have to be built before the component can work.
 */
function autoPanel(self: AutoDraw): Node {
  const choice = chooser({
    least: () => self.onClickMin(),
    less: () => self.onClickHelperReduce(),
    more: () => self.onClickHelperAdd(),
    most: () => self.onClickMax(),
  });
  // Shows draws, not batches: AutoDraw writes ten times its count, so one step changes the number
  // by 10.
  self.helperTimesLabel = choice.number;
  // Returns the value label beside the finished line, so that the caller can keep the label and
  // update it later.
  const amount = (caption: string) => {
    const value = label('', { ...money(40), fit: 240 });
    const line = row({ width: 680, pack: 'spread' }, label(caption), row({ gap: 10 }, picture(VOUCHER, 60), value));
    return { value, line };
  };
  const cost = amount('消耗红包券');
  const balance = amount('当前红包券');
  self.costRedbagLabel = cost.value;
  self.curRedBagLabel2 = balance.value;
  // AutoDraw animates the child named 'panel' when it opens this node, so the popup must contain
  // one.
  self.helperNode = popup(
    { title: '挂机助手', width: DIALOG, close: () => self.onClickCloseHelper() },
    wellOf({}, label('自动抽奖次数'), choice, cost.line, balance.line),
    button('开始抽奖', 'gold', () => self.onClickConfirmHelper(), { size: 'large', width: 420 }),
  );
  self.helperNode.active = false;
  return self.helperNode;
}

function drawButton(text: string, set: Enamel, click: () => void): { made: Labelled<Button>; cost: Label } {
  const made = button(text, set, click, { size: 'huge', width: 448 });
  made.label.style = { size: 46 };
  // The caption moves up by 28 and the price sits 28 below the centre, so both fit on one button.
  made.label.node.y = 28;
  const cost = label('', onEnamel(36, set, 0xfff3b0));
  made.node.addChild(row({ gap: 10, y: -28 }, picture(VOUCHER, 52), cost));
  made.node.addComponent(new ButtonExtend());
  return { made, cost };
}

/** The luck with its bar, and the box at its end. */
function luck(self: LuckyLotteryLayer): Node {
  // Must hold nothing but the number: updateLuck reads it back from the text to know where to
  // start counting.
  self.luckyLabel = label('', { ...money(44), fit: 110 });
  self.luckyProgressBar = progress(430);
  self.boxIcon = sprite('hall/luckLottery/box1', { scale: 0.4 });
  self.boxTipLabel = rich('', { ...TEXT.body, align: 'center' });
  self.boxTipNode = column(
    { x: -70, y: 150, padding: [36, 18, 36, 22], face: panelSteps, active: false, floats: true },
    self.boxTipLabel,
  );
  const box = node({ width: 110, height: 92 }, self.boxIcon, self.boxTipNode);
  return row(
    { width: WIDTH - 20, height: 92, pack: 'spread' },
    label('当前幸运值:', TEXT.line),
    node({ width: 110, height: 60 }, self.luckyLabel),
    self.luckyProgressBar,
    clickable(box, () => self.onClickBoxTip()),
  );
}

function build(self: LuckyLotteryLayer): Node {
  // The components exist before the tree, because the builders below fill their fields and bind
  // clicks to them.
  self.ring = new LotteryRing();
  self.reveal = new BoxReveal();
  self.auto = new AutoDraw();
  const vouchers = currency(VOUCHER, 330);
  self.curRedBagLabel = vouchers.amount;
  self.superBtn = tab('超值抽奖', () => self.onClickTapBtn(LOTTERY_TYPE.SUPER), 469);
  self.gloryBtn = tab('至尊抽奖', () => self.onClickTapBtn(LOTTERY_TYPE.GLORY), 469);
  const once = drawButton('抽1次', 'blue', () => self.onClickOnce());
  const ten = drawButton('抽10次', 'gold', () => self.onClickTen());
  Object.assign(self, {
    drawOnceBtn: once.made,
    drawOnceLabel: once.cost,
    drawTenBtn: ten.made,
    drawTenLabel: ten.cost,
  });
  // The 300 in these rules and in the caption below is fixed text, while the bar takes its
  // capacity from the wheel's luckyCapacity. A different capacity needs both texts changed.
  const help = rules(
    '1.抽奖可积攒幸运值，幸运值满300后抽奖必得极品宝箱奖励',
    '2.获得宝箱奖励后幸运值将被重置',
    '3.宝箱奖励为大量金币或红包券奖励，可随机获得其中一项',
  );
  const root = popup(
    { title: '幸运抽奖', width: WIDE, close: () => self.onClickClose(), help },
    row({ width: WIDTH, pack: 'spread', padding: [64, 0, 10, 0] }, vouchers.node, autoButton(self.auto)),
    tabbed([self.superBtn, self.gloryBtn], well(WIDTH, 878, {}, ring(self.ring))),
    luck(self),
    row({ width: WIDTH, pack: 'spread' }, once.made, ten.made),
    label('幸运值满300后抽奖必得极品宝箱奖励', TEXT.caption),
  );
  // The panel and then the reveal are added after the popup's content, so they cover it, and the
  // reveal covers the panel too.
  root.addChild(autoPanel(self.auto));
  root.addChild(reveal(self.reveal));
  // The draws have their own sounds.
  for (const one of root.getComponentsInChildren(ClickButton)) one.silent = true;
  return root;
}

/**
 * A sample answer of ten rewards, written as slot id, goods id and count. Id 3 appears twice in a
 * row, so the light stays put for the second one; id 12 is the box.
 */
const TEN = [
  '1:1001:550000',
  '3:1003:300',
  '3:1003:300',
  '10:6666:3',
  '7:1001:1000000',
  '5:1121:3',
  '9:1211:2',
  '4:1001:600000',
  '12:1003:1000',
  '6:1002:500',
].map((text) => {
  // Only the first part is the slot: '1:1001:550000' gives id 1 and the reward string
  // '1001:550000'.
  const [id, ...goods] = text.split(':');
  return { id: Number(id), rewardStr: goods.join(':') };
});

/**
 * Each click comes before its answer, because the click starts the claim that the answer is meant
 * for.
 */
export default prefab(LuckyLotteryLayer, build, function* (lottery) {
  const draws = (rewardList: typeof TEN, lucky: number) =>
    TaskSystemInfo.setLuckyLotteryResult({ code: 0, msg: '', present: 48_000, lucky, rewardList });
  yield 1;
  yield 'supreme';
  lottery.onClickTapBtn(LOTTERY_TYPE.SUPER);
  yield 3.2;
  yield '';
  lottery.onClickBoxTip();
  yield 0.3;
  yield 'box-tip';
  lottery.onClickOnce();
  draws(TEN.slice(0, 1), 186);
  // Falls within the two laps, which take 24 x 0.04 = 0.96 seconds.
  yield 0.6;
  yield 'laps';
  yield 0.8;
  yield 'one';
  yield 7;
  lottery.onClickTen();
  draws(TEN, 86);
  yield 4.2;
  yield 'ten';
  // The ring needs 0.96 seconds for its laps, 53 slots at 0.08 and ten pauses of 0.5, together
  // 10.2. After 4.2 + 7.4 = 11.6 the box is therefore already opening. New constants in
  // LotteryRing shift these moments.
  yield 7.4;
  yield 'box';
  yield 3;
  yield 'won';
  yield 5;
  lottery.auto.onClickHelper();
  lottery.auto.onClickHelperAdd();
  yield 0.5;
  yield 'auto';
  lottery.auto.onClickConfirmHelper();
  draws(TEN, 0);
  yield 3;
  yield 'auto-runs';
  // Called directly to show the final state without playing the remaining draws.
  lottery.auto.finish();
  yield 'auto-done';
});
