import { clock } from './clock';
import { colliders } from './colliders';
import { Component } from './component';
import { Node } from './node';
import { presence } from './presence';
import { touches } from './touch';
import { view } from './view';

/** Owns the stage, changes its scene and drives each frame. */
class Director {
  /** The root of all that lives: the running scene, and above it the nodes that outlive scenes. */
  readonly stage = new Node('stage');
  scene: Node | null = null;

  constructor() {
    this.stage.setSize(view.width, view.height).setAnchor(0, 0);
    this.stage.isLive = true;
    touches.root = this.stage;
  }

  /** The old scene is gone, with its `onDestroy` calls, before the first `onLoad` of the new one. */
  runScene(scene: Node) {
    touches.cancelAll();
    if (this.scene) {
      this.scene.destroy();
      Node.flushDestroyed();
    }
    this.scene = scene;
    this.stage.addChild(scene, 0);
  }

  /** Keeps a node over changes of scene, drawn above them. */
  keep(node: Node) {
    this.stage.addChild(node, 1);
  }

  /** One frame. The renderer draws after it; tests call it with any step they like. */
  step(dt: number) {
    clock.advance(dt);
    Node.flushDestroyed();
    Node.stepAll(dt, !presence.isHidden);
    Component.updateAll(dt);
    colliders.step();
    Node.flushDestroyed();
  }
}
export const director = new Director();
