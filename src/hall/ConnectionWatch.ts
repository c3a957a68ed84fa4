import { HallLink } from '~/account/HallLink';
import { signOut } from '~/account/signOut';
import { requestHallData } from '~/activities/hallRequests';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallEvent } from '~/common/define/event_define';
import { showReconnecting, showTips } from '~/common/ui/screens';
import type { Node } from '~/engine/node';

/** Attempts to get the connection back, and the seconds between them. */
const TRIES = 3;
const RETRY = 3;

/** The link of a hall, which is nothing without it: the player waits, and is led to the login when there is no way back. */
export class ConnectionWatch extends HallLink {
  /** Stands over the scene until the player is logged in again. */
  private netWorkStateLayer?: Node;
  private isLeaving = false;

  constructor() {
    super(requestHallData, TRIES);
  }

  override onLoad() {
    super.onLoad();
    // Both have told the player why the hall or the platform no longer knows him.
    this.bind(AccountInfo, 'loginResult', () => this.leave(3));
    this.listen(HallEvent.LOGIN_FAIL, () => this.leave(3));
  }

  /** Back to the login, after a moment for reading why. */
  leave(seconds: number, reason?: string, before?: () => void) {
    if (this.isLeaving) return;
    this.isLeaving = true;
    this.stopSeeking();
    if (reason) showTips(reason);
    this.scheduleOnce(() => {
      before?.();
      signOut();
    }, seconds);
  }

  protected override pauseAfter() {
    return RETRY;
  }
  protected override giveUp() {
    this.leave(2, '网络连接失败,请重新登录游戏');
  }
  protected override onSeeking(isSeeking: boolean) {
    if (isSeeking && !this.isLeaving) this.netWorkStateLayer ??= showReconnecting();
    else {
      this.netWorkStateLayer?.destroy();
      this.netWorkStateLayer = undefined;
    }
  }
}
