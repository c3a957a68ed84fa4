/*
 * Builds the form for the paid change of name, with a dice button at the end of the line that
 * replaces the text in the box. The price appears here only as words, so it has to agree with
 * PRICE in nameChangeLayer.
 */
import { prefab } from '~/common/ui/prefab';
import { banner, button, cardOf, field, headline, picture, rich, row } from '~/common/widget/kit';
import { golden, onEnamel } from '~/common/widget/look';
import { formPopup } from '../form/lines';
import { nameChangeLayer } from './nameChangeLayer';

/** The most characters that the hall accepts. */
const LONGEST = 12;

export default prefab(
  nameChangeLayer,
  (self) => {
    const end = button('随机', 'blue', () => self.onClickRandomName(), {
      size: 'small',
      width: 258,
      icon: 'hall/icon/dice',
    });
    const name = field('hall/icon/name-tag', '新昵称', '', { maxLength: LONGEST, end });
    // No rule is given, so any text passes the line itself; objection() then refuses the present
    // name or too few coins.
    self.m_name = self.addLine(name, '昵称不能为空！').input;
    return formPopup(
      self,
      { title: '修改昵称', submit: '确认修改', set: 'gold' },
      banner('violet', 'random-name', '没灵感？点一下骰子', headline('摇出新名字')),
      cardOf(
        'violet',
        { align: 'center' },
        name,
        row(
          { gap: 12 },
          picture('hall/goods/1001', 50),
          rich(`修改昵称需要花费${golden('10万')}！`, onEnamel(30, 'violet')),
        ),
      ),
    );
  },
  (form) => form.onClickRandomName(),
);
