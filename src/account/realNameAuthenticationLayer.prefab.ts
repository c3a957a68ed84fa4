import { prefab } from '~/common/ui/prefab';
import { button, closeButton, column, label, popup, row, sprite, well } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { onClick } from '~/engine/widgets/button';
import { field, textBox } from './fields';
import { realNameAuthenticationLayer } from './realNameAuthenticationLayer';

const WIDTH = 900;

/** What the hall gives for it. */
const GIFTS: [goodsID: number, count: string][] = [
  [1001, 'x50000'],
  [1002, 'x100'],
  [1202, 'x3'],
];
const gift = ([goodsID, count]: (typeof GIFTS)[number]) =>
  row({ gap: 8, height: 96 }, sprite(`hall/goods/${goodsID}`, { scale: 0.6 }), label(count, TEXT.reward));

export default prefab(realNameAuthenticationLayer, (self) => {
  self.m_name_edit = textBox('请输入姓名');
  self.m_id_edit = textBox('请输入身份证号码', { maxLength: 18 });
  const notice = '未完成认证将影响账号登录以及账号安全，\n请尽快完成认证';
  const close = closeButton(onClick(self, 'onClickClose'));
  self.closeBtnNode = close.node;
  return popup(
    { title: '实名认证', width: WIDTH, close },
    column(
      { gap: 32 },
      label(notice, { ...TEXT.body, align: 'center', wrap: WIDTH - 140 }),
      field('姓名：', self.m_name_edit),
      field('身份证：', self.m_id_edit),
      well(WIDTH - 112, 120, {}, row({ gap: 28, height: 96 }, label('奖励礼包：', TEXT.reward), ...GIFTS.map(gift))),
      button('提交', 'green', onClick(self, 'onClickSubmit'), { size: 'large', width: 380 }),
    ),
  );
});
