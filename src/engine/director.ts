import { clock } from './clock';
import { colliders } from './colliders';
import { Component } from './component';
import { Node } from './node';
import { presence } from './presence';
import { touches } from './touch';
import { view } from './view';

/** Owns the stage, changes its scene and drives each frame. */
class Director {
  /** The root of the tree: the running scene, and above it the nodes that stay when the scene changes. */
  readonly stage = new Node('stage');
  scene: Node | null = null;

  constructor() {
    this.stage.setAnchor(0, 0);
    this.stage.isLive = true;
    touches.root = this.stage;
  }

  /** Changes the scene. The old one's `onDestroy` calls run before the first `onLoad` of the new one. */
  runScene(scene: Node) {
    touches.cancelAll();
    if (this.scene) {
      this.scene.destroy();
      Node.flushDestroyed();
    }
    this.scene = scene;
    this.stage.setSize(view.width, view.height);
    this.stage.addChild(scene, 0);
  }

  /** Keeps a node when the scene changes, drawn above all scenes. */
  keep(node: Node) {
    this.stage.addChild(node, 1);
  }

  /** Plays one frame of `dt` seconds. The renderer draws after it; tests call it with steps of any length. */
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
