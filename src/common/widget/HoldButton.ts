import { clock, type Timer } from '~/engine/clock';
import { Component } from '~/engine/component';

/**
 * Detects long presses and double clicks on its node; a gesture without a handler is off. Times are in milliseconds.
 */
export class HoldButton extends Component {
  longTouchTime = 2000;
  /** Called while the finger is still down; the release that follows is no click. */
  longTouchEvent?: () => void;
  /** The longest time from the first release to the second. */
  doubleClickTime = 400;
  doubleClickEvent?: () => void;

  override onLoad() {
    let hold: Timer | undefined;
    let isHeld = false;
    let clickedAt: number | null = null;
    this.touch({
      start: () => {
        isHeld = false;
        if (!this.longTouchEvent) return;
        hold?.cancel();
        hold = this.scheduleOnce(() => {
          isHeld = true;
          this.longTouchEvent?.();
        }, this.longTouchTime / 1000);
      },
      end: () => {
        hold?.cancel();
        if (isHeld || !this.doubleClickEvent) return;
        const first = clickedAt;
        // A second click that comes too late is dropped. It doesn't start a new pair.
        clickedAt = first === null ? clock.now : null;
        if (first !== null && clock.now - first <= this.doubleClickTime / 1000) this.doubleClickEvent();
      },
      cancel: () => {
        hold?.cancel();
        clickedAt = null;
      },
    });
  }
}
