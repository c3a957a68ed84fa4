/*
 * Builds the popup that offers coins for vouchers to a player who is short of coins. Its text
 * starts empty and its button hidden, until the popup's class has found an offer.
 */
import { prefab } from '~/common/ui/prefab';
import { button, halo, label, node, picture, popup, rich, row, wellOf } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { gameExchange } from './gameExchange';

export default prefab(gameExchange, (self) => {
  self.showRichText = rich('', { ...TEXT.line, size: 42 });
  self.m_okBtn = button('兑 换', 'gold', () => self.onClickConfirmed(), { size: 'large', width: 360 });
  // `propose` shows the button once `goodItem` is set; before that a click would do nothing.
  self.m_okBtn.node.active = false;
  return popup(
    { title: '红包券兑换', close: () => self.onClickClose() },
    wellOf(
      {},
      label('当前使用金币不足，是否使用'),
      row(
        { gap: 50 },
        picture('hall/exchangeNew/icon_2', 200),
        picture('hall/guide/jiantou_you', 120),
        node({ width: 240, height: 190 }, halo(320, 280, '#FFC62A'), picture('hall/shop/gold4', 230, 190)),
      ),
      self.showRichText,
    ),
    self.m_okBtn,
  );
});
