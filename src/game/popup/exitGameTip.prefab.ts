/*
 * Builds the question asked before leaving. The text starts empty because the layer fills it in
 * onLoad, and the close button counts as the choice to go on playing.
 */
import { prefab } from '~/common/ui/prefab';
import { button, label, popup, rich, row, wellOf } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { exitGameTip } from './exitGameTip';

export default prefab(exitGameTip, (self) => {
  self.text = rich('', { ...TEXT.body, wrap: 760 });
  return popup(
    { title: '温馨提示', close: () => self.onClickContinue() },
    wellOf({ gap: 24 }, self.text, label('退出后能量继续保存，记得回来领红包哦~', TEXT.caption)),
    row(
      { gap: 64 },
      button('退出', 'red', () => self.onClickExit(), { width: 310 }),
      button('继续游戏', 'green', () => self.onClickContinue(), { width: 310 }),
    ),
  );
});
