import { clamp } from '../clamp';
import { Component } from '../component';
import type { Node } from '../node';

/** Shows a share from 0 to 1 as the width of its bar. */
export class ProgressBar extends Component {
  /** Anchored at its left edge. */
  bar: Node | null = null;
  /** The bar's width when full. */
  fullWidth = 0;
  private _progress = 0;

  get progress() {
    return this._progress;
  }
  /** A value out of range counts as the nearest end, NaN as 0. */
  set progress(progress: number) {
    this._progress = clamp(progress || 0, 0, 1);
    if (!this.bar) return;
    this.bar.width = this.fullWidth * this._progress;
    this.bar.active = this._progress > 0;
  }
}
