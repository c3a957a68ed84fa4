/*
 * Builds the popup of the reel machine: the day's payments, the reels, the formula of the reward,
 * the two boxes and the help. The builders store on the layer the labels, reels and boxes that it
 * fills when data arrives, and taps call the layer's handlers. The generator at the end plays
 * through a day by writing made-up data into `TaskSystemInfo`, which the layer watches, so it
 * takes the same path as real answers.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { prefab } from '~/common/ui/prefab';
import {
  button,
  card,
  clickable,
  column,
  dotOf,
  dotted,
  drawing,
  halo,
  inside,
  label,
  lamps,
  lit,
  node,
  on,
  picture,
  pill,
  plated,
  popup,
  row,
  rules,
  sprite,
  strip,
  veil,
  WIDE,
  well,
} from '~/common/widget/kit';
import { box, money, onEnamel, TEXT } from '~/common/widget/look';
import { SlotPanel } from '~/common/widget/SlotPanel';
import type { Node } from '~/engine/node';
import { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import { Skeleton } from '~/engine/widgets/skeleton';
import './animations';
import { MULTIPLES, WINDOWS } from './machine';
import { Reel } from './Reel';
import { RewardBox } from './RewardBox';
import { ZhuanzhuanleLayer } from './ZhuanzhuanleLayer';

const WIDTH = inside(WIDE);
const CABINET = { width: 960, height: 442 };
/** Higher than its picture, so that only a part of the next symbols is visible. */
const SYMBOL = { width: 148, height: 106 };
/**
 * The same chest pictures mark the reels at indexes 2 and 4, which are the ones in `BOX_REELS` of
 * the layer.
 */
const CHEST = { silver: 'hall/chest/silver', gold: 'hall/chest/gold' };
/** The chests above the reels that unlock them. */
const MARKS = [null, null, CHEST.silver, null, CHEST.gold];

/** A reel turns for about two seconds. */
const MOTION = { max_speed_n: 4200, turn_lap_n: 5, inertia_n: 30 };

function symbol(multiple: number): Node {
  const frame = box(164, 104, 26, { stroke: { width: 6, color: '#FFE27A' } });
  const checked = drawing(164, 104, [frame], { name: 'checked', active: false });
  return node(SYMBOL, sprite(`hall/reel/${multiple}`), checked);
}

function reelWindow(self: ZhuanzhuanleLayer, index: number) {
  const reel = new Reel();
  const place = WINDOWS[index]!;
  // The symbols must be in the order of `MULTIPLES`, because `Reel` finds the index to stop at
  // with `MULTIPLES.indexOf`.
  reel.panel = on(Object.assign(new SlotPanel(), MOTION), {}, ...MULTIPLES.map(symbol));
  reel.chargeTip = label('', { ...TEXT.reward, size: 29, lineHeight: 40, align: 'center', wrap: 140 }, { y: -72 });
  reel.cover = node({}, sprite('hall/reel/lock'), reel.chargeTip);
  reel.selected = sprite('hall/reel/selected', { active: false }).node;
  reel.button = button('转动', 'green', () => self.onClickSlot(index), {
    size: 'small',
    width: 156,
    y: -160,
    active: false,
  });
  reel.popAnim = on(new Skeleton('hall/reel/pop'), { active: false });
  // The position is reset to 0 because the node around the pane already stands at the window's
  // place. Otherwise the offset would count twice.
  const pane = node({ ...place, x: 0, y: 0 }, reel.panel, sprite('hall/reel/glass'), reel.cover);
  // Hides the symbols outside the window. The chest mark, the button and the popping symbol are
  // therefore siblings of the pane, not children, since they reach beyond it or lie over it.
  pane.clips = true;
  const mark = MARKS[index] && picture(MARKS[index], 74, 66, { y: 140 });
  const made = node(place, pane, reel.selected, mark, reel.button, reel.popAnim);
  made.addComponent(reel);
  // The same resting symbol as in `Reel`, so the window isn't in another position before the first
  // data arrives.
  reel.panel.showIndex(MULTIPLES.length - 1);
  return reel;
}

function machine(self: ZhuanzhuanleLayer): Node {
  // The order of the windows is also the order of the hall's list: the layer uses one index for
  // both.
  self.slotList = WINDOWS.map((_, index) => reelWindow(self, index));
  self.flashNode = on(new Skeleton('hall/reel/sweep'), { active: false });
  return node(
    { ...CABINET, name: 'machine' },
    sprite('hall/reel/cabinet'),
    lamps('hall/reel/lamps'),
    ...self.slotList,
    self.flashNode,
  );
}

/** The reward, and the four factors that it is the product of. */
function formula(self: ZhuanzhuanleLayer): Node {
  const factor = (caption: string, value: Label) =>
    card(198, 112, 'violet', {}, column({ gap: -4 }, label(caption, onEnamel(28, 'violet')), value));
  const number = () => label('', { ...money(42), fit: 180 });
  const times = () => label('×', { size: 38, bold: true, color: 0xffffff });
  // The four factors multiply to the reward. With a base of 10,000, a sum of 35, a factor of 5 and
  // a final factor of 3 it is 5,250,000.
  self.baseRewardLabel = number();
  self.diceTotalMultiLabel = number();
  self.diceMultiLabel = number();
  self.finalMultiLabel2 = number();
  self.rewardLabel = label('', { ...money(84), fit: 460 });
  // The final factor has two labels. This large one counts through the multiples after the last
  // reel, while the one in the formula changes only with the update that follows.
  self.finalMultiLabel = label('', { ...money(64), fit: 150 });
  const reward = column({ width: 460, align: 'start', gap: -10 }, label('宝箱奖励', TEXT.line), self.rewardLabel);
  const multiple = plated('red', { r: 36 }, { width: 170, height: 116 }, self.finalMultiLabel);
  return well(
    WIDTH,
    312,
    {},
    row(
      { y: 66, width: WIDTH - 60, pack: 'spread' },
      picture('hall/shop/gold6', 176),
      reward,
      node({ width: 180, height: 120 }, halo(330, 300, '#FFB01C'), multiple),
    ),
    row(
      { y: -82 },
      factor('基础奖励', self.baseRewardLabel),
      times(),
      factor('图案倍数', self.diceTotalMultiLabel),
      times(),
      factor('图案翻倍', self.diceMultiLabel),
      times(),
      factor('最终翻倍', self.finalMultiLabel2),
    ),
  );
}

