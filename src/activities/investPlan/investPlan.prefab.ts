/*
 * Builds the investment screen: three tabs for the plans, and a well with seven rising steps for
 * the days. Controls for a plan on sale and for a running one are both made here, and the screen
 * class shows one set at a time. The layout only hands its nodes to that class, which fills in
 * prices, coins and states once the plans arrive.
 */
import './animations';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { prefab } from '~/common/ui/prefab';
import {
  banner,
  column,
  cornerMark,
  dotOf,
  dotted,
  headline,
  inside,
  label,
  lit,
  node,
  on,
  payButton,
  picture,
  pill,
  plated,
  popup,
  rich,
  row,
  rules,
  sprite,
  tab,
  tabbed,
  WIDE,
  well,
} from '~/common/widget/kit';
import { money, onEnamel, TEXT } from '~/common/widget/look';
import { Skeleton } from '~/engine/widgets/skeleton';
import { investPlan } from './investPlan';
import { PlanDay } from './PlanDay';

const WIDTH = inside(WIDE);
/**
 * Must hold the last step, which is 120 + 6 × 52 = 432 high, together with its pile of 96, the
 * caption and the gaps.
 */
const HEIGHT = 680;
/** The width of the seven steps, the height of the first, and how much each next one is higher. */
const STEP = { width: 120, height: 120, rise: 52 };
/** The number of each step's pile of coins, which grow, too. */
const PILES = [2, 2, 3, 3, 4, 4, 6];
const MARK = 0.62;

const LINE = { ...TEXT.line, size: 42 };

/**
 * Makes the step for a day, counted from 0, while its caption counts from 1. The length of `PILES`
 * decides how many there are and which is the last.
 */
function day(index: number): PlanDay {
  const made = new PlanDay();
  const height = STEP.height + index * STEP.rise;
  made.isLast = index === PILES.length - 1;
  // Measured from the step's middle, so the amount stays 34 above the bottom edge on every step: y
  // is -26 on the first and -182 on the last.
  made.dayGold = label('', { ...onEnamel(34, 'blue'), fit: STEP.width - 8 }, { y: 34 - height / 2 });
  made.step = lit(plated('blue', { r: 22, drop: 0, line: 4 }, { width: STEP.width, height }, made.dayGold), 22);
  made.icon = picture(`hall/shop/gold${PILES[index]}`, STEP.width, 96, { y: -54, anchorY: 0 });
  made.taken = sprite('hall/common/taken', { scale: MARK, active: false }).node;
  made.missed = sprite('hall/common/missed', { scale: MARK, active: false }).node;
  // The marks come after the coins so that they are drawn over them. Both start hidden, and `show`
  // turns on at most one.
  const pile = node({ width: STEP.width, height: 96 }, made.icon, made.taken, made.missed);
  made.caption = label(`第${index + 1}天`, TEXT.icon);
  return column({ gap: 16 }, column({}, pile, made.step), made.caption).addComponent(made);
}

const layout = (self: investPlan) => {
  self.investSP = on(new Skeleton('hall/plan'), { x: 250, y: 34 });
  self.priceShow1 = label('', TEXT.line);
  self.priceShow = headline('', 50);
  self.Price = label('', money(40));
  const price = row({ gap: 24 }, label('投资金额', { ...TEXT.reward, size: 32 }), self.Price);

  // A third of the well's width for each tab, after 28 is set aside for the gaps.
  const width = (WIDTH - 28) / 3;
  // The index selects both the tab and the entry in the list of plans, so the captions must keep
  // the order of that list.
  self.tabs = ['普通计划', '高级计划', '超级计划'].map((text, index) =>
    dotted(tab(text, () => self.onClickShouYI(index), width)),
  );
  self.tabs[2]!.node.addChild(cornerMark('热门', { x: width / 2 - 38, y: 38 }));
  // The mark hangs where other tabs have their dots.
  dotOf(self.tabs[2]!).x *= -1;

  self.extraGold = label('', { ...money(84), fit: 480 });
  self.nottouzi = column({ align: 'start' }, label('激活即送', LINE), self.extraGold);
  self.dayLabel = rich('', LINE);
  self.getGold = label('', { ...money(104), fit: 480 });
  // Shares its place with the offer above and starts hidden; `ChooseShouYi` shows exactly one of
  // the two.
  self.yitouzi = column({ align: 'start', active: false }, self.dayLabel, self.getGold);
  self.days = PILES.map((_, index) => day(index));

  self.BuyBtn = payButton('', () => self.onClickBuy());
  self.getButton = payButton('领取', () => self.onClickGet());
  // A plan counts as unbought until the data says otherwise, so the buy button is the one visible
  // at first.
  self.getButton.node.active = false;

  const help = rules(
    '1、三档计划可选择其中一档进行投资，已选择后不能购买其余两档',
    '2、投资成功可立即获得不同档位的投资分红',
    '3、投资计划期间每日都可领取一次奖励，当天未领取视为放弃奖励，记得及时领取哦',
  );
  return popup(
    { title: '投资计划', width: WIDE, close: () => self.onClickClose(), help },
    banner('violet', self.investSP, self.priceShow1, self.priceShow, pill(310, 56, {}, price)),
    tabbed(
      self.tabs,
      well(
        WIDTH,
        HEIGHT,
        {},
        row({ width: WIDTH - 32, height: HEIGHT - 24, align: 'end', pack: 'spread' }, ...self.days),
        column({ x: -190, y: 225, width: 500, align: 'start' }, self.nottouzi, self.yitouzi),
      ),
    ),
    self.BuyBtn,
    self.getButton,
  );
};

export default prefab(investPlan, layout, function* (screen) {
  yield 1;
  screen.onClickShouYI(1);
  yield 1;
  yield '';
  const plans = PayInfo.investPlan!;
  // Puts the middle plan on its third day, which is index 2. The first day is claimed and the
  // second missed; `gain` decides whether today is still open or claimed as well.
  const run = (gain: number) => {
    const list = plans[1]!.list.map((one, day) => ({ ...one, isget: Number(day === 0 || (day === 2 && gain === 1)) }));
    const running = { ...plans[1]!, inUse: 1, day: 3, gain, list };
    // Goes through the model, so the screen redraws as it does for an answer from the hall, and
    // the chosen tab stays.
    PayInfo.setInvestPlan(plans.map((plan, index) => (index === 1 ? running : plan)));
  };
  run(0);
  yield 0.1;
  yield 'running';
  run(1);
  yield 0.1;
  yield 'claimed';
  // Shows a plan that is not running while another one is: all its steps are open and the buy
  // button is back.
  screen.onClickShouYI(2);
  yield 1;
  yield 'other';
});
