/*
 * Builds the notice of a lost connection. The panel is given no close handler, so the one button
 * is the way out offered here.
 */
import { prefab } from '~/common/ui/prefab';
import { button, label, popup, wellOf } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { forceExitGame } from './forceExitGame';

export default prefab(forceExitGame, (self) =>
  popup(
    { title: '提示' },
    wellOf(
      { gap: 32 },
      label('与服务器断开连接，请重新进入游戏', TEXT.body),
      button('确定', 'green', () => self.onClickOk(), { width: 310, name: 'close' }),
    ),
  ),
);
