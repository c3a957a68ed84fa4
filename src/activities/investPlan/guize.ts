/*
 * Fills the popup about a new plan's first payment; whoever opens it passes the coins and the plan
 * through `init`.
 */
import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';
import { updateImage } from '~/common/widget/assets';
import { golden } from '~/common/widget/look';
import type { RichText } from '~/engine/widgets/richText';
import type { Sprite } from '~/engine/widgets/sprite';

/** Shows the coins that a plan has paid at once. */
export class guize extends PopupBaseLayer {
  override isAni = true;
  hero!: Sprite;
  getGold!: RichText;

  /**
   * The plan's number goes straight into the picture's path.
   */
  init(coins: number, plan: number) {
    updateImage(this.hero, `hall/plan/${plan}`);
    this.getGold.text = `获得投资计划分红${golden(coins)}金币`;
  }
}
