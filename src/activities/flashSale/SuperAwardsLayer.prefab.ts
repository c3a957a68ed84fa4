/*
 * Lays out the flash sale popup and its rows, and plays sample states of it. The layout hands the
 * layer its labels, bars and steps, and a builder that the layer calls for each pack whenever one
 * is expanded. A row is therefore built anew as folded or unfolded, not resized. Its texts and
 * states start empty and are filled in by the row's show method. The generator sends lists of
 * packs with different hours through TaskSystemInfo, as answers would arrive.
 */
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { FormatNumToString } from '~/common/tool/format';
import { prefab } from '~/common/ui/prefab';
import { ButtonExtend } from '~/common/widget/ButtonExtend';
import {
  arrowButton,
  banner,
  button,
  capsule,
  card,
  column,
  inside,
  label,
  node,
  picture,
  plated,
  popup,
  progress,
  row,
  rules,
  scrollWell,
  sprite,
  stamp,
  WIDE,
  well,
} from '~/common/widget/kit';
import { money, onEnamel, TEXT } from '~/common/widget/look';
import type { SeckillItem } from './phases';
import { SuperAwardsItem } from './SuperAwardsItem';
import { SuperAwardsLayer } from './SuperAwardsLayer';

const WIDTH = inside(WIDE);
const ROW = 912;
const INNER = ROW - 56;
const GAP = 14;
/**
 * The gap is taken off, so that a row with its gap takes 300.5 or 601: an unfolded pack needs
 * exactly the room of two folded ones.
 */
const HEIGHT = { folded: 300.5 - GAP, unfolded: 601 - GAP };
const BOARD = { width: 248, height: 226 };

const board = (icon: string, count: number) =>
  node(
    BOARD,
    sprite('hall/luckLottery/item_board1', BOARD, { stretch: true }),
    picture(icon, 190, 140, { y: 24 }),
    label(FormatNumToString(count), { ...TEXT.reward, size: 38, fit: BOARD.width - 30 }, { y: -72 }),
  );

function packRow(self: SuperAwardsLayer, data: SeckillItem, isExpanded: boolean): SuperAwardsItem {
  // Created before its widgets, because the button's callback has to refer to it. The fields
  // follow in Object.assign below.
  const made = new SuperAwardsItem();
  const status = capsule('', null, { height: 52 });
  const price = label(`秒杀价：${data.price}`, { ...money(50), fit: 340 });
  // The unfolded bar shares its line with the price and gets what is left of 856 after the price
  // and 30 of space. Folded, it has the line to itself.
  const room = isExpanded ? INNER - price.node.width - 30 : INNER;
  const bar = progress(room, 'green');
  const done = button('', 'gold', () => self.onClickDone(made), {
    size: isExpanded ? 'large' : 'medium',
    width: 480,
  });
  done.node.addComponent(new ButtonExtend());
  // Hidden at first; the row's show method turns it on when the pack is sold out.
  const soldOut = stamp('已抢光', { scale: 0.8, active: false });
  Object.assign(made, { data, statusLabel: status.label, progressBar: bar, doneBtn: done, saleOutNode: soldOut });
  const boards = [
    board('hall/shop/gold6', data.gold),
    board('hall/exchangeNew/icon_3', data.present),
    board('hall/shop/zuanshi6', data.gift),
  ];
  const unfold = arrowButton('down', () => self.onClickExpand(data.id), { x: INNER / 2 - 44 });
  const height = isExpanded ? HEIGHT.unfolded : HEIGHT.folded;
  const line = { width: INNER, pack: 'spread' } as const;
  const face = column(
    { width: ROW, height, pack: 'spread', padding: [0, 18, 0, 26] },
    row(line, label(data.buyName, onEnamel(44, 'violet')), status),
    isExpanded && row({ ...line, padding: [10, 0, 10, 0] }, ...boards),
    isExpanded ? row(line, price, bar) : bar,
    node({ width: INNER, height: isExpanded ? 110 : 96 }, done, soldOut, !isExpanded && unfold),
  );
  // Returns the component and not the card, since the layer keeps the rows to set their phase and
  // refresh them.
  return card(ROW, height, 'violet', {}, face).addComponent(made);
}

/** A step of the sale; gold once it is reached. */
const step = (words: string) =>
  plated(
    'lilac',
    { r: 33, drop: 5, line: 4 },
    { width: 190, height: 66 },
    label(words, { ...onEnamel(38, 'lilac'), apart: true }),
  );

