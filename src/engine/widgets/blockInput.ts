import { Component } from '../component';

/** Keeps touches from all that lies beneath its node. */
export class BlockInput extends Component {
  private readonly listener = {};

  override onEnable() {
    this.node.touchListeners.push(this.listener);
  }
  override onDisable() {
    const at = this.node.touchListeners.indexOf(this.listener);
    if (at >= 0) this.node.touchListeners.splice(at, 1);
  }
}
