import { prefab } from '~/common/tool/prefab';
import { button, column, label, popup, rich, row } from '~/common/widget/kit';
import { TEXT, wellSteps } from '~/common/widget/look';
import { onClick } from '~/engine/widgets/button';
import { exitGameTip } from './exitGameTip';

export default prefab(exitGameTip, (self) => {
  self.text = rich('', { ...TEXT.body, wrap: 760 });
  return popup(
    { title: '温馨提示', close: onClick(self, 'onClickContinue') },
    column(
      { width: 844, padding: 32, gap: 24, face: wellSteps },
      self.text,
      label('退出后能量继续保存，记得回来领红包哦~', TEXT.caption),
    ),
    row(
      { gap: 64, padding: 12 },
      button('退出', 'red', onClick(self, 'onClickExit'), { width: 310 }),
      button('继续游戏', 'green', onClick(self, 'onClickContinue'), { width: 310 }),
    ),
  );
});
