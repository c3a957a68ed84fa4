/*
 * Builds the popup of the official account, with a picture, a line about gift codes and a copy
 * button. Clicks reach copyWechat by method name, so onClickClose and onClickCopy must keep their
 * names.
 */
import { prefab } from '~/common/tool/prefab';
import { button, label, popup, sprite, well } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { onClick } from '~/engine/widgets/button';
import { copyWechat } from './copyWechat';

export default prefab(copyWechat, (self) =>
  popup(
    { title: '微信公众号', height: 760, close: onClick(self, 'onClickClose') },
    well(
      844,
      510,
      { y: 40 },
      sprite('hall/hero/wechat', { y: 60 }),
      label('关注官方公众号，领取礼包码', { ...TEXT.body, align: 'center' }, { y: -180 }),
    ),
    button('复制公众号', 'gold', onClick(self, 'onClickCopy'), { size: 'large', width: 420, y: -290 }),
  ),
);
