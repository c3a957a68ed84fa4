import { AudioManager } from '~/common/audio/AudioManager';
import type { SlotPanel } from '~/common/widget/SlotPanel';
import { Component } from '~/engine/component';

export const REELS = 7;
/** Full turns of the first reel. Each further one turns one less, so that they stop from right to left. */
const LAPS = 11;

/** A row of reels that shows the last digits of a number. */
export class NumberMachine extends Component {
  /** Each has the digits 0 to 9 as cells. */
  reels: SlotPanel[] = [];

  show(number: number) {
    this.each(number, (reel, digit) => reel.showIndex(digit));
  }

  turnTo(number: number) {
    this.each(number, (reel, digit, index) => {
      reel.turn_lap_n = LAPS - index;
      reel.scorll_finish_cb_os = [() => AudioManager.playEffect('audio/win_the_prize')];
      reel.startScroll(digit);
    });
  }

  private each(number: number, act: (reel: SlotPanel, digit: number, index: number) => void) {
    const digits = String(number).padStart(REELS, '0').slice(-REELS);
    for (const [index, reel] of this.reels.entries()) act(reel, Number(digits[index]), index);
  }
}
