import { Component } from '~/engine/component';
import type { gameLayer } from '../gameLayer';

/**
 * One feature of the room. It stands beside the controller on the scene's root: what it binds, schedules or listens to
 * ends with the visit, and `update` runs each frame in the order of the controller's list.
 */
export abstract class RoomFeature extends Component {
  constructor(protected readonly room: gameLayer) {
    super();
  }
}
