import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { gameLayer } from '../gameLayer';

/**
 * One feature of the room. It stands beside the controller on the scene's root: what it binds, schedules or listens to
 * ends with the visit, and `update` runs each frame in the order of the controller's list.
 */
export abstract class RoomFeature extends Component {
  /** Its nodes around the play field; places count from the middle of the screen. */
  layout?(): Node;

  constructor(protected readonly room: gameLayer) {
    super();
  }
}
