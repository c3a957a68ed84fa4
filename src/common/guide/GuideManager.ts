import { isReviewed } from '~/config/settings';
import { session } from '~/config/state';
import { director } from '~/engine/director';
import { bus } from '~/engine/events';
import type { Node } from '~/engine/node';
import { BindTool } from '~/engine/observable';
import { AudioManager } from '../audio/AudioManager';
import { GuideInfo, type GuideStep } from '../datamodel/hall/GuideInfo';
import { openPrefab } from '../ui/screens';
import { guideLayer } from './guideLayer';

declare module '~/engine/events' {
  interface Events {
    /** The step of this number is due. */
    startNextGuide: number;
    /** A step is shown. */
    guideShown: guideLayer;
    /** All steps are done. */
    guideEnd: undefined;
  }
}

/** A popup explains this step. The tutorial goes on when the popup closes. */
const EXPLAINED_BY_POPUP = 4;

interface Showing {
  /** Called when the player has done the step. */
  callback?(step: GuideStep): void;
  /** New offsets for a step that the last screen has shown already. Its text isn't read aloud again. */
  again?: Pick<GuideStep, 'textPos' | 'fingerPos'>;
}

/**
 * Leads a new player through the tutorial. Its steps are spread over the hall, the rooms and their popups. Each screen
 * shows the steps that point at its own controls: when it opens, and at each "startNextGuide".
 */
class GuideManagerModel {
  init() {
    BindTool.bind(GuideInfo, 'guideInfo', ({ value: { list, completeGuidePoint } }) => {
      session.isNewPlayer = completeGuidePoint < list.length && !isReviewed();
    });
    BindTool.bind(GuideInfo, 'guideComplete', ({ value: { guidePoint } }) => {
      if (!this.next) bus.fire('guideEnd');
      else if (guidePoint !== EXPLAINED_BY_POPUP) this.startNextGuide();
    });
  }

  /** The step that is due, as long as the tutorial runs. */
  get next(): GuideStep | undefined {
    const { list, completeGuidePoint } = GuideInfo.guideInfo;
    return session.isNewPlayer ? list[completeGuidePoint] : undefined;
  }

  checkIsShowGuide(guideName: string): boolean {
    return this.next?.guideName === guideName;
  }

  /** Asks the open screens to show the step that is due; the one with its target does. */
  startNextGuide() {
    if (this.next) bus.fire('startNextGuide', this.next.point);
  }

  /**
   * Shows a step over the parent and points at its target. The step with a target of its own gets `null`. If the target
   * is missing, the step counts as done, so that nobody gets stuck.
   */
  showGuideLayer(guideName: string, parent: Node, target: Node | null | undefined, { callback, again }: Showing = {}) {
    const step = GuideInfo.guideInfo.list.find((one) => one.guideName === guideName);
    if (!session.isNewPlayer || !step || !parent.isLive || isShown(step)) return undefined;
    if (target !== null && !target?.isLive) {
      if (step === this.next) GuideInfo.sendGuidePointComplete(step.point);
      return undefined;
    }
    if (step.voice && !again) AudioManager.playEffect(step.voice);
    const layer = openPrefab('guideLayer', parent);
    layer?.setGuideInfo({ ...step, ...again }, target, () => callback?.(step));
    if (layer) bus.fire('guideShown', layer);
    return layer;
  }
}
export const GuideManager = new GuideManagerModel();

const isShown = ({ point }: GuideStep) =>
  director.stage.getComponentsInChildren(guideLayer).some(({ isValid, step }) => isValid && step.point === point);
