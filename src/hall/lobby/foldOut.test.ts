/*
 * Checks the folding panels in two ways: one test builds a lone panel in a bare scene and measures
 * it, the other signs in and works the real hall through taps and the back key.
 */
import { expect, test } from 'vitest';
import '~/app/program';
import { goBack } from '~/common/ui/back';
import { loadScene } from '~/common/ui/screens';
import { iconButton } from '~/common/widget/kit';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { connect, play, prepare, signIn, tap } from '../../../test/help/visitor';
import { foldOut } from './foldOut';

test('an open panel shows all its icons, however many there are', () => {
  const panel = foldOut('hall/icon/activity', '活动');
  // Seventeen icons make four full rows and a fifth with one icon, so the window must grow to hold
  // 5 * 180 = 900 of panel.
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

test("the phone's back key closes each open menu of the hall before it leaves the game", async () => {
  prepare();
  connect(1);
  signIn();
  loadScene('hallLayer');
  for (const menu of ['活动', '礼包', '更多']) {
    await tap(menu);
    const answers: boolean[] = [];
    for (let presses = 0; presses < 2; presses++) {
      await play(1);
      answers.push(goBack());
    }
    // The first press closes the menu and reports true; the second finds nothing open and reports
    // false.
    expect(answers).toEqual([true, false]);
  }
});