function rewardBox(self: ZhuanzhuanleLayer, color: 'silver' | 'gold', index: number, tip: string): RewardBox {
  const chest = on(new Skeleton(`hall/reel/${color}`), { y: 20, scale: 0.86 });
  const face = card(
    466,
    290,
    'violet',
    {},
    halo(400, 230, '#ffffff', { y: 20 }),
    chest,
    strip('violet', 426, 46, { y: -110 }, label(tip, TEXT.reward)),
  );
  const cover = veil(face);
  face.addChild(cover);
  // Has to come before the lookups below, which fetch the button and the red dot that these calls
  // add to the card.
  clickable(dotted(lit(face)), () => self.onClickBox(index));
  return face.addComponent(
    Object.assign(new RewardBox(), {
      chest,
      color,
      button: face.getComponent(Button)!,
      redPoint: dotOf(face),
      veil: cover,
    }),
  );
}

function build(self: ZhuanzhuanleLayer): Node {
  self.todayChargeLabel = label('', { ...money(40), fit: 190 });
  self.boxes = [rewardBox(self, 'silver', 0, '需转动3个图案'), rewardBox(self, 'gold', 1, '需转动5个图案')];
  // Gives the boxes their closed look until the hall's data arrives.
  for (const one of self.boxes) one.show(0);
  // These texts are fixed, while the labels show what the hall sends. A change of the base reward
  // or the factors there has to be repeated here.
  const help = rules(
    '1、当日充值达到指定额度，即可转动对应的超级转轮',
    '2、转动第3个图案可开启白银宝箱，转动第5个图案可开启黄金宝箱',
    '3、宝箱奖励=基础奖励（10000金币）×图案倍数之和×图案翻倍×最终翻倍',
    '4、图案翻倍：3个相同图案×5，4个相同图案×10，5个相同图案×30，5个图案各不相同×50',
    '5、超过398元的充值会被记录，领取黄金宝箱后可继续转动',
    '6、活动进度和状态于次日0点重置，请及时领取奖励',
  );
  const charge = pill(
    380,
    62,
    {},
    row({ width: 324, pack: 'spread' }, label('今日充值', TEXT.line), self.todayChargeLabel),
  );
  return popup(
    { title: '转转乐', width: WIDE, close: () => self.onClickClose(), help },
    row(
      { width: WIDTH, pack: 'spread', padding: [74, 0, 14, 0] },
      charge,
      button('充值', 'green', () => self.onClickCharge(), { width: 204 }),
    ),
    machine(self),
    formula(self),
    row({ gap: 20 }, ...self.boxes),
  );
}

/**
 * The payments that unlock the reels, in order. A total of 100 covers 6, 30 and 98, so three reels
 * are active and the fourth lacks 98.
 */
const PRICES = [6, 30, 98, 198, 398];
/** Shows a day with these reels; 0 is ready to be turned, -1 is locked. */
function showDay(totalPay: number, reels: number[], boxListState: number[], diceMul = 1, finalMul = 1) {
  // A locked reel is -1 and must not lower the sum: 5, 10, 5, 0 and -1 give 20, not 19.
  const diceTotalMul = reels.reduce((sum, one) => sum + Math.max(0, one), 0);
  TaskSystemInfo.setZhuanzhuanLeInfo({
    totalPay,
    baseGold: 10_000,
    diceTotalMul,
    diceMul,
    finalMul,
    totalGold: 10_000 * diceTotalMul * diceMul * finalMul,
    getGold: 0,
    boxListState,
    list: reels.map((reciveMul, index) => ({
      id: index + 1,
      price: PRICES[index]!,
      reciveMul: Math.max(0, reciveMul),
      isActive: reciveMul >= 0,
    })),
  });
}

export default prefab(ZhuanzhuanleLayer, build, function* (popup) {
  yield 1;
  yield 'locked';
  showDay(100, [0, 0, 0, -1, -1], [0, 0]);
  yield 'first';
  // Three reels have stopped, so the silver box is ready, and the fourth reel waits for it to be
  // opened.
  showDay(198, [5, 10, 5, 0, -1], [1, 0]);
  yield '';
  // The silver box has to be opened here, or the tap on the last reel below would only show a tip.
  // The sum is 25 and the reward 1,250,000.
  showDay(398, [5, 10, 5, 5, 0], [2, 0], 5);
  yield 0.5;
  popup.onClickSlot(4);
  // Stands in for the hall's answer, so it must follow the tap that waits for it. The 10 raises
  // the sum from 25 to 35.
  TaskSystemInfo.setZhuanzhuanLeMulti({ multi: 10, finalMul: 3, diceTotalMul: 35, diceMul: 5, totalGold: 5_250_000 });
  yield 0.8;
  yield 'turning';
  yield 1.6;
  yield 'stopped';
  yield 1;
  yield 'rolling';
  yield 2;
  yield 'gold-box';
  // The box reacts only once it is shown as ready. That happens in the update at the end of the
  // roll, which takes 20 steps of 0.05 seconds.
  popup.onClickBox(1);
  yield 0.8;
  yield 'opens';
});
