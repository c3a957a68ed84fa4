/*
 * Builds a popup with a picture, an invitation and one button, and leaves both presses to the
 * methods of `copyWechat`.
 */
import { prefab } from '~/common/ui/prefab';
import { button, label, popup, sprite, wellOf } from '~/common/widget/kit';
import { copyWechat } from './copyWechat';

export default prefab(copyWechat, (self) =>
  popup(
    { title: '微信公众号', close: () => self.onClickClose() },
    wellOf({}, sprite('hall/hero/wechat'), label('关注官方公众号，领取礼品码')),
    button('复制公众号', 'gold', () => self.onClickCopy(), { size: 'large', width: 420 }),
  ),
);
