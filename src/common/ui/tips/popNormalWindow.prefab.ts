/*
 * Lays out the message window: a ribbon, a cross, and a well with the scrolling message above two
 * buttons. The parts go into the component's fields, and its `init` then fills and sizes them.
 */
import { button, closeButton, popup, ribbon, rich, row, scroll, wellOf } from '../../widget/kit';
import { TEXT } from '../../widget/look';
import { prefab } from '../prefab';
import { popNormalWindow } from './popNormalWindow';

export default prefab(
  popNormalWindow,
  (self) => {
    const title = ribbon('温馨提示');
    self.m_title = title.label;
    self.m_label = rich('', { ...TEXT.body, wrap: 780 });
    // The height of 0 is only a start: `init` sets it from the text.
    self.m_scroll = scroll(780, 0, self.m_label.node);
    self.m_closeBtn = closeButton(() => self.onClickCancel());
    self.m_canncelBtn = button('取消', 'blue', () => self.onClickCancel(), { width: 310 });
    self.m_okBtn = button('确定', 'green', () => self.onClicOk(), { width: 310 });
    self.m_buttons = row({ gap: 64 }, self.m_canncelBtn, self.m_okBtn);
    return popup({ title: title.node, close: self.m_closeBtn }, wellOf({}, self.m_scroll, self.m_buttons));
  },
  (window) =>
    window.init({
      contentText: '红包券不足，是否前往战区获取？',
      titleText: '提示',
      leftBtnText: '取消',
      rightBtnText: '前往',
    }),
);
