import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { refill } from '~/common/widget/kit';
import type { Node } from '~/engine/node';
import type { discountItem } from './discountItem';

/** Small packs that can be bought a few times a day. */
export class dayDiscount extends PopupBaseLayer {
  content!: Node;
  /** Builds the row of a pack, by its index. */
  goodItems!: (index: number) => discountItem;

  override start() {
    this.bind(PayInfo, 'paymentNofity', ({ value }) => value?.length && PayInfo.sendQueryPayOrderItemRequset());
    this.watch(PayInfo, 'dayDiscount', ({ list }) => {
      const items = list.map((pack, index) => {
        const item = this.goodItems(index);
        item.init(pack, this.node);
        return item;
      });
      refill(this.content, ...items);
    });
    PayInfo.sendQueryPayOrderItemRequset();
  }
}
