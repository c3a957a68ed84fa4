/*
 * Shows one pack of the flash sale. All decisions are made by lookOf, from the pack, its phase and
 * the time; show only copies the result to the widgets, so it can run again at every tick.
 */
import type { Bar, Labelled } from '~/common/widget/kit';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { Button } from '~/engine/widgets/button';
import type { Label } from '~/engine/widgets/label';
import { lookOf, type Phase, type SeckillItem } from './phases';

const ON = 0x7bf05a;
const WAITS = 0xffffff;

/** The row of a pack. */
export class SuperAwardsItem extends Component {
  /**
   * The row's builder sets this, the layer sets the phase afterwards; show needs both.
   */
  data!: SeckillItem;
  phase!: Phase;
  statusLabel!: Label;
  progressBar!: Bar;
  doneBtn!: Labelled<Button>;
  saleOutNode!: Node;

  show(now: number) {
    const look = lookOf(this.data, this.phase, now);
    this.statusLabel.text = look.status;
    this.statusLabel.style = { color: look.isOn ? ON : WAITS };
    this.progressBar.label.text = look.stock;
    this.progressBar.progress = look.share;
    // A look without a button text hides the button altogether.
    this.doneBtn.node.active = look.button !== undefined;
    this.doneBtn.label.text = look.button ?? '';
    this.doneBtn.interactable = look.canPress ?? false;
    this.saleOutNode.active = look.isSoldOut ?? false;
  }
}
