/*
 * Builds the popup of the limited packs: a capsule for the dates above a grid of four cards. The
 * layout hands its labels, buttons and cells to the elevenGift component, which fills them once
 * the sale is known.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { prefab } from '~/common/ui/prefab';
import { button, capsule, column, grid, inside, label, packPopup, rulesOf, WIDE } from '~/common/widget/kit';
import { onEnamel } from '~/common/widget/look';
import { packCard } from '../packCard';
import { elevenGift } from './elevenGift';

const DISCOUNTS = ['八折', '七折', '五折', '三折'];

/**
 * Cards are pushed in the order of DISCOUNTS, so a card's place in giftList equals the index its
 * button passes to onClickBuy, and both pick the pack at that index in payitem.
 */
function gift(self: elevenGift, discount: string, index: number) {
  const item = column({ gap: 4 });
  const buyTimes = label('', onEnamel(30, 'violet', 0xfff3b0));
  const buyBtn = button('', 'gold', () => self.onClickBuy(index), { width: 320 });
  self.giftList.push({ item, buyTimes, buyBtn });
  return packCard(index, discount, [item, buyTimes, buyBtn]);
}

const layout = (self: elevenGift) => {
  const dates = capsule('', null, { height: 54 });
  self.timeDate = dates.label;
  const help = rulesOf(
    '提示',
    '1、限购礼包在活动期间均可购买',
    '2、每个礼包有限购次数，购买次数达到上限后，当日无法继续购买',
  );
  return packPopup(
    {
      title: '限购礼包',
      width: WIDE,
      hero: 'eleven-gift',
      heroScale: 1.15,
      close: () => self.onClickClose(),
      help,
    },
    dates,
    grid(
      { width: inside(WIDE), columns: 2, gap: 16 },
      ...DISCOUNTS.map((discount, index) => gift(self, discount, index)),
    ),
  );
};

export default prefab(elevenGift, layout, function* () {
  yield 1;
  yield '';
  const sale = PayInfo.RecvElevenGift!;
  // Four packs get the counts 3, 1, 0 and 0, so sold out and available cards can appear together.
  // The packs are copied, which leaves the previous sale unchanged.
  const payitem = sale.payitem.map((pack, index) => ({ ...pack, alreadybuyCount: Math.max(0, 3 - 2 * index) }));
  PayInfo.setRecvElevenGift({ ...sale, payitem });
  yield 'bought';
});
