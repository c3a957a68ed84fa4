/*
 * Shows a reward chest as closed, ready or opened, and plays its opening before the reward is
 * requested. `show` sets everything that depends on the state, while `open` blocks taps until the
 * next `show`, so the caller has to call `show` after success and refusal alike.
 */
import { lightOf, paint } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Skeleton } from '~/engine/widgets/skeleton';
import { pointAt, removeHand } from './ZhuanzhuanleHandPoint';

/**
 * The layer passes the numbers in `boxListState` straight to `show`, so these values must match
 * them.
 */
export const BOX_STATE = { CLOSED: 0, ACTIVE: 1, OPENED: 2 } as const;

/** One of the two boxes. Its whole card is the button. */
export class RewardBox extends Component {
  button!: Button;
  chest!: Skeleton;
  redPoint!: Node;
  /** Covers an opened box. */
  veil!: Node;
  color: 'silver' | 'gold' = 'silver';
  state: number = BOX_STATE.CLOSED;

  show(state: number) {
    const isActive = state === BOX_STATE.ACTIVE;
    const isOpened = state === BOX_STATE.OPENED;
    this.state = state;
    this.button.isDeaf = false;
    this.play(isActive ? '2_activate' : isOpened ? '4_stay2' : '1_stay', true);
    paint(this, isActive ? 'gold' : 'violet');
    lightOf(this).active = this.redPoint.active = isActive;
    this.veil.active = isOpened;
    if (isActive) pointAt(this.node, 116, -20);
    else removeHand(this.node);
  }

  /** Ignores taps until `show` is called again. */
  open(onOpen: () => void) {
    this.button.isDeaf = true;
    removeHand(this.node);
    this.chest.onComplete = () => {
      // Cleared first, so that the end of a later clip can't request the reward again.
      this.chest.onComplete = undefined;
      onOpen();
    };
    this.play('3_open', false);
  }

  private play(clip: string, loop: boolean) {
    const name = this.color + clip;
    // `show` runs on every update of the layer. Without this check a looping clip such as
    // silver2_activate would start over each time.
    if (this.chest.current() !== name) this.chest.setAnimation(0, name, loop);
  }
}
