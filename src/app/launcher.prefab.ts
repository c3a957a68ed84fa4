import { prefab } from '~/common/ui/prefab';
import { label, node, pill, sprite } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { scenery } from '~/common/widget/scenery';
import { by, forever, sequence, sineInOut } from '~/engine/actions';
import { launcher } from './launcher';

export default prefab(
  launcher,
  () => {
    const logo = sprite('hall/bg/logo', { y: 500 });
    logo.node.runAction(forever(sequence(by(1.2, { y: 16 }, sineInOut), by(1.2, { y: -16 }, sineInOut))));
    const status = pill(420, 64, { y: -500 }, label('加载资源页面...', TEXT.icon));
    return node({}, scenery('hall/bg/login'), logo, status);
  },
  (scene) => {
    // It would go on to the login.
    scene.enabled = false;
  },
);
