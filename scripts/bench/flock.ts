/*
 * Builds and starts a crowded scene whose movement and collisions go on for as long as the
 * director is stepped. Every target and bullet starts as a `body` with a sprite, a 60 by 60 box
 * collider and a random place in the view, then gets an endless action. The scene is returned so
 * that a caller can reach the moving nodes as its children.
 */
import { by, forever, sequence, together } from '~/engine/actions';
import { Collider, colliders } from '~/engine/colliders';
import { director } from '~/engine/director';
import { Node } from '~/engine/node';
import { view } from '~/engine/view';
import { Sprite } from '~/engine/widgets/sprite';

const TARGETS = ['011', '012', '013', '014', '015', '016', '017', '018'];

function body(path: string, group: string) {
  const node = new Node();
  node.addComponent(new Sprite(path));
  node.group = group;
  node.addComponent(new Collider({ kind: 'box', width: 60, height: 60 }));
  return node.setPosition(Math.random() * view.width, Math.random() * view.height);
}

/** Opens a scene like a busy table: 200 bullets, and 100 targets with a shadow and a mark. All 500 sprites move. */
export function flock() {
  const scene = new Node('bench').setAnchor(0, 0);
  for (let i = 0; i < 100; i++) {
    const path = `eff_planes/plane_${TARGETS[i % TARGETS.length]}`;
    const target = body(path, 'fish');
    const shadow = new Node().setPosition(20, -30);
    shadow.addComponent(new Sprite(path));
    shadow.opacity = 60;
    const mark = new Node().setPosition(0, 80);
    mark.addComponent(new Sprite('feiji/game/aim'));
    target.addChild(shadow, -1);
    target.addChild(mark);
    // The second leg undoes the first: x gains 300 and loses 300, y and the angle likewise. So a
    // target is back at its start every 6 seconds and never drifts away, however long the
    // measurement runs.
    const there = together(by(3, { x: 300, y: -200 }), by(3, { angle: 40 }));
    const back = together(by(3, { x: -300, y: 200 }), by(3, { angle: -40 }));
    target.runAction(forever(sequence(there, back)));
    scene.addChild(target);
  }
  for (let i = 0; i < 200; i++) {
    const bullet = body('feiji/game/dian', 'bullet');
    bullet.runAction(forever(sequence(by(1, { x: 100, y: 900 }), by(1, { x: -100, y: -900 }))));
    scene.addChild(bullet);
  }
  colliders.meet('bullet', 'fish');
  director.runScene(scene);
  return scene;
}
