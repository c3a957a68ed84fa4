import { Component } from '../component';

/** Keeps touches from all that lies beneath its node. */
export class BlockInput extends Component {
  override onLoad() {
    this.touch({});
  }
}
