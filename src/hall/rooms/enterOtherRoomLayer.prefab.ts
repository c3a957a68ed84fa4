/*
 * Builds the prompt that offers another room. Its controls only forward to the layer's handlers,
 * and the sample data passes a room script whose entry function does nothing.
 */
import { prefab } from '~/common/ui/prefab';
import { button, popup, rich, wellOf } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { enterOtherRoomLayer } from './enterOtherRoomLayer';

export default prefab(
  enterOtherRoomLayer,
  (self) => {
    // Starts empty, as the message comes with the data.
    self.m_infoText = rich('', { ...TEXT.body, wrap: 760 });
    return popup(
      { title: '提示', close: () => self.onClickClose() },
      wellOf({}, self.m_infoText),
      button('进入', 'green', () => self.onClickEnter(), { width: 310 }),
    );
  },
  (prompt) =>
    prompt.setData({
      text: '当前火力值高于1000，无法进入新手基地，快进入进阶战区场次赚取更多的红包券吧！',
      roomIndex: 1,
      roomScript: { enterRoomRequestfunction: () => {} },
    }),
);
