import { Component } from '../component';
import type { Node } from '../node';
import { REACH } from './button';

/** An on-off box. Of the toggles in a group only one is on. */
export class Toggle extends Component {
  /** Shown while on. */
  mark: Node | null = null;
  onToggle?: (isChecked: boolean) => void;
  group: Toggle[] | null = null;
  private _isChecked = false;

  get isChecked() {
    return this._isChecked;
  }
  set isChecked(isChecked: boolean) {
    this._isChecked = isChecked;
    if (this.mark) this.mark.active = isChecked;
    if (isChecked) for (const other of this.group ?? []) if (other !== this) other.isChecked = false;
  }

  override onLoad() {
    this.isChecked = this._isChecked;
    this.touch({ reach: REACH, end: () => this.toggle() });
  }

  /** Called by a tap. */
  toggle() {
    if (this.group && this._isChecked) return;
    this.isChecked = !this._isChecked;
    this.onToggle?.(this._isChecked);
  }
}
