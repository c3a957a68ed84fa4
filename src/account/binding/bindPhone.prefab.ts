/*
 * Builds the picture, state text and button. Both texts start empty because bindPhone fills them
 * from the binding state in onLoad.
 */
import { prefab } from '~/common/ui/prefab';
import { button, column, dotted, label, sprite } from '~/common/widget/kit';
import { bindPhone } from './bindPhone';

export default prefab(bindPhone, (self) => {
  self.m_state = label('');
  self.m_bind = dotted(button('', 'green', () => self.onClickBindPhone(), { size: 'large', width: 400 }));
  return column({ gap: 32 }, sprite('hall/hero/phone'), self.m_state, self.m_bind);
});
