import { prefab } from '~/common/tool/prefab';
import { button, column, label, popup } from '~/common/widget/kit';
import { TEXT, wellSteps } from '~/common/widget/look';
import { onClick } from '~/engine/widgets/button';
import { forceExitGame } from './forceExitGame';

export default prefab(forceExitGame, (self) =>
  popup(
    { title: '提示' },
    column(
      { width: 844, padding: 32, gap: 32, face: wellSteps },
      label('与服务器断开链接，请重新进入游戏', TEXT.body),
      button('确定', 'green', onClick(self, 'onClickOk'), { width: 310 }),
    ),
  ),
);
