/*
 * Builds the warning for an idle player, with an empty text for the countdown. The layer receives
 * the nodes of the two buttons, because it switches their visibility.
 */
import { prefab } from '~/common/ui/prefab';
import { button, label, popup, wellOf } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { timeoutLayer } from './timeOutLayer';

export default prefab(timeoutLayer, (self) => {
  self.contentLabel = label('', { ...TEXT.body, size: 40 });
  self.btnGoon = button('继续游戏', 'green', () => self.btnGoonClick(), {
    size: 'large',
    width: 360,
    name: 'close',
  }).node;
  self.btnClose = button('关闭', 'blue', () => self.btnCloseClick(), {
    size: 'large',
    width: 360,
    name: 'close',
  }).node;
  // Hidden at first; when the countdown ends, the layer shows it in place of the other button.
  self.btnClose.active = false;
  return popup({ title: '温馨提示' }, wellOf({ padding: 60 }, self.contentLabel), self.btnGoon, self.btnClose);
});
