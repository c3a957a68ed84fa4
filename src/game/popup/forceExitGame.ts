import { Component } from '~/engine/component';
import type { gameLayer } from '../gameLayer';

/** The connection is lost for good: nothing is left but to leave. */
export class forceExitGame extends Component {
  private room?: gameLayer;

  init(room: gameLayer) {
    this.room = room;
  }

  onClickOk() {
    this.room?.exitGame();
    this.node.destroy();
  }
}
