import { Component } from '~/engine/component';
import type { Label } from '~/engine/widgets/label';
import type { ProgressBar } from '~/engine/widgets/progressBar';
import { PICTURE_LOADED } from '../../widget/assets';

/** Shows how much of the next scene is there; it goes with the scene that it stands on. */
export class loadProgressLayer extends Component {
  m_progress!: ProgressBar;
  m_label!: Label;

  override onLoad() {
    this.show(0);
    this.listen(PICTURE_LOADED, ({ completed, total }) => this.show(completed / total));
  }

  private show(share: number) {
    this.m_progress.progress = share;
    this.m_label.text = `${Math.trunc(share * 10000) / 100}%`;
  }
}
