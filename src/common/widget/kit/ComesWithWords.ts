import { Component } from '~/engine/component';
import type { Label } from '~/engine/widgets/label';

/** Until there are words for it, a button or a capsule can't be seen: it has nothing to tell yet. Its place is kept. */
export class ComesWithWords extends Component {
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
