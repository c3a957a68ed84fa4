import { PopupBaseLayer } from '../PopupBaseLayer';
import type { popNormalWindow } from './popNormalWindow';

/** A message window that opens and closes as popups do: with their sounds. */
export class prefabs_windowLayer extends PopupBaseLayer {
  m_window!: popNormalWindow;

  override onDestroy() {
    this.p_finish();
  }
}
