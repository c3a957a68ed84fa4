import { Component } from '~/engine/component';
import { HallGoodsInfo } from '../datamodel/hall/HallGoodsInfo';
import { ShowItems } from './goodsText';

/** On a popup that sells or gives: shows what the hall grants while it is open. */
export class offsetGoods extends Component {
  override start() {
    this.bind(HallGoodsInfo, 'offsetGoodsInfo', ({ value }) => ShowItems(value, 'all'));
  }
}
