/*
 * Lays out the update screen and hands its widgets to HotUpdate, which writes its reports into
 * them; the last function fills them with a fixed state instead.
 */
import { prefab } from '~/common/ui/prefab';
import { label, node, pill, progress, sprite } from '~/common/widget/kit';
import { TEXT } from '~/common/widget/look';
import { HotUpdate } from './HotUpdate';

export default prefab(
  HotUpdate,
  (self) => {
    // Hidden until hotUpdate activates its node, so a mere version check shows no bar.
    const bar = progress(720, 'gold', { y: -580, active: false });
    self.progressBar = bar;
    self.percentLabel = bar.label;
    self.byte = label('0/0', TEXT.caption, { y: -48 });
    self.prmopt = label('正在检查更新...', { ...TEXT.icon, fit: 680 });
    bar.node.addChild(self.byte.node);
    return node(
      {},
      sprite('hall/bg/login'),
      sprite('hall/bg/logo', { y: 500 }),
      pill(720, 64, { y: -500 }, self.prmopt),
      bar,
    );
  },
  (scene) => {
    scene.enabled = false;
    scene.progressBar.node.active = true;
    // Matches the texts below: 11.2 / 28.0 = 0.4, or 40%.
    scene.progressBar.progress = 0.4;
    scene.percentLabel.text = '40%';
    scene.byte.text = '11.2MB / 28.0MB';
    scene.prmopt.text = '正在下载资源中...';
  },
);