export default prefab(
  SuperAwardsLayer,
  (self) => {
    const dates = capsule('', null, { height: 50 });
    self.activeTimeLabel = dates.label;
    self.itemPrefab = (item, isExpanded) => packRow(self, item, isExpanded);
    self.contentNode = column({ width: WIDTH, gap: GAP, padding: [0, 20, 0, 20] });
    self.subscribeNode = step('预约');
    self.buyNode = step('抢购');
    // Fills from the start of the reservation to the start of the sale. From 10:00 to 20:30, for
    // example, it is half full at 15:15.
    self.timeProgressBar = progress(510);
    self.subcribeTimeLabel = label('', TEXT.cell);
    self.buyTimeLabel = label('', TEXT.cell);
    const ends = { width: WIDTH - 48, pack: 'spread' } as const;
    const help = rules(
      '1、仅限VIP1及以上用户参与预约',
      '2、预约成功的用户才可获得购买资格',
      '3、抢购时间内先到先得，售完即止',
      '4、若发现以作弊等不正当手段参与活动，将取消奖励并追究法律责任',
      '5、本活动最终解释权归游戏所有',
    );
    return popup(
      { title: '限时秒杀', width: WIDE, close: () => self.onClickClose(), help },
      banner('violet', 'flash-sale', '预约才可获得购买资格哦~', label('仅限VIP1以上用户参加', TEXT.heading), dates),
      well(
        WIDTH,
        138,
        {},
        row({ ...ends, y: 22 }, self.subscribeNode, self.timeProgressBar, self.buyNode),
        row({ ...ends, y: -42 }, self.subcribeTimeLabel, self.buyTimeLabel),
      ),
      scrollWell(1050, self.contentNode),
    );
  },
  function* () {
    yield 0.5;
    const info = TaskSystemInfo.SuperAwardsInfo!;
    // Moves the clock to 20:10 local time on the server's day and converts it back to seconds. The
    // hours of all samples below are chosen around this time.
    const nowTime = new Date(info.nowTime * 1000).setHours(20, 10, 0, 0) / 1000;
    const [bronze, silver, gold] = info.payitem as [SeckillItem, SeckillItem, SeckillItem];
    /** A pack that is reserved for one hour and sold for another. */
    const at = (item: SeckillItem, reserveStart: number, buyStart: number, state: Partial<SeckillItem> = {}) => ({
      ...item,
      reserveStart,
      reserveStartMinute: 0,
      reserveEnd: reserveStart + 1,
      reserveEndMinute: 0,
      buyStart,
      buyStartMinute: 0,
      buyEnd: buyStart + 1,
      buyEndMinute: 0,
      isReserve: false,
      isBuy: false,
      buyed: 3,
      ...state,
    });
    // Keeps the dates of the real sale and replaces only the time and the packs.
    const show = (...payitem: SeckillItem[]) => TaskSystemInfo.setSuperAwardsInfo({ ...info, nowTime, payitem });
    const isReserve = true;
    // At 20:10 gold is on sale until 21:00, silver can be reserved until 21:00, and bronze opens
    // at 22:00.
    show(at(gold, 18, 20, { isReserve }), at(silver, 20, 22), at(bronze, 22, 23));
    // The server's stock is shown from the second answer on.
    show(at(gold, 18, 20, { isReserve }), at(silver, 20, 22), at(bronze, 22, 23));
    yield 0.1;
    yield '';
    // Silver is reserved while its reservation still runs. Gold and bronze both wait for their
    // sale at 21:00, gold with a reservation and bronze without.
    show(at(silver, 20, 22, { isReserve }), at(gold, 19, 21, { isReserve }), at(bronze, 19, 21));
    yield 'reserved';
    // Gold and silver are on sale, one bought and one never reserved; the sale of bronze ended at
    // 19:00.
    show(at(gold, 18, 20, { isReserve, isBuy: true }), at(silver, 18, 20), at(bronze, 16, 18));
    yield 'bought';
    // Ten pieces of gold are gone during its sale. Silver ended at 20:00, bronze at 19:00.
    show(at(gold, 18, 20, { isReserve, buyed: 10 }), at(silver, 17, 19), at(bronze, 16, 18));
    yield 'over';
    // Nothing has begun yet, so the layer expands the first pack of the list.
    show(at(gold, 21, 22), at(silver, 22, 23), at(bronze, 21, 22));
    yield 'soon';
  },
);
