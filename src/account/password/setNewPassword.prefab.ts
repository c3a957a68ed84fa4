/*
 * Builds the form for the second step. Just the first password input goes to the component, since
 * `send` needs no more; the repeated one is only a line of the card.
 */
import { prefab } from '~/common/ui/prefab';
import { cardOf } from '~/common/widget/kit';
import { formPopup, passwordLines } from '../form/lines';
import { recoveryBanner } from './recoveryBanner';
import { setNewPassword } from './setNewPassword';

export default prefab(setNewPassword, (self) => {
  const { password, again } = passwordLines(self);
  self.m_password = password.input;
  return formPopup(
    self,
    { title: '设置新密码', submit: '确定' },
    recoveryBanner(1),
    cardOf('violet', {}, password, again),
  );
});
