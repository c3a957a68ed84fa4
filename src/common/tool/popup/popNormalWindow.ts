import { panelSteps, wellSteps } from '~/common/widget/look';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import { view } from '~/engine/view';
import type { Button } from '~/engine/widgets/button';
import { Drawing } from '~/engine/widgets/drawing';
import { Label } from '~/engine/widgets/label';
import type { RichText } from '~/engine/widgets/richText';
import { Sprite } from '~/engine/widgets/sprite';
import type { NormalWindowData } from '../ui';

/** What the window needs besides its text: ribbon, margins and the row of buttons. */
const FRAME_HEIGHT = 300;
const LEAST_TEXT = 100;

/** A message with up to two buttons. */
export class popNormalWindow extends Component {
  m_label!: RichText;
  m_title!: Label;
  m_closeBtn!: Button;
  /** The confirming button, on the right. */
  m_okBtn!: Button;
  m_canncelBtn!: Button;
  contentNode!: Node;
  m_well!: Drawing;
  m_buttons!: Node;
  private data: NormalWindowData = {};

  override attached() {
    this.node.setPosition(view.width / 2, view.height / 2);
  }

  init(data: NormalWindowData) {
    this.data = data;
    this.m_closeBtn.node.active = !data.hideCloseBtn;
    if (data.titleText) this.m_title.text = data.titleText;
    this.setFace(this.m_okBtn, data.rightBtnText);
    this.setFace(this.m_canncelBtn, data.leftBtnText);
    this.setContent(data.contentText ?? '');
  }

  onClicOk() {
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
    const isPicture = face.includes('/');
    const label = button.node.getChild('label')!;
    label.active = !isPicture;
    if (isPicture) button.node.getChild('textSprite')!.getComponent(Sprite)!.path = face;
    else label.getComponent(Label)!.text = face;
  }

  /** Short messages stand in the middle of the well, longer ones make the window grow. */
  private setContent(text: string) {
    this.m_label.text = text;
    if (this.m_label.node.height < LEAST_TEXT) this.m_label.style = { align: 'center' };
    const textHeight = Math.max(LEAST_TEXT, this.m_label.node.height);
    const hasButtons = this.m_okBtn.node.active || this.m_canncelBtn.node.active;
    const height = textHeight + FRAME_HEIGHT - (hasButtons ? 0 : 110);
    const { contentNode: panel, m_well: well } = this;
    panel.height = height;
    panel.getComponent(Drawing)!.steps = panelSteps(panel.width, height);
    const wellHeight = height - 112;
    well.node.height = wellHeight;
    well.steps = wellSteps(well.node.width, wellHeight);
    well.node.y = -28;
    panel.getChild('ribbon')!.y = height / 2;
    this.m_closeBtn.node.y = height / 2 - 26;
    this.m_label.node.y = wellHeight / 2 - 28 - textHeight / 2 - 28;
    this.m_buttons.y = -height / 2 + 28 + 28 + 44;
  }
}
