/*
 * Builds the popup of the presale: a banner, a tab for each pack, a machine of number reels over
 * the pool, and the two payments. The layout hands its parts to `double11Layer` and connects the
 * buttons to its methods. Parts that differ by pack are made for all packs at once and grouped by
 * index in `pageNode`. The generator at the end walks through the states of the sale with made-up
 * answers.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { currencies } from '~/common/define/goods';
import { goodsCell } from '~/common/goods/goodsCells';
import { OnceGoldSplit } from '~/common/goods/goodsText';
import { FormatNumToStringSW } from '~/common/tool/format';
import { prefab } from '~/common/ui/prefab';
import {
  banner,
  button,
  card,
  column,
  dotted,
  inside,
  label,
  lamps,
  node,
  on,
  type Part,
  picture,
  pill,
  popup,
  refill,
  row,
  sprite,
  step,
  tab,
  WIDE,
  wellOf,
} from '~/common/widget/kit';
import { money, onEnamel, TEXT } from '~/common/widget/look';
import { SlotPanel } from '~/common/widget/SlotPanel';
import type { Node } from '~/engine/node';
import { double11Layer } from './double11Layer';
import { NumberMachine, REELS } from './NumberMachine';
import { FINAL, type PresalePack } from './presale';

const WIDTH = inside(WIDE);
/** The price of each pack: both payments together. */
const PACKS = [
  { name: '品质礼包', price: 7 },
  { name: '奢华礼包', price: 35 },
  { name: '皇家礼包', price: 108 },
];
/** Goods in the banner: coins, diamonds and the first of the others. */
const CELLS = 3;

const CABINET = { width: 924, height: 300 };
/**
 * Windows 108 wide stand 120 apart, which leaves 12 between them.
 */
const WINDOW = { width: 108, height: 148, apart: 120, y: -16 };
/** Fast enough for the slowest reel to stop before the next answer. */
const MOTION = { max_speed_n: 7800, inertia_n: 30 };

/**
 * Makes the machine and returns its three handles: the component that turns the reels, the lamps,
 * and the node to place in the layout.
 */
function machine(): { lottyNode: NumberMachine; lights: ReturnType<typeof lamps>; cabinet: Node } {
  const lottyNode = new NumberMachine();
  // A function, because each reel needs ten nodes of its own. The order from 0 to 9 matters:
  // `NumberMachine` uses a digit as the index of its cell.
  const digits = () =>
    Array.from({ length: 10 }, (_, digit) =>
      node({ width: WINDOW.width, height: WINDOW.height }, label(digit, money(112))),
    );
  lottyNode.reels = Array.from({ length: REELS }, () => on(Object.assign(new SlotPanel(), MOTION), {}, ...digits()));
  const windows = lottyNode.reels.map((reel, index) => {
    // Centres the row: with seven reels, x runs from -360 to 360 in steps of 120.
    const x = WINDOW.apart * (index - (REELS - 1) / 2);
    // Clipping hides the digits above and below the one in the window.
    return Object.assign(node({ x, y: WINDOW.y, width: WINDOW.width, height: WINDOW.height }, reel), { clips: true });
  });
  const lights = lamps('hall/double11/lamps');
  // The windows come after the cabinet and the lamps, so that the digits are drawn over them.
  const cabinet = node({ ...CABINET, name: 'machine' }, sprite('hall/double11/cabinet'), lights, ...windows);
  cabinet.addComponent(lottyNode);
  return { lottyNode, lights, cabinet };
}

/** One of the two payments: what it gives, and its dates. */
const payment = (number: number, title: string, gain: Part, dates: string) =>
  card(
    468,
    190,
    'violet',
    {},
    column(
      { width: 468, align: 'start', gap: 4, padding: [24, 0, 24, 0] },
      row({ gap: 14 }, step(number), label(title, onEnamel(38, 'violet'))),
      gain,
      label(dates, { ...TEXT.caption, color: 0xffffff, fit: 420 }),
    ),
  );

