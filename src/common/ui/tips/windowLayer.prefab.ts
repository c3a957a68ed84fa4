/*
 * Takes the normal message window's node as its root; texts and callbacks go to the inner window's
 * `init`.
 */
import { prefab } from '../prefab';
import popNormalWindow from './popNormalWindow.prefab';
import { prefabs_windowLayer } from './windowLayer';

export default prefab(
  prefabs_windowLayer,
  (self) => {
    self.m_window = popNormalWindow.build();
    return self.m_window.node;
  },
  ({ m_window }) => m_window.init({ contentText: '网络连接已断开，请重新登录游戏', rightBtnText: '确定' }),
);
