/*
 * Builds the form for the free change of name, a single line whose box NickNameForm reads when it
 * sends.
 */
import { prefab } from '~/common/ui/prefab';
import { banner, cardOf, field, headline, label } from '~/common/widget/kit';
import { onEnamel } from '~/common/widget/look';
import { formPopup } from '../form/lines';
import { nickNameRule } from '../form/rules';
import { changeName } from './changeName';

export default prefab(changeName, (self) => {
  // The rule refuses digits and single characters on the client: "Tom" passes, "Tom1" doesn't, and
  // the hall isn't asked.
  const name = self.addLine(field('hall/icon/name-tag', '新昵称', '2-6个字母或汉字'), '昵称不能为空', nickNameRule);
  self.m_name = name.input;
  return formPopup(
    self,
    { title: '修改昵称', submit: '确认修改' },
    banner('blue', 'nickname', '取个响亮的名字', headline('让全场记住你')),
    cardOf(
      'violet',
      { align: 'center' },
      name,
      label('昵称只可以修改一次，请谨慎修改！', onEnamel(30, 'violet', 0xfff3b0)),
    ),
  );
});
