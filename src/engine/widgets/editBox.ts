import { Component } from '../component';
import { CONTENT } from '../node';
import type { TextStyle } from '../text';

/** A text that the player can edit. Meanwhile the renderer lays a page element over it. */
export class EditBox extends Component {
  placeholder = '';
  maxLength = 200;
  isPassword = false;
  isMultiline = false;
  keyboard: 'text' | 'numeric' | 'tel' = 'text';
  /** The kind of text that the device may fill in. */
  autocomplete: 'off' | 'username' | 'current-password' | 'new-password' | 'tel' | 'one-time-code' = 'off';
  style: TextStyle = { size: 36 };
  onBegin?: () => void;
  /**
   * Lays the page element over the box. Phones show their keyboard only if this runs inside the event of a tap or a
   * key.
   */
  open?: () => void;
  onChange?: (text: string) => void;
  /** The player has pressed Enter. */
  onEnter?: () => void;
  /** The player has pressed Tab, or with `isBack` Shift and Tab. */
  onTab?: (isBack: boolean) => void;
  /** Runs when the editing ends, before the click that ended it. */
  onEnd?: () => void;
  private _text = '';
  #isEditing = false;

  get isEditing() {
    return this.#isEditing;
  }

  get text() {
    return this._text;
  }
  set text(text: string) {
    this._text = String(text ?? '').slice(0, this.maxLength);
    this.node?.changed(CONTENT);
  }

  override onLoad() {
    this.touch({ end: () => this.begin() });
  }
  override onDisable() {
    this.end();
  }

  begin() {
    if (this.#isEditing) return;
    this.#isEditing = true;
    this.node.changed(CONTENT);
    this.open?.();
    this.onBegin?.();
  }

  /** Takes the whole text each time the player has changed it. */
  type(text: string) {
    this.text = text;
    this.onChange?.(this._text);
  }

  end() {
    if (!this.#isEditing) return;
    this.#isEditing = false;
    this.node.changed(CONTENT);
    this.onEnd?.();
  }
}
