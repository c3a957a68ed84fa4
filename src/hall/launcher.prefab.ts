/*
 * Builds the loading scene, with a floating logo over the login background.
 */
import { prefab } from '~/common/tool/prefab';
import { label, node, sprite } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { by, forever, sequence, sineInOut } from '~/engine/actions';
import { launcher } from './launcher';

export default prefab(
  launcher,
  () => {
    const logo = sprite('hall/bg/logo', { y: 500 });
    // Both moves are relative and cancel out, 16 up and 16 down, so the logo doesn't drift however
    // long it repeats.
    logo.node.runAction(forever(sequence(by(1.2, { y: 16 }, sineInOut), by(1.2, { y: -16 }, sineInOut))));
    return node({}, sprite('hall/bg/login'), logo, label('加载资源页面...', TEXT.icon, { y: -500 }));
  },
  (scene) => {
    // It would go on to the login.
    scene.enabled = false;
  },
);
