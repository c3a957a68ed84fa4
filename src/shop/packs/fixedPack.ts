import { Component } from '~/engine/component';
import { buyPackage } from '~/platform/payment/purchase';

/** Sells one pack of the client's own table. */
export class fixedPack extends Component {
  /** Its number there. */
  index = 0;
  /** Said when the shop has no more of it; without it nobody looks. */
  soldOut?: string;

  onClickSubmit() {
    buyPackage(this.index, this.node, this.soldOut);
  }

  onClickClose() {
    this.node.destroy();
  }
}
