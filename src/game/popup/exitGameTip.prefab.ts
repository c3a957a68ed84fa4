import { prefab } from '~/common/ui/prefab';
import { button, label, popup, rich, row, wellOf } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { onClick } from '~/engine/widgets/button';
import { exitGameTip } from './exitGameTip';

export default prefab(exitGameTip, (self) => {
  self.text = rich('', { ...TEXT.body, wrap: 760 });
  return popup(
    { title: '温馨提示', close: onClick(self, 'onClickContinue') },
    wellOf({ gap: 24 }, self.text, label('退出后能量继续保存，记得回来领红包哦~', TEXT.caption)),
    row(
      { gap: 64 },
      button('退出', 'red', onClick(self, 'onClickExit'), { width: 310 }),
      button('继续游戏', 'green', onClick(self, 'onClickContinue'), { width: 310 }),
    ),
  );
});
