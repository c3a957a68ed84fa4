import { Component } from '~/engine/component';
import type { Label } from '~/engine/widgets/label';

/** Hides a button or a capsule until it has a text, but keeps its place. */
export class HiddenUntilText extends Component {
  constructor(private readonly words: Label) {
    super();
  }

  override attached() {
    this.node.opacity = 0;
  }

  override update() {
    if (!this.words.text) return;
    this.node.opacity = 255;
    this.enabled = false;
  }
}
