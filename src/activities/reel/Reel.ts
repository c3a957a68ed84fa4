import { AudioManager } from '~/common/audio/AudioManager';
import { showOnce } from '~/common/widget/assets';
import type { SlotPanel } from '~/common/widget/SlotPanel';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { MULTIPLES } from './machine';
import { pointAt, removeHand } from './ZhuanzhuanleHandPoint';

/** A reel that was never turned shows the largest multiple. */
const AT_REST = MULTIPLES.length - 1;

/** One reel of the machine: locked, ready to be turned, or stopped. */
export class Reel extends Component {
  panel!: SlotPanel;
  /** Covers the reel until enough is paid, and shows how much is missing. */
  cover!: Node;
  chargeTip!: Label;
  /** The light around the next reel. */
  selected!: Node;
  button!: Button;
  popAnim!: Skeleton;

  lock(missing: number) {
    this.standStill(true, false);
    this.chargeTip.text = `再充值${missing}元解锁`;
  }

  /** Ready to be turned. The hand points at it if it is the next and nothing else has to be done first. */
  wait(isNext: boolean, isFree: boolean) {
    this.standStill(false, isNext);
    if (isNext && isFree) pointAt(this.button.node, 104, -76);
  }

  showStopped(multiple: number) {
    this.standStill(false, false);
    this.panel.showIndex(Math.max(0, MULTIPLES.indexOf(multiple)), true);
  }

  /** Turns until it shows this multiple, which then pops up. Returns false if the reel doesn't have it. */
  turn(multiple: number, onEnd: () => void): boolean {
    const index = MULTIPLES.indexOf(multiple);
    this.button.node.active = false;
    if (index < 0) return false;
    this.panel.rebound_finish_cb_os = [
      () => {
        AudioManager.playEffect('audio/Prizeplate_rotation_2');
        this.panel.showHighLightIndex(index);
        showOnce(this.popAnim, `idle${index + 1}`, onEnd);
      },
    ];
    this.panel.startScroll(index);
    AudioManager.playEffect('audio/Prizeplate_rotation_1');
    return true;
  }

  private standStill(isLocked: boolean, isNext: boolean) {
    removeHand(this.button.node);
    this.panel.showIndex(AT_REST);
    this.cover.active = isLocked;
    this.panel.node.active = !isLocked;
    this.selected.active = this.button.node.active = isNext;
  }
}
