/*
 * Builds the popup's widgets and stores the ones that change on the newPlayerPackage instance,
 * which fills their empty texts once the offer is known. The generator at the end drives the popup
 * up to a tried purchase.
 */
import { prefab } from '~/common/ui/prefab';
import { cornerMark, extras, label, packPopup, payButton, picture, worth } from '~/common/widget/kit';
import { money, onEnamel } from '~/common/widget/look';
import { newPlayerPackage } from './newPlayerPackage';

const layout = (self: newPlayerPackage) => {
  self.goldNum = label('', { ...money(92), fit: 400 });
  self.giftNum = label('', { ...money(60), fit: 180 });
  self.presentNum = label('', { ...money(60), fit: 180 });
  self.buyBtn = payButton('', () => self.onClickBuy());
  const coins = worth(
    'violet',
    picture('hall/shop/gold5', 340, 270),
    label('金币', onEnamel(44, 'violet')),
    self.goldNum,
  );
  coins.addChild(cornerMark('终身限购一次', { x: -290, y: 146, scale: 1.3 }));
  return packPopup(
    { title: '新手礼包', hero: 'new-player', close: () => self.onClickClose() },
    coins,
    extras(['hall/shop/zuanshi3', '钻石', self.giftNum], ['hall/exchangeNew/icon_2', '红包券', self.presentNum]),
    self.buyBtn,
  );
};

export default prefab(newPlayerPackage, layout, function* (popup) {
  yield 1;
  yield '';
  // Takes effect only if an offer has arrived by now, because onClickBuy returns early without
  // one.
  popup.onClickBuy();
  yield 1;
  popup.node.getChild('ChooseChargeLayer')?.destroy();
  yield 0.1;
  yield 'tried';
});
