/*
 * Builds the popup of the week and month cards, then plays through its states. The layout stores
 * each part on the layer or on a `SubscriptionCard`, and these later fill in texts and switch
 * nodes on and off. The generator sets records on `PayInfo`, so each state reaches the screen
 * through the layer's own watches.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { prefab } from '~/common/ui/prefab';
import {
  button,
  card,
  cell,
  column,
  dotted,
  halo,
  inside,
  label,
  node,
  picture,
  popup,
  rich,
  row,
  sprite,
  strip,
  tab,
  tabbed,
  WIDE,
} from '~/common/widget/kit';
import { money, onEnamel, TEXT } from '~/common/widget/look';
import { SubscriptionCard } from './SubscriptionCard';
import { NAMES, weekCardLayer } from './weekCardLayer';

const WIDTH = inside(WIDE);
const HEIGHT = 562;
/** The parts next to a card's picture: its name, two lines, and the button. */
const SIDE = { width: 440, x: 222 };
const LINES = { width: SIDE.width, height: 120, y: 148, pack: 'center' } as const;
const BUTTON = { size: 'large', width: 400, y: 36 } as const;

const word = (text: string, size = 38) => label(text, onEnamel(size, 'violet'));
/** The value printed on the value cards. */
const VALUES = ['28元', '108元'];

/** A day's goods on a tile, with name and count below. */
const goods = (goodsID: number, text: string) =>
  node(
    { width: 164, height: 190 },
    cell(`hall/goods/${goodsID}`, '', 142, { y: 22 }),
    label(text, { ...TEXT.reward, size: 30, fit: 172 }, { y: -76 }),
  );

function subscription(self: weekCardLayer, index: number) {
  const made = Object.assign(new SubscriptionCard(), { goods });
  // The first two cards have a printed value. The other two find no entry in `VALUES` and get a
  // label for coins, which `SubscriptionCard.show` fills only where it exists.
  if (!VALUES[index]) made.showGold = label('', { ...money(52), fit: SIDE.width });
  const worth = made.showGold
    ? [word('购买成功立即获得', 32), made.showGold]
    : [row({ gap: 10 }, word('总价值'), label(VALUES[index]!, money(76)))];
  made.buyCardBtn = button('', 'gold', () => self.onClickBuy(index), BUTTON);
  // Lies in the same place as `usedNode`. Both start hidden, and `showState` turns on one of them
  // once a record arrives.
  made.buyNode = node({ ...SIDE, active: false }, column(LINES, ...worth), made.buyCardBtn);

  made.remainDays = rich('', onEnamel(38, 'violet'));
  made.getCardBtn = button('点击领取', 'gold', () => self.onClickGet(index), BUTTON);
  made.usedNode = node({ ...SIDE, active: false }, column(LINES, made.remainDays), made.getCardBtn);

  made.buyAlready = sprite('hall/common/taken', { x: 192, y: 112, scale: 88 / 112, active: false }).node;
  made.daojuNode = row({ gap: 18 });
  // The fields must be set before a record is shown, since `show` writes to them at once. The
  // attached component is what `layout` collects in `self.cards`.
  return card(
    WIDTH,
    HEIGHT,
    'violet',
    {},
    node({ x: -240, y: 124 }, halo(470, 330), sprite(`hall/weekCard/${index + 1}`), made.buyAlready),
    label(NAMES[index]!, onEnamel(44, 'violet'), { x: SIDE.x, y: 238 }),
    made.buyNode,
    made.usedNode,
    strip('violet', WIDTH - 40, 222, { y: -148 }, made.daojuNode),
  ).addComponent(made);
}

/** Has no button: it is sold at the table. */
function autoFire(self: weekCardLayer) {
  // Both rows stay hidden until the auto-fire card is known; `showAutoFire` then shows either the
  // price or the note of ownership.
  self.labelAutoFireDay = label('', money(40));
  self.labelAutoFireYuan = label('', money(40));
  self.nodeAutoLabel = row({ gap: 76, active: false }, self.labelAutoFireDay, self.labelAutoFireYuan);
  const owned = label('已拥有', { ...onEnamel(38, 'panel'), color: 0x7bf05a });
  self.nodeAutoGotLabel = row({ gap: 16, active: false }, picture('hall/common/taken', 48), owned);
  const texts = column({ align: 'start' }, word('自动开火卡', 36), label('在战区内购买和使用', TEXT.caption));
  const line = row(
    { width: WIDTH, height: 108, pack: 'spread', padding: [20, 0, 56, 0] },
    row({ gap: 22 }, picture('hall/goods/1211', 92), texts),
    row({}, self.nodeAutoLabel, self.nodeAutoGotLabel),
  );
  return card(WIDTH, 108, 'panel', {}, line);
}

const layout = (self: weekCardLayer) => {
  const width = (WIDTH - 14) / 2;
  // Two tabs share the width, less a gap of 14 between them.
  self.tabs = ['超值卡', '至尊卡'].map((text, index) => dotted(tab(text, () => self.onClickChooseType(index), width)));
  // The order matters: the layer finds the record of card `index` by `msgType === index + 1`, so
  // index 2 stands for number 3.
  self.cards = NAMES.map((_, index) => subscription(self, index));
  // Cards 0 and 1 go on the first page, 2 and 3 on the second.
  self.pages = [0, 2].map((first) => column({ gap: 24 }, ...self.cards.slice(first, first + 2)));
  const root = popup(
    { title: '周卡月卡', width: WIDE, close: () => self.onClickClose() },
    tabbed(self.tabs, column({}, ...self.pages)),
    autoFire(self),
  );
  // Runs after the tabs and pages exist, since it marks the first tab and hides the other page.
  self.onClickChooseType(0);
  return root;
};

export default prefab(weekCardLayer, layout, function* (popup) {
  PayInfo.setAutoFireCard({ id: 185, name: '', price: 6, time: 7, bBuy: true });
  yield 1;
  yield '';
  const { list } = PayInfo.ZhizunCardData!;
  // Changes the state of each record by its position. With `[1, 0, 1, 0]` and `[0, 0, 1, 0]` the
  // first can be claimed, the third is already claimed, and the others are on sale.
  const show = (inUse: number[], gain: number[], showNormal = true) => {
    const cards = list.map((one, index) => ({ ...one, inUse: inUse[index]!, gain: gain[index]!, remainDay: 5 }));
    PayInfo.setZhizunCardData({ showNormal, list: cards });
  };
  show([1, 0, 1, 0], [0, 0, 1, 0]);
  yield 0.1;
  yield 'ready';
  show([1, 1, 1, 0], [1, 1, 1, 0]);
  yield 0.1;
  yield 'claimed';
  PayInfo.setAutoFireCard({ ...PayInfo.autoFireCard!, bBuy: false });
  popup.onClickChooseType(1);
  yield 0.1;
  yield 'supreme';
  // Without normal cards the layer hides the first tab and opens the supreme one.
  show([0, 0, 0, 0], [0, 0, 0, 0], false);
  yield 0.1;
  yield 'only-supreme';
});
