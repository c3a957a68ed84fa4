/*
 * Builds the popup for choosing a payment channel and hands its labels and buttons to
 * `ChooseChargeLayer`. That class fills in the purchase in `init` and shows or hides the channels
 * by the platform's switches, so what is built here is only the starting state.
 */
import { ch_Alipay, ch_Wechat, ch_YI } from '~/common/define/payChannels';
import { prefab } from '~/common/ui/prefab';
import { button, column, label, node, type Part, picture, popup, row, wellOf } from '~/common/widget/kit';
import { type Enamel, money, TEXT } from '~/common/widget/look';
import { settings } from '~/config/settings';
import { ChooseChargeLayer } from './ChooseChargeLayer';

const CAPTION = 150;
/**
 * Also the width of the column to the right of each caption, and the limit that the description is
 * fitted to.
 */
const BUTTON = 480;

/** A caption, and the parts to its right. */
const line = (caption: string, ...parts: Part[]) =>
  row(
    { gap: 16 },
    node({ width: CAPTION, height: 52 }, label(caption, TEXT.caption, { x: -CAPTION / 2, anchorX: 0 })),
    column({ width: BUTTON, gap: 20, align: 'start' }, ...parts),
  );

export default prefab(
  ChooseChargeLayer,
  (self) => {
    // The channel given here goes through `onClickShop` into the purchase's arguments.
    const pay = (text: string, set: Enamel, icon: string, channel: number) =>
      button(text, set, () => self.onClickShop(channel), {
        size: 'large',
        width: BUTTON,
        icon: `hall/pay/${icon}`,
      });
    // This text remains if `init` finds no name for the purchase.
    self.m_descLabel = label('礼包', { ...TEXT.body, fit: BUTTON });
    self.m_priceLabel = label('', TEXT.body);
    self.m_amountLabel = label('', money(48));
    self.m_wxPayBtn = pay('微信支付', 'green', 'wechat', ch_Wechat);
    // Needs no other wording, since it is shown only while Alipay is open. The text for Alipay
    // depends on the channels left, so `showChannels` sets it.
    self.m_wxText = label('微信支付维护中，请使用支付宝支付', TEXT.caption);
    self.m_zfbPayBtn = pay('支付宝支付', 'blue', 'alipay', ch_Alipay);
    self.m_zfbText = label('', TEXT.caption);
    self.m_yiPayBtn = pay('易支付', 'gold', 'bank', ch_YI);
    // The whole line is kept, so that the caption disappears together with its button.
    self.m_otherWays = line('其他方式:', self.m_yiPayBtn);
    // `onClickCopyWx` copies this label's text as it stands, so it must hold nothing but the
    // account.
    self.wxLabel = label(settings.customerWechat, TEXT.body);
    return popup(
      { title: '支付方式', close: () => self.onClickClose() },
      wellOf({ gap: 8 }, line('购买物品:', self.m_descLabel), line('价 格:', self.m_priceLabel)),
      label('请选择支付方式', TEXT.icon),
      wellOf(
        {},
        line('支付金额:', self.m_amountLabel),
        line('支付方式:', self.m_wxPayBtn, self.m_wxText, self.m_zfbPayBtn, self.m_zfbText),
        self.m_otherWays,
      ),
      row({ gap: 8 }, label('支付宝付款后额外获得', TEXT.caption), picture('hall/icon/gift', 56)),
      row(
        { gap: 16 },
        label('获取礼包添加【微信客服】', TEXT.caption),
        self.wxLabel,
        button('点击复制', 'blue', () => self.onClickCopyWx(), { size: 'small' }),
      ),
    );
  },
  (chooser) => chooser.init({ channel: 0, packageID: 101, productPrice: 6, productDes: '60万金币' }),
);
