/*
 * Builds a popup of three coloured pages that explain in order how vouchers become money: pick a
 * red envelope, choose an Alipay or WeChat account, receive the amount. One helper lays out each
 * page, so the pages differ only in number, colour, picture and texts.
 */
import { prefab } from '~/common/ui/prefab';
import { column, label, node, type Part, picture, popup, row, sky, sprite, step } from '~/common/widget/kit';
import { type Enamel, onEnamel } from '~/common/widget/look';
import { exchangeQusetion } from './exchangeQusetion';

/**
 * `set` colours the page and also styles both texts; only the smaller text passes a colour of its
 * own to `words`.
 */
const page = (number: number, set: 'red' | 'blue' | 'violet', image: Part, title: string, text: string) => {
  const words = (size: number, color?: number) => onEnamel(size, set satisfies Enamel, color);
  return sky(
    set,
    {},
    node({ x: -150 }, image),
    column(
      { x: 220, gap: 18 },
      label(title, words(48)),
      label(text, { ...words(36, 0xfff3b0), lineHeight: 50, align: 'center' }),
    ),
    step(number, { x: -360, y: 113 }),
  );
};

export default prefab(exchangeQusetion, (self) =>
  popup(
    { title: '提 示', close: () => self.onClickClose() },
    page(1, 'red', picture('hall/exchangeNew/icon_4', 300, 260), '挑选红包', '红包券足够\n即可兑换'),
    page(
      2,
      'blue',
      row({ gap: 20 }, picture('hall/pay/alipay', 144), picture('hall/pay/wechat', 144)),
      '选择兑换账户',
      '支付宝或微信，\n首次需要授权',
    ),
    page(3, 'violet', sprite('hall/hero/phone', { scale: 0.86 }), '红包到账', '金额直接转入\n所选账户'),
  ),
);
