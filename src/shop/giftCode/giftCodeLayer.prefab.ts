/*
 * Builds the popup for gift codes: a banner, a card with the code field and its exchange button,
 * and a row that leads to the official account where codes are given out. It only arranges widgets
 * and passes clicks on to `giftCodeLayer`.
 */
import { prefab } from '~/common/ui/prefab';
import {
  banner,
  button,
  cardOf,
  closeButton,
  headline,
  input,
  inside,
  label,
  listRow,
  picture,
  popup,
  row,
  WIDE,
} from '~/common/widget/kit';
import { onEnamel } from '~/common/widget/look';
import { giftCodeLayer } from './giftCodeLayer';

const WIDTH = inside(WIDE);
const title = (text: string) => label(text, onEnamel(40, 'violet'));

export default prefab(giftCodeLayer, (self) => {
  // Must be assigned while building, because the layer's `onLoad` attaches its touch and change
  // handlers to this field.
  self.m_codeEditBox = input(inside(WIDTH), '请输入礼品码', { maxLength: 32 });
  return popup(
    { title: '礼品码兑换', width: WIDE, close: closeButton(() => self.onClickClose(), { silent: true }) },
    banner('blue', 'gift-code', '一码在手', headline('豪礼到手')),
    cardOf(
      'violet',
      { align: 'center', gap: 20 },
      row({ width: inside(WIDTH), pack: 'start', gap: 16 }, picture('hall/icon/gift-code', 72), title('输入礼品码')),
      self.m_codeEditBox,
      button('兑换', 'gold', () => self.onClickExchange(), { width: 400, silent: true }),
    ),
    listRow(
      WIDTH,
      'violet',
      picture('hall/icon/wechat', 150),
      title('获取礼品码'),
      label('关注官方公众号，\n不定期发放福利礼品码哦~', onEnamel(31, 'violet', 0xfff3b0)),
      button('去关注', 'green', () => self.onClickJumpW(), { width: 256 }),
      216,
    ),
  );
});
