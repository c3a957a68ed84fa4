import { GuideInfo } from '~/common/datamodel/hall/GuideInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { SignInfo } from '~/common/datamodel/hall/SignInfo';
import { TaskSystemInfo } from '~/common/datamodel/hall/TaskSystemInfo';
import { OneByOne } from '~/common/ui/OneByOne';
import { isReviewed } from '~/config/settings';
import { session } from '~/config/state';
import type { Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import { greetings } from './greetings';

/** The number of tutorial steps before any popup appears. */
const STEPS_WITHOUT_POPUPS = 2;
/** Seconds for which the popups wait for further answers: some servers send none about an activity that is over. */
const PATIENCE = 5;

/**
 * Shows popups one after the other at each visit to the hall. It starts when the answers that they depend on have
 * arrived.
 */
export class PopupQueue extends Component {
  private readonly awaited = new Set<string>();
  private patience?: Timer;
  private readonly popups = new OneByOne(this);

  override onLoad() {
    for (const field of ['SuperAwardsInfo', 'Novice7dayInfo', 'ZhuanzhuanLeInfo', 'MidautumnState'] as const)
      this.bind(TaskSystemInfo, field, this.awaits(field));
    this.bind(PayInfo, 'double11Gift', this.awaits('double11Gift'));
    this.bind(SignInfo, 'intoSignInfo', this.awaits('intoSignInfo'));
  }

  private awaits(answer: string) {
    this.awaited.add(answer);
    return () => {
      if (!this.awaited.delete(answer)) return;
      this.patience ??= this.scheduleOnce(() => this.begin(), PATIENCE);
      if (!this.awaited.size) this.begin();
    };
  }

  private begin() {
    this.patience?.cancel();
    this.awaited.clear();
    const isBusy = session.isNewPlayer && GuideInfo.guideInfo.completeGuidePoint < STEPS_WITHOUT_POPUPS;
    if (isReviewed() || isBusy) return;
    const isLogin = session.popViewFromLogin;
    session.popViewFromLogin = false;
    this.popups.begin(greetings.filter(({ isForLogin }) => isLogin || !isForLogin));
  }
}
