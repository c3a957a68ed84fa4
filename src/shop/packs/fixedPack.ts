import { Component } from '~/engine/component';
import { buyPackage } from '~/platform/payment/purchase';

/** Sells one pack of the client's own table. */
export class fixedPack extends Component {
  /** The pack's number in that table. */
  index = 0;
  /** The tip for a pack that can't be bought again. Without it this isn't checked. */
  soldOut?: string;

  onClickSubmit() {
    buyPackage(this.index, this.node, this.soldOut);
  }

  onClickClose() {
    this.node.destroy();
  }
}