const layout = (self: double11Layer) => {
  const { lottyNode, lights, cabinet } = machine();
  // Shows seven zeros until there is a number to show.
  lottyNode.show(0);
  Object.assign(self, { lottyNode, lights });
  const goods = row({ gap: 8 });
  // Currencies come before the other goods, so they win when the list is cut to three cells.
  // `refill` takes away the goods of the pack shown before.
  self.showGoods = (pack: PresalePack) => {
    const all = [...currencies({ gold: pack.gold, gift: pack.gift }), ...OnceGoldSplit(pack.itemList)];
    refill(goods, ...all.slice(0, CELLS).map((one) => goodsCell(one, 138, `x${FormatNumToStringSW(one.goodsCount)}`)));
  };
  // These four lists run parallel to `PACKS`: the same index means the same pack in each.
  const heroes = PACKS.map((_, index) => picture(`hall/double11/${index + 1}`, 390, 330).node);
  const prices = PACKS.map(({ price }) => label(`${price}元`, money(46)).node);
  const piles = PACKS.map((_, index) => picture(`hall/shop/gold${index + 4}`, 130, 110).node);
  const notes = PACKS.map(({ name }) => label(`支付${name}尾款后可领取对应的奖池金额`, TEXT.caption).node);
  // These parts pop in, so they have fixed places: a row would measure them while they are still small.
  self.pageNode = PACKS.map((_, index) => [heroes[index]!, prices[index]!, piles[index]!, notes[index]!]);
  // A tab passes on its index, so the tabs must keep the order of `PACKS`.
  self.tabNode = PACKS.map(({ name }, index) => dotted(tab(name, () => self.onCLickTabBtn(index), 308)));
  self.poolGoldText = label('', { ...money(50), fit: 660 });
  // The piles share one node of fixed size, so the text beside them stays in place whichever pile
  // is shown.
  self.pool = row({ gap: 16 }, node({ width: 130, height: 110 }, ...piles), self.poolGoldText);
  // One button serves both the daily draw and the claim of the pool; `onClickLotty` handles
  // either.
  self.poolBtn = dotted(button('', 'gold', () => self.onClickLotty(), { size: 'large', width: 420 }));
  self.lideText = label('', { ...money(42), fit: 420 });
  self.remainTimeText = label('', { ...money(42), fit: 420 });
  self.buyBtn = button('', 'gold', () => self.onClickBuy(), { size: 'large', width: 500 });
  // Starts hidden, as no pack is chosen yet.
  self.price = pill(
    440,
    58,
    { active: false },
    row({ gap: 18 }, label('到手价', TEXT.line), node({ width: 130, height: 50 }, ...prices)),
  );
  return popup(
    { title: '双十一预售', width: WIDE, close: () => self.onClickClose() },
    banner('red', node({ x: 256, y: 36 }, ...heroes), goods, self.price),
    row({ gap: 14 }, ...self.tabNode),
    wellOf(
      { width: WIDTH, padding: [0, 12, 0, 16], gap: 10 },
      cabinet,
      node({ width: WIDTH, height: 110 }, self.pool),
      self.poolBtn,
      node({ width: WIDTH, height: 40 }, ...notes),
    ),
    row(
      { gap: 16 },
      payment(1, '付定金', self.lideText, '11.10 23:59结束'),
      payment(2, '付尾款', self.remainTimeText, '11月11日0点-12日24点付尾款'),
    ),
    self.buyBtn,
  );
};

/**
 * The steps build on each other: the tab, the draw and the waiting times carry over from one
 * picture to the next.
 */
export default prefab(double11Layer, layout, function* (popup) {
  yield 1;
  const packs = PayInfo.double11Gift!.payOrderItem;
  // Above `FINAL` the deposit phase still runs; here it has 3 days, 4 hours, 5 minutes and 6
  // seconds left, a different number for each unit.
  const PRESALE = FINAL + 3 * 86_400 + 4 * 3600 + 5 * 60 + 6;
  // Starts from the packs as they first arrived, so a state holds only the fields given here and
  // nothing from the call before. All packs get the same state, whichever tab is open.
  const show = (remainTime: number, state: Partial<PresalePack>) =>
    PayInfo.setDouble11Gift({ remainTime, payOrderItem: packs.map((pack) => ({ ...pack, ...state })) });
  // A pack with its deposit paid, which allows a draw.
  const deposit = { buyState: 1, isShow: true, price: 98, goldPool: 1_860_000 };

  popup.onCLickTabBtn(0);
  yield 1;
  yield 'deposit';
  show(PRESALE, deposit);
  popup.onCLickTabBtn(2);
  yield 1;
  yield '';
  popup.onClickLotty();
  // Stands for the server's answer to the tap above, so the reels start to turn.
  PayInfo.setBackDouble11Lottery({ code: 0, msg: '', gold: 35_000 });
  yield 3;
  yield 'turning';
  yield 3.2;
  // Comes 6.2 seconds after the draw, when the reels have stopped. The pool has grown by the
  // 35,000 drawn: 1,860,000 becomes 1,895,000.
  show(PRESALE, { ...deposit, lotteryState: true, goldPool: 1_895_000 });
  yield 0.5;
  yield 'drawn';
  // One minute past the change of phase: the deposit is paid and the balance is due.
  show(FINAL - 60, deposit);
  yield 0.1;
  yield 'balance';
  // Both parts are paid and the pool can be claimed; the next state, with `recveState` 2, has it
  // claimed.
  show(FINAL - 60, { ...deposit, buyState: 2, recveState: 1 });
  yield 0.1;
  yield 'pool';
  show(FINAL - 60, { ...deposit, buyState: 2, recveState: 2 });
  yield 0.1;
  yield 'taken';
  // Without changes the packs are back in their first state, now in the last phase.
  show(FINAL - 60, {});
  yield 0.1;
  yield 'over';
});
