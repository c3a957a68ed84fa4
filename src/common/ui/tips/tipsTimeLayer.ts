import { ndoeScheduleGlobal } from '../../widget/nodeTimers';
import { PopupBaseLayer } from '../PopupBaseLayer';
import type { prefabs_tips } from './prefabs_tips';

/** A tip that counts its seconds down and closes after the last one. */
export class tipsTimeLayer extends PopupBaseLayer {
  m_tip!: prefabs_tips;

  init(text: string, seconds: number) {
    let left = seconds;
    const tick = () => {
      if (left < 0) this.node.destroy();
      else this.m_tip.setString(`${text}${left}s`);
      left--;
    };
    tick();
    ndoeScheduleGlobal(this.node, 1, tick);
  }
}
