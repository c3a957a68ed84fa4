import { ports } from '../ports';
import { lineHeightOf, setText } from '../text';
import { touches } from '../touch';
import type { EditBox } from '../widgets/editBox';
import { overlay, putOn } from './overlay';
import { css, fontOf } from './painting/text';
import type { Area } from './quad';
import { screen } from './screen';
import { TextQuad } from './textQuad';

/** Design pixels between the field's edge and its text. */
const INSET = 28;
const PLACEHOLDER_COLOR = 0x8c9cff;
/** The size of a password's dots, compared with letters. */
const DOT_SIZE = 0.62;
/** The `keyCode` of all keys while an input method composes a word. */
const COMPOSING = 229;

/** Draws an edit box. While the player types, an input element of the page takes the text's place. */
export class Field extends TextQuad<EditBox> {
  private input: HTMLInputElement | HTMLTextAreaElement | null = null;
  /** An input method is composing a word from several keys, as for Chinese. */
  private isComposing = false;

  constructor(box: EditBox) {
    super(box);
    box.open = () => this.open();
  }

  refresh({ left, top, width, height }: Area) {
    const { component: box } = this;
    if (box.isEditing && !this.input) this.open();
    if (!box.isEditing) this.close();
    this.updateInput();
    if (box.isEditing) return this.hide();
    const text = box.isPassword ? '●'.repeat(box.text.length) : box.text;
    const room = width - 2 * INSET;
    const style = { ...box.style, ...(!text && { color: PLACEHOLDER_COLOR, bold: false }) };
    if (box.isPassword && text) style.size *= DOT_SIZE;
    // A line that is too long is drawn smaller.
    const length = box.isMultiline ? 0 : ports.measureText(text || box.placeholder, style);
    if (length > room) style.size *= room / length;
    const block = setText([{ text: text || box.placeholder, style }], {
      ...style,
      wrap: box.isMultiline ? room : undefined,
    });
    this.write(block, left + INSET, top + (box.isMultiline ? INSET / 2 : (height - block.height) / 2));
  }

  /** Keeps the input element on its node, which may move. It would lie over a popup that opens meanwhile. */
  step() {
    const { input, component } = this;
    if (!input) return false;
    putOn(input, component.node, screen.scale);
    if (!touches.reaches(component.node)) component.end();
    return false;
  }

  override destroy() {
    this.close();
    super.destroy();
  }

  private open() {
    this.close();
    const { component: box } = this;
    const input = document.createElement(box.isMultiline ? 'textarea' : 'input');
    if (input instanceof HTMLInputElement) {
      input.type = box.isPassword ? 'password' : 'text';
      // Names and codes must stay as the player types them.
      input.autocapitalize = 'off';
      input.setAttribute('autocorrect', 'off');
    }
    input.inputMode = box.keyboard;
    input.autocomplete = box.autocomplete;
    input.maxLength = box.maxLength;
    input.value = box.text;
    const { color = 0xffffff } = box.style;
    // With `will-change`, WebKit also moves the text when the phone is turned.
    input.style.cssText = `position:absolute;transform-origin:0 0;will-change:transform;box-sizing:border-box;padding:0 ${INSET}px 5px;margin:0;border:0;outline:0;background:none;resize:none;font:${fontOf(box.style)};color:${css(color)}`;
    // The lines must not move when typing begins or ends.
    if (box.isMultiline)
      Object.assign(input.style, { paddingTop: `${INSET / 2}px`, lineHeight: `${lineHeightOf(box.style)}px` });
    input.oninput = () => this.readInput();
    input.addEventListener('compositionstart', () => {
      this.isComposing = true;
      // An unfinished word may have more letters than the finished one has characters.
      input.removeAttribute('maxlength');
    });
    const endComposing = () => {
      this.isComposing = false;
      input.maxLength = box.maxLength;
      this.readInput();
    };
    input.addEventListener('compositionend', endComposing);
    input.onblur = () => {
      // The player looks at another window. When he is back, the browser returns the focus to the input.
      if (document.activeElement === input) return;
      if (this.isComposing) endComposing();
      box.end();
    };
    input.onkeydown = (event) => {
      // Ignores the key that accepts a composed word. Safari marks it only by its `keyCode`.
      if (event.isComposing || event.keyCode === COMPOSING) return;
      const isTab = event.key === 'Tab';
      if (!isTab && (event.key !== 'Enter' || box.isMultiline)) return;
      // Otherwise the next box would receive a new line.
      event.preventDefault();
      input.blur();
      if (isTab) box.onTab?.(event.shiftKey);
      else box.onEnter?.();
    };
    this.input = input;
    this.step();
    overlay.append(input);
    input.focus();
  }

  /** Passes the typed text to the edit box, but no unfinished words. */
  private readInput() {
    const { input, component } = this;
    if (!input || this.isComposing || input.value === component.text) return;
    component.type(input.value);
    this.updateInput();
  }

  /** Shows the edit box's text: it may have refused what was typed, and the game may have changed it. */
  private updateInput() {
    const { input, component } = this;
    if (input && !this.isComposing && input.value !== component.text) input.value = component.text;
  }

  private close() {
    const { input } = this;
    this.input = null;
    input?.remove();
  }
}
