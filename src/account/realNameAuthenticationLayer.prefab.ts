/*
 * Builds the identity form: a banner with the rewards, then a card with a notice and two inputs.
 * The component reads the inputs both to check them and to send them.
 */
import { prefab } from '~/common/ui/prefab';
import { amount, banner, cardOf, field, label, row } from '~/common/widget/kit';
import { onEnamel } from '~/common/widget/look';
import { formPopup } from './form/lines';
import { realNameAuthenticationLayer } from './realNameAuthenticationLayer';

/** The rewards that the hall gives for it. */
const GIFTS: [goodsID: number, count: string][] = [
  [1001, 'x50000'],
  [1002, 'x100'],
  [1202, 'x3'],
];
const NOTICE = '未完成认证将影响账号登录以及账号安全，请尽快完成认证';
const IDENTITY = 'hall/new_Hall/anniu_shimingrenzheng';

export default prefab(realNameAuthenticationLayer, (self) => {
  // Neither line gets a rule here, because `objection` in the component tests the name and the
  // number.
  const name = self.addLine(field('hall/icon/name-tag', '姓名：', '请输入姓名'), '请输入姓名');
  self.m_name_edit = name.input;
  // 18 is the length that the component's `CARD` pattern accepts: 6 digits, 8 for the birth date,
  // 3 more, and a last digit or X.
  const card = self.addLine(field(IDENTITY, '身份证：', '请输入身份证号码', { maxLength: 18 }), '请输入身份证');
  self.m_id_edit = card.input;
  const gifts = GIFTS.map(([goodsID, count]) => amount(`hall/goods/${goodsID}`, count, 34));
  return formPopup(
    self,
    { title: '实名认证', submit: '提交' },
    banner('green', 'real-name', '奖励礼包：', row({ gap: 12 }, ...gifts)),
    cardOf('violet', {}, label(NOTICE, { ...onEnamel(30, 'violet', 0xfff3b0), fit: 880 }), name, card),
  );
});
