import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { gameLayer } from '../gameLayer';

/**
 * One feature of the room, as a component beside the controller on the scene's root. Its bindings and timers end with
 * the visit. `update` runs in each frame, in the order of the controller's list.
 */
export abstract class RoomFeature extends Component {
  /** Builds the feature's nodes around the play field, placed from the middle of the screen. */
  layout?(): Node;

  constructor(protected readonly room: gameLayer) {
    super();
  }
}
