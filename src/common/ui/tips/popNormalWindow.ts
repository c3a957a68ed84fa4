/*
 * Fills a ready-built window with a message, a title and buttons from one data object, which it
 * keeps because the button callbacks are read from it at the press. A press then closes the
 * window, unless its callback returns 1000.
 */
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import type { RichText } from '~/engine/widgets/richText';
import type { ScrollView } from '~/engine/widgets/scrollView';
import { type Labelled, sprite } from '../../widget/kit';
import type { NormalWindowData } from '../screens';

/** A text higher than these pixels scrolls. */
const HIGHEST = 1100;

/** A message with up to two buttons. */
export class popNormalWindow extends Component {
  m_label!: RichText;
  /** Scrolls the message. */
  m_scroll!: ScrollView;
  m_title!: Label;
  m_closeBtn!: Button;
  /** The confirming button, on the right. */
  m_okBtn!: Labelled<Button>;
  m_canncelBtn!: Labelled<Button>;
  m_buttons!: Node;
  private data: NormalWindowData = {};

  init(data: NormalWindowData) {
    this.data = data;
    this.m_closeBtn.node.active = !data.hideCloseBtn;
    if (data.titleText) setFace(this.m_title, data.titleText);
    setButton(this.m_okBtn, data.rightBtnText);
    setButton(this.m_canncelBtn, data.leftBtnText);
    // With neither text the whole row goes, not just its buttons.
    this.m_buttons.active = Boolean(data.rightBtnText || data.leftBtnText);
    this.m_label.text = data.contentText ?? '';
    // Needs the text set first: a text 400 high gives a view of 400, one of 1500 gives 1100.
    this.m_scroll.node.height = Math.min(this.m_label.node.height, HIGHEST);
    this.m_scroll.scrollToTop();
    const isOneLine = this.m_label.node.height === this.m_label.style.lineHeight;
    if (isOneLine) this.m_label.style = { align: 'center' };
  }

  onClicOk() {
    // Without a callback the result is undefined, so the window closes.
    if (this.data.rightBtnCallBack?.() !== 1000) this.node.destroy();
  }

  /**
   * The cross comes here too, so `leftBtnCallBack` runs even when the left button is hidden.
   */
  onClickCancel() {
    if (this.data.leftBtnCallBack?.() !== 1000) this.node.destroy();
  }
}

function setButton({ node, label }: Labelled<Button>, face: string | undefined) {
  node.active = Boolean(face);
  if (face) setFace(label, face);
}

/** A text stands in its label; the path of a picture puts the picture there. */
function setFace(label: Label, face: string) {
  // One slash anywhere makes it a path, so a plain text must not contain any.
  const isPicture = face.includes('/');
  label.node.active = !isPicture;
  if (isPicture) label.node.parent!.addChild(sprite(face).node);
  else label.text = face;
}
