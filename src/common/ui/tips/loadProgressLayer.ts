import { Component } from '~/engine/component';
import { picturePack } from '~/engine/packs';
import type { Label } from '~/engine/widgets/label';
import type { ProgressBar } from '~/engine/widgets/progressBar';

/** Shows how much of the pictures is loaded. It closes with its scene. */
export class loadProgressLayer extends Component {
  m_progress!: ProgressBar;
  m_label!: Label;

  override onLoad() {
    this.update();
  }

  override update() {
    const { share } = picturePack;
    this.m_progress.progress = share;
    this.m_label.text = `${Math.trunc(share * 10000) / 100}%`;
  }
}
