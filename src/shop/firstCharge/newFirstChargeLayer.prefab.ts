/*
 * Builds the first-payment popup: a hero picture above a panel with a scrolling list of packs. The
 * list starts empty, because the number of packs is unknown here. The popup gets `itemPrefab`
 * instead and calls it for each pack in `initData`, which then fills the blank labels through
 * `refreshData`. The generator at the end plays the popup with the hall's packs, first as they
 * come and then partly sold.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { prefab } from '~/common/ui/prefab';
import {
  button,
  column,
  DIALOG,
  dim,
  inside,
  label,
  node,
  on,
  panel,
  picture,
  plated,
  row,
  scroll,
  sky,
  sprite,
} from '~/common/widget/kit';
import { money, onEnamel, TEXT } from '~/common/widget/look';
import { view } from '~/engine/view';
import { firstChargeItem } from './firstChargeItem';
import { newFirstChargeLayer } from './newFirstChargeLayer';

const ROW = { width: inside(DIALOG) - 20, height: 269 };
/** Pixels above each row, for its sky and the plate with its highest reward. */
const GAP = 150;
/**
 * Three rows of 269 with 150 above each make 1257 pixels. This matches the popup's `VISIBLE`,
 * above which the list can scroll, so change both together.
 */
const WINDOW = 3 * (GAP + ROW.height);
/** Each pack looks richer than the one before. Further ones look like the last. */
const LOOKS = [
  ['blue', 'hall/shop/gold2', 'hall/exchangeNew/icon_1'],
  ['violet', 'hall/shop/gold4', 'hall/exchangeNew/icon_3'],
  ['red', 'hall/shop/gold6', 'hall/exchangeNew/icon_5'],
] as const;

function item(popup: newFirstChargeLayer, index: number): firstChargeItem {
  const self = new firstChargeItem();
  // An index of 3 or more finds no entry and takes the third look.
  const [set, coins, vouchers] = LOOKS[index] ?? LOOKS[2];
  const text = { ...onEnamel(34, set, 0xfff3b0), fit: 250 };
  // Labels start blank and get their text in `refreshData`. `fit` is set on those that share the
  // row's width.
  self.m_goldLabel = label('', text);
  self.m_giftLabel = label('', text);
  self.m_rewardLabel = label('', money(62));
  self.m_priceLabel = label('', { ...money(88), fit: 250 });
  self.m_btnBuy = button('', 'gold', () => self.onbtnbuyClick(), { size: 'large', width: 250, silent: true });
  // The purchase gets the popup's node, not the row's.
  self.buyNode = popup.node;
  const goods = (path: string, words: typeof self.m_goldLabel, x: number) =>
    column({ x, y: -36, gap: 0 }, picture(path, 236, 196), words);
  const reward = plated(
    'pink',
    { r: 24 },
    { x: -135, y: 160, width: 500, height: 84 },
    row(
      { gap: 14 },
      label('最高可得红包', onEnamel(36, 'pink')),
      self.m_rewardLabel,
      label('元', onEnamel(36, 'pink')),
    ),
  );
  const face = sky(
    set,
    { y: 30 },
    goods(coins, self.m_goldLabel, -268),
    label('+', { ...onEnamel(72, set) }, { x: -134, y: -20 }),
    goods(vouchers, self.m_giftLabel, -2),
    column({ x: 264, y: -6, gap: 12 }, self.m_priceLabel, self.m_btnBuy),
    reward,
  );
  return on(self, ROW, face);
}

export default prefab(
  newFirstChargeLayer,
  (self) => {
    self.itemPrefab = (index) => item(self, index);
    // Three rows have two gaps between them, and the padding adds a third, so that they fill
    // `WINDOW` exactly.
    self.itemScrollView = scroll(
      inside(DIALOG),
      WINDOW,
      column({ width: inside(DIALOG), gap: GAP, padding: [0, GAP, 0, 0] }),
    );
    return node(
      { width: view.width, height: view.height },
      dim(),
      // Hero and panel pop in together. The hero stands behind the ribbon.
      column(
        { name: 'panel', gap: -60 },
        sprite('hall/hero/first-charge', { scale: 1.1 }),
        panel(
          { title: '首充礼包', close: () => self.onClickClose() },
          self.itemScrollView,
          label('每档终身仅限购买一次', TEXT.caption),
        ),
      ),
    );
  },
  function* (popup) {
    PayInfo.sendFirstChargeRequest();
    yield 0.2;
    // The pause before must be long enough for the hall's answer, since the list is read without a
    // check.
    const list = PayInfo.firstChargeData!.list;
    popup.initData(list, () => {});
    yield 0.5;
    yield '';
    // The index serves as the number left: the first pack gets 0 and shows as sold, the later ones
    // can still be bought.
    popup.refreshData(list.map((pack, index) => ({ ...pack, availableTimes: index })));
    yield 0.1;
    yield 'bought';
  },
);
