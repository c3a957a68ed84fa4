/*
 * Builds the popup for the booster pack with empty places for the picture, the amount, the goods
 * and the price, which setData fills. The last function requests a pack and shows it with a sample
 * offer.
 */
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { prefab } from '~/common/ui/prefab';
import { cornerMark, divider, label, node, packPopup, payButton, worth } from '~/common/widget/kit';
import { money, onEnamel } from '~/common/widget/look';
import { Label } from '~/engine/widgets/label';
import { ExchangeJiayoubaoLayer } from './ExchangeJiayoubaoLayer';
import { offerOf } from './samples';

export default prefab(
  ExchangeJiayoubaoLayer,
  (self) => {
    const mark = cornerMark('立赠99次兑换次数', { x: -270, y: 150 });
    self.lizengcountLabel = mark.getComponentsInChildren(Label)[0]!;
    self.yuanLabel = label('', { ...money(130), fit: 400 });
    self.m_icon = node({});
    self.m_goods = node({ width: 824, height: 226 });
    self.priceLabel = payButton('', () => self.onclickBuy());
    const offer = worth('red', self.m_icon, label('能多兑', onEnamel(44, 'red')), self.yuanLabel);
    offer.addChild(mark);
    return packPopup(
      { title: '兑换加油包', hero: 'booster', close: () => self.onClickClose() },
      offer,
      divider('额外赠送'),
      self.m_goods,
      self.priceLabel,
    );
  },
  (popup) => {
    // The request and the sample offer must share this number, because setData looks up the pack
    // by the offer's payID and closes the popup if it finds none.
    const payID = 181;
    popup.bind(PayInfo, 'exchagneJiayoubao', () => popup.setData(offerOf({ nameStr: '5元', payID })));
    PayInfo.sendExchangeJiayoubao(payID);
  },
);
