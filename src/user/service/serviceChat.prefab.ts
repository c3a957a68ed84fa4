/*
 * Puts an empty web page into a popup and passes its view to `serviceChat`, which sets the address
 * in `onLoad`.
 */
import { prefab } from '~/common/ui/prefab';
import { inside, popup, WIDE, webPage } from '~/common/widget/kit';
import { onClick } from '~/engine/widgets/button';
import { serviceChat } from './serviceChat';

export default prefab(serviceChat, (self) => {
  const { view, node } = webPage(inside(WIDE), 1340);
  self.webview = view;
  return popup({ title: '在线客服', width: WIDE, close: onClick(self, 'onClickClose') }, node);
});
