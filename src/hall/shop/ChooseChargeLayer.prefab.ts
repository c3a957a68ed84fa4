/*
 * Builds the dialog where the player picks a way to pay for a package. Each payment button calls
 * the same method, onClickShop, with its own channel, so the chooser needs no method for each way.
 * The labels for item and price are placeholders until init gets the package; the sample at the
 * end is package 101 for 6.
 */
import { ch_Alipay, ch_Wechat, ch_YI } from '~/common/define/payChannels';
import { prefab } from '~/common/tool/prefab';
import { button, label, picture, popup, row, wellOf } from '~/common/widget/kit';
import { type Enamel, money, TEXT } from '~/common/widget/look';
import { settings } from '~/config/settings';
import { onClick } from '~/engine/widgets/button';
import { ChooseChargeLayer } from './ChooseChargeLayer';

export default prefab(
  ChooseChargeLayer,
  (self) => {
    // The handler is given by the method's name, so renaming onClickShop means changing the string
    // too.
    const pay = (text: string, set: Enamel, icon: string, channel: number) =>
      button(text, set, onClick(self, 'onClickShop', channel), { size: 'large', width: 480, icon: `hall/pay/${icon}` });
    self.m_descLabel = label('礼包', { ...TEXT.body, fit: 520 });
    self.m_priceLabel = label('', money(48));
    self.m_wxPayBtn = pay('微信支付', 'green', 'wechat', ch_Wechat);
    // Each of these two texts stands right below the button it speaks of and points to the other
    // way to pay. The chooser holds buttons and texts in separate fields, so it can treat them one
    // by one.
    self.m_wxText = label('微信支付维护中，请使用支付宝支付', TEXT.caption);
    self.m_zfbPayBtn = pay('支付宝支付', 'blue', 'alipay', ch_Alipay);
    self.m_zfbText = label('支付宝支付维护中，请使用微信支付', TEXT.caption);
    self.m_yiPayBtn = pay('易支付', 'gold', 'bank', ch_YI);
    self.wxLabel = label(settings.customerWechat, TEXT.body);
    return popup(
      { title: '请选择支付方式', close: onClick(self, 'onClickClose') },
      wellOf(
        {},
        row({ gap: 16 }, label('购买物品:', TEXT.caption), self.m_descLabel),
        row({ gap: 16 }, label('支付金额:', TEXT.caption), self.m_priceLabel),
        self.m_wxPayBtn,
        self.m_wxText,
        self.m_zfbPayBtn,
        self.m_zfbText,
        self.m_yiPayBtn,
      ),
      row({ gap: 8 }, label('支付宝付款后额外获得', TEXT.caption), picture('hall/icon/gift', 56)),
      row(
        { gap: 16 },
        label('获取礼包添加【微信客服】', TEXT.caption),
        self.wxLabel,
        button('点击复制', 'blue', onClick(self, 'onClickCopyWx'), { size: 'small' }),
      ),
    );
  },
  (chooser) => chooser.init({ channel: 0, packageID: 101, productPrice: 6, productDes: '60万金币' }),
);
