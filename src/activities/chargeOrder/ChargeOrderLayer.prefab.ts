/*
 * Lays out the popup for packs sold over three days, and draws a pack as a column. The layer gets
 * `dayColumn` as its `itemPrefab` and calls it for each pack of the chosen tab. The generator
 * rewrites the buy flags in `PayInfo`, so every state passes through the layer's normal update.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { currencies, goodsList } from '~/common/define/goods';
import { goodsCell } from '~/common/goods/goodsCells';
import { FormatNumberToString } from '~/common/tool/format';
import { prefab } from '~/common/ui/prefab';
import {
  banner,
  button,
  capsule,
  card,
  cornerMark,
  grid,
  halo,
  headline,
  inside,
  label,
  lit,
  picture,
  popup,
  row,
  rules,
  stamp,
  strip,
  tab,
  tabbed,
  veil,
  WIDE,
  well,
} from '~/common/widget/kit';
import { money, onEnamel, TEXT } from '~/common/widget/look';
import { ChargeOrderLayer } from './ChargeOrderLayer';
import type { Tier } from './series';

const WIDTH = inside(WIDE);
/**
 * The layer hides tabs that have no series, so a record may hold fewer than this.
 */
const TABS = 4;
const DAYS = ['第一天', '第二天', '第三天'];
const COLUMN = { width: 292, height: 734 };
/**
 * The free width is split into three shares, but three columns need only two gaps. The third share
 * is left for the sides.
 */
const GAP = (WIDTH - 20 - DAYS.length * COLUMN.width) / DAYS.length;
const CELLS = 4;
const MARKS = { today: '今日可购', tomorrow: '明日可购' };

/** A day's pack. The next one to buy is bright, bought ones are dark. */
function dayColumn({ gold, gift, itemList, standing }: Tier, day: number) {
  const { width, height } = COLUMN;
  // This test also narrows `standing`, so that `MARKS` can be indexed with it below.
  const isNext = standing === 'today' || standing === 'tomorrow';
  const set = isNext ? 'gold' : 'violet';
  // The gift comes after the listed goods, so it is the first to drop out when there are more than
  // four.
  const goods = [...goodsList(itemList), ...currencies({ gift })].slice(0, CELLS);
  // The picture grows with the day: day 0 uses gold4, day 2 uses gold6, and the cap holds from
  // there on.
  const made = card(
    width,
    height,
    set,
    {},
    label(DAYS[day] ?? '', onEnamel(44, set), { y: 302 }),
    halo(width - 20, 260, '#ffffff', { y: 146 }),
    picture(`hall/shop/gold${Math.min(day + 4, 6)}`, 244, 244, { y: 146 }),
    strip(set, width - 24, 72, { y: 0 }, label(FormatNumberToString(gold), { ...money(42), fit: width - 40 })),
    grid({ width: 260, columns: 2, gap: 10, rowGap: 20, y: -186 }, ...goods.map((one) => goodsCell(one, 124))),
  );
  if (isNext) lit(made).addChild(cornerMark(MARKS[standing], { x: -86, y: 360 }));
  if (standing === 'bought') made.addChild(veil(made, stamp('已购买', { y: 146, scale: 1.15 })));
  return made;
}

export default prefab(
  ChargeOrderLayer,
  (self) => {
    const time = capsule('活动时间：');
    self.timeLabel = time.label;
    // The tabs start without text, because the layer writes the price of each series when a record
    // arrives.
    self.tabBtnList = Array.from({ length: TABS }, (_, index) =>
      tab('', () => self.onClickTab(index), (WIDTH - 14 * (TABS - 1)) / TABS),
    );
    self.rewardNode = row({ gap: GAP });
    self.itemPrefab = dayColumn;
    self.buyBtn = button('立即购买', 'gold', () => self.onClickBuyPackage(), { size: 'large', width: 500 });
    return popup(
      {
        title: '连充礼包',
        width: WIDE,
        close: () => self.onClickClose(),
        help: rules(
          '1、同一个价位下的3档礼包需分3日购买',
          '2、只有购买完第一档礼包，次日才可购买同价位的下一档礼包',
          '3、同价位的3档礼包全部购买完后，会刷新同价位3档礼包的购买进度',
          '4、若连充过程中断，则需从第1档礼包重新开始购买',
        ),
      },
      banner('gold', 'charge-order', '连续3天 天天超值', headline('越充越多'), time),
      tabbed(self.tabBtnList, well(WIDTH, COLUMN.height + 54, {}, self.rewardNode)),
      label('每档红包每天限购一次，中断则重置！', { ...TEXT.caption, size: 30 }),
      self.buyBtn,
    );
  },
  function* (self) {
    yield 1;
    // Kept as the base of every state, so that one state doesn't build on the flags of another.
    const info = PayInfo.ChargeOrderInfo!;
    /** Shows the series with this many packs bought. The next one can be bought today or tomorrow. */
    const climb = (bought: number, isToday: boolean) => {
      // With one pack bought, pack 0 is bought and pack 1 can be bought only if `isToday` is true.
      // With three bought, no index matches and nothing is on sale.
      const stand = (index: number) => ({ isBuy: index < bought, canBuy: index === bought && isToday });
      const priceList = info.priceList.map((group) => ({
        ...group,
        orderList: group.orderList.map((tier, index) => ({ ...tier, ...stand(index) })),
      }));
      PayInfo.setChargeOrderInfo({ ...info, priceList });
    };
    // Later records keep the chosen tab, so all the states below show the third series.
    self.onClickTab(2);
    const moments = [
      ['', 0, true],
      ['bought', 1, false],
      ['second-day', 1, true],
      ['all', 3, false],
    ] as const;
    for (const [name, bought, isToday] of moments) {
      climb(bought, isToday);
      yield 0.2;
      yield name;
    }
  },
);
