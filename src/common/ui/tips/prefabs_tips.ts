import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Drawing } from '~/engine/widgets/drawing';
import type { Label } from '~/engine/widgets/label';
import { tipSteps } from '../../widget/look';

/** Lines longer than these pixels are broken. */
const WIDEST = 860;

/** A short text in the middle of the screen. */
export class prefabs_tips extends Component {
  m_label!: Label;
  m_capsule!: Drawing;
  /** While it is on, touches don't reach what lies beneath. */
  m_bgLayer!: Node;

  setString(text: string) {
    this.m_label.style = { wrap: undefined };
    this.m_label.text = text;
    if (this.m_label.node.width > WIDEST) this.m_label.style = { wrap: WIDEST };
    const { node } = this.m_capsule;
    node.width = this.m_label.node.width + 96;
    node.height = Math.max(88, this.m_label.node.height + 36);
    this.m_capsule.steps = tipSteps(node.width, node.height);
  }

  setTouchEnable(isTouch: boolean) {
    this.m_bgLayer.active = isTouch;
  }
}
