/*
 * Builds the first screen: a floating logo, a status line and a progress bar, the last two of
 * which the launcher updates while it loads the program.
 */
import { prefab } from '~/common/ui/prefab';
import { label, node, pill, progress, sprite } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { by, forever, sequence, sineInOut } from '~/engine/actions';
import { launcher } from './launcher';

export default prefab(
  launcher,
  (self) => {
    const logo = sprite('hall/bg/logo', { y: 500 });
    // Both moves are relative and cancel out, 16 up and 16 down, so the logo doesn't drift however
    // long it repeats.
    logo.node.runAction(forever(sequence(by(1.2, { y: 16 }, sineInOut), by(1.2, { y: -16 }, sineInOut))));
    self.m_status = label('加载资源页面...', TEXT.icon);
    const status = pill(420, 64, { y: -500 }, self.m_status);
    self.m_progress = progress(420, 'gold', { y: -580 });
    return node({}, sprite('hall/bg/login'), logo, status, self.m_progress);
  },
  (scene) => {
    // Otherwise it would open the login.
    scene.enabled = false;
  },
);
