import { isReviewed } from '~/config/settings';
import { session } from '~/config/state';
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
    /** A step has begun to point at something. */
    guideShown: guideLayer;
    /** All steps are done. */
    guideEnd: undefined;
  }
}

/** This step is told by a popup, and the tutorial goes on once that is closed. */
const TOLD_BY_POPUP = 4;

interface Showing {
  /** Called when the player has done as he was told. */
  callback?(step: GuideStep): void;
  /** The step was shown on the last screen already: here it has other offsets, and is not read out. */
  again?: Pick<GuideStep, 'textPos' | 'fingerPos'>;
}

/**
 * Leads a new player through the tutorial. Its steps are spread over the hall, the rooms and their popups: each screen
 * shows those whose target it has, when it opens and when "startNextGuide" says that one is due.
 */
class GuideManagerModel {
  init() {
    BindTool.bind(GuideInfo, 'guideInfo', ({ value: { list, completeGuidePoint } }) => {
      session.isNewPlayer = completeGuidePoint < list.length && !isReviewed();
    });
    BindTool.bind(GuideInfo, 'guideComplete', ({ value: { guidePoint } }) => {
      if (!this.next) bus.fire('guideEnd');
      else if (guidePoint !== TOLD_BY_POPUP) this.startNextGuide();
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

  /** Has the step that is due shown by whoever has its target. */
  startNextGuide() {
    if (this.next) bus.fire('startNextGuide', this.next.point);
  }

  /**
   * Points at a step's target, over the parent; null is for the step that brings its own. Whoever misses the target is
   * led past the step, so that nobody is locked in.
   */
  showGuideLayer(guideName: string, parent: Node, target: Node | null | undefined, { callback, again }: Showing = {}) {
    const step = GuideInfo.guideInfo.list.find((one) => one.guideName === guideName);
    if (!session.isNewPlayer || !step || !parent.isLive || isShown(parent, step)) return undefined;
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

const isShown = (parent: Node, { point }: GuideStep) =>
  parent.children.some((child) => child.isValid && child.getComponent(guideLayer)?.step.point === point);
