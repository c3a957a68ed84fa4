/*
 * Looks up a gift's skeleton and clip by its id, plays the clip and destroys the node after a
 * fixed time.
 */
import { Component } from '~/engine/component';
import { Skeleton } from '~/engine/widgets/skeleton';
import { CAR, ROCKET, ROSE } from './animations';

const SECONDS = 5;
const SHOWS: Record<number, [path: string, clip: string] | undefined> = {
  [ROSE]: ['fishing/effect/ani_gift_hua', 'hua3_Copy1'],
  [CAR]: ['fishing/effect/ani_gift_car', 'ani_car_3'],
  [ROCKET]: ['fishing/effect/ani_gift_huojian', 'Animation1'],
};

/** An animation across the whole room for the three largest gifts. Others have none. */
export class giveGoodsArmatureLayer extends Component {
  setData({ goodsID }: { goodsID: number }) {
    const show = SHOWS[goodsID];
    if (show) this.node.addComponent(new Skeleton(show[0])).setAnimation(0, show[1]);
  }

  playAction() {
    // Does not depend on setData finding a show, so the node also goes away for other gifts.
    this.scheduleOnce(() => this.node.destroy(), SECONDS);
  }
}
