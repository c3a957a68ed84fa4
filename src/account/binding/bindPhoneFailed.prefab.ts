/*
 * Builds a notice with two ways on: one button closes it and changes the account, the other opens
 * the customer service without closing the notice itself.
 */
import { prefab } from '~/common/ui/prefab';
import { button, label, popup, row, wellOf } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { bindPhoneFailed } from './bindPhoneFailed';

const WORDS = '该手机号已绑定,\n请切换账号使用该手机号重新\n登录，若存在疑问可联系客服。';

export default prefab(bindPhoneFailed, (self) =>
  popup(
    { title: '温馨提示', close: () => self.onClickClose() },
    wellOf({}, label(WORDS, { ...TEXT.body, align: 'center' })),
    row(
      { gap: 32 },
      button('切换账号', 'blue', () => self.onClickChangeAccount(), { size: 'large', width: 360 }),
      button('联系客服', 'green', () => self.onClickKefu(), { size: 'large', width: 360 }),
    ),
  ),
);
