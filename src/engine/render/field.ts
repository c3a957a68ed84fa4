import { ports } from '../ports';
import { setText } from '../text';
import type { EditBox } from '../widgets/editBox';
import { overlay, putOn } from './overlay';
import { screen } from './paint';
import { css, fontOf } from './painting/text';
import type { Area } from './quad';
import { Letters } from './writing';

/** Between the field's edge and its text. */
const INSET = 28;
const HINT = 0x8c9cff;
/** The dots of a password are smaller than letters. */
const DOT = 0.62;
/** The number of every key that belongs to a word being composed. */
const COMPOSING = 229;

/** Draws what an edit box holds, and lays a page element over it while the player writes. */
export class Field extends Letters<EditBox> {
  private input: HTMLInputElement | HTMLTextAreaElement | null = null;
  /** A word is being put together from several keys, as Chinese is. */
  private isComposing = false;

  constructor(box: EditBox) {
    super(box);
    box.open = () => this.open();
  }

  refresh({ left, top, width, height }: Area) {
    const { component: box } = this;
    if (box.isEditing && !this.input) this.open();
    if (!box.isEditing) this.close();
    this.follow();
    if (box.isEditing) return this.hide();
    const text = box.isPassword ? '●'.repeat(box.text.length) : box.text;
    const room = width - 2 * INSET;
    const style = { ...box.style, ...(!text && { color: HINT, bold: false }) };
    if (box.isPassword && text) style.size *= DOT;
    // What is too long for the line shrinks to it.
    const length = box.isMultiline ? 0 : ports.measureText(text || box.placeholder, style);
    if (length > room) style.size *= room / length;
    const block = setText([{ text: text || box.placeholder, style }], {
      ...style,
      wrap: box.isMultiline ? room : undefined,
    });
    this.write(block, left + INSET, top + (box.isMultiline ? INSET / 2 : (height - block.height) / 2));
  }

  /** The element stays on its node, which may still be on its way. */
  step() {
    if (this.input) putOn(this.input, this.component.node, screen.scale);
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
      // Names and codes are meant as they are written.
      input.autocapitalize = 'off';
      input.setAttribute('autocorrect', 'off');
    }
    input.inputMode = box.keyboard;
    input.autocomplete = box.autocomplete;
    input.maxLength = box.maxLength;
    input.value = box.text;
    const { color = 0xffffff } = box.style;
    input.style.cssText = `position:absolute;transform-origin:0 0;box-sizing:border-box;padding:0 ${INSET}px 5px;margin:0;border:0;outline:0;background:none;resize:none;font:${fontOf(box.style)};color:${css(color)}`;
    input.oninput = () => this.take();
    input.addEventListener('compositionstart', () => {
      this.isComposing = true;
      // A word has more letters than characters.
      input.removeAttribute('maxlength');
    });
    const compose = () => {
      this.isComposing = false;
      input.maxLength = box.maxLength;
      this.take();
    };
    input.addEventListener('compositionend', compose);
    input.onblur = () => {
      if (this.isComposing) compose();
      box.end();
    };
    input.onkeydown = (event) => {
      // The key that accepts a composed word does nothing else. Safari tells it by its number only.
      if (!['Enter', 'Tab'].includes(event.key) || event.isComposing || event.keyCode === COMPOSING || box.isMultiline)
        return;
      // The next box would take it for a new line.
      event.preventDefault();
      input.blur();
      box.onEnter?.();
    };
    this.input = input;
    this.step();
    overlay.append(input);
    input.focus();
  }

  /** Hands on what was typed, once the word is whole. */
  private take() {
    const { input, component } = this;
    if (!input || this.isComposing || input.value === component.text) return;
    component.type(input.value);
    this.follow();
  }

  /** What was typed may have been refused, and a text may come from elsewhere. */
  private follow() {
    const { input, component } = this;
    if (input && !this.isComposing && input.value !== component.text) input.value = component.text;
  }

  private close() {
    const { input } = this;
    this.input = null;
    input?.remove();
  }
}
