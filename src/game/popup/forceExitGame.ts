import { Component } from '~/engine/component';
import type { gameLayer } from '../gameLayer';

/** Lets the player leave the room while the connection is lost. */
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
