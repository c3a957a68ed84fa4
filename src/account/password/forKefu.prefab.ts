/*
 * Builds the notice's frame with an empty message, which init() fills in.
 */
import { prefab } from '~/common/ui/prefab';
import { button, DIALOG, inside, label, popup, wellOf } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { forKefu } from './forKefu';

export default prefab(
  forKefu,
  (self) => {
    self.m_message = label('', { ...TEXT.body, align: 'center', wrap: inside(inside(DIALOG)) });
    // This caption is provisional: init() keeps it for a success, but type 1 turns it into the one
    // for customer service.
    self.m_button = button('确定', 'green', () => self.onClickKefu(), { size: 'large', width: 400 });
    return popup({ title: '提示', close: () => self.onClickClose() }, wellOf({}, self.m_message), self.m_button);
  },
  (notice) => notice.init({ type: 1, msg: '信息不符，请联系客服' }),
);
