/*
 * Fills a message window from one data object and closes it on a click. `init` sets the texts and
 * hides what isn't wanted, and keeps the data, whose callbacks the click handlers run later. The
 * widgets must be assigned before `init`, which writes to them directly.
 */
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { view } from '~/engine/view';
import type { Button } from '~/engine/widgets/button';
import { Label } from '~/engine/widgets/label';
import type { RichText } from '~/engine/widgets/richText';
import { Sprite } from '~/engine/widgets/sprite';
import type { NormalWindowData } from '../ui';

/** A message with up to two buttons. */
export class popNormalWindow extends Component {
  m_label!: RichText;
  m_title!: Label;
  m_closeBtn!: Button;
  /** The confirming button, on the right. */
  m_okBtn!: Button;
  m_canncelBtn!: Button;
  m_buttons!: Node;
  /**
   * Empty until `init`, so an earlier click finds no callback and just closes the window.
   */
  private data: NormalWindowData = {};

  override attached() {
    this.node.setPosition(view.width / 2, view.height / 2);
  }

  init(data: NormalWindowData) {
    this.data = data;
    this.m_closeBtn.node.active = !data.hideCloseBtn;
    // Without a title the label keeps the text it already has.
    if (data.titleText) this.m_title.text = data.titleText;
    this.setFace(this.m_okBtn, data.rightBtnText);
    this.setFace(this.m_canncelBtn, data.leftBtnText);
    this.m_buttons.active = Boolean(data.rightBtnText || data.leftBtnText);
    this.m_label.text = data.contentText ?? '';
    // Measured after the text is set, because the height depends on it. Only a text of exactly one
    // line is centred.
    const isOneLine = this.m_label.node.height === this.m_label.style.lineHeight;
    if (isOneLine) this.m_label.style = { align: 'center' };
  }

  onClicOk() {
    // A callback that returns 1000 keeps the window open. Any other result, or no callback, closes
    // it.
    if (this.data.rightBtnCallBack?.() !== 1000) this.node.destroy();
  }

  onClickCancel() {
    this.data.leftBtnCallBack?.();
    this.node.destroy();
  }

  /** A text stands on the button; the path of a picture puts the picture there. */
  private setFace(button: Button, face: string | undefined) {
    button.node.active = Boolean(face);
    if (!face) return;
    // A slash anywhere marks a picture, so a caption such as "1/2" would be taken for a path.
    const isPicture = face.includes('/');
    const label = button.node.getChild('label')!;
    label.active = !isPicture;
    if (isPicture) button.node.getChild('textSprite')!.getComponent(Sprite)!.path = face;
    else label.getComponent(Label)!.text = face;
  }
}
