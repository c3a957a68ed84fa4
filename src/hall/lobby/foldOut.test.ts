import { expect, test } from 'vitest';
import '~/app/program';
import { iconButton } from '~/common/widget/kit';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { foldOut } from './foldOut';

test('an open panel shows all its icons, however many there are', () => {
  const panel = foldOut('hall/icon/activity', '活动');
  const icons = Array.from({ length: 17 }, () => iconButton('hall/icon/sign-in', '签到', () => {}));
  for (const icon of icons) panel.content.addChild(icon);
  const scene = new Node('scene');
  scene.addChild(panel.node);
  director.runScene(scene);
  panel.toggle();
  director.step(1);
  const { y } = panel.window.worldBox();
  expect(icons.filter((icon) => icon.worldBox().y < y)).toEqual([]);
});
