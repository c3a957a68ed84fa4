import { HallLink } from '~/account/HallLink';
import { READING_TIME, signOut } from '~/account/signOut';
import { requestHallData } from '~/activities/hallRequests';
import { AccountInfo, RC_ALREADY_LOGIN } from '~/common/datamodel/hall/AccountInfo';
import { HallConnection } from '~/common/net/connections';
import { showReconnecting, showTips } from '~/common/ui/screens';
import { online } from '~/config/state';
import type { Node } from '~/engine/node';

/** Seconds between two attempts to reconnect, and until the last of them. */
const RETRY = 3;
const PATIENCE = 36;

/** The connection of a hall. While it is lost, the player waits; if that takes too long, the login opens. */
export class ConnectionWatch extends HallLink {
  /** Covers the scene until the player is logged in again. */
  private netWorkStateLayer?: Node;
  private isLeaving = false;

  constructor() {
    super(requestHallData, PATIENCE);
  }

  /** Opens the login, after some seconds to read the reason. */
  leave(seconds: number, reason?: string) {
    if (this.isLeaving) return;
    this.isLeaving = true;
    this.stopReconnecting();
    if (reason) showTips(reason);
    this.scheduleOnce(signOut, seconds);
  }

  protected override reconnect() {
    if (this.isLeaving) return;
    // If only a room has closed, the hall still answers, perhaps that it keeps the lost connection. One failed attempt
    // doesn't prove that it is down: the phone itself may have no network for a moment.
    const isDown = HallConnection.retries > 1 && AccountInfo.loginResult !== RC_ALREADY_LOGIN;
    // The login scene says that the service has stopped.
    if (online.isStopService && isDown) this.leave(0);
    else super.reconnect();
  }
  protected override pauseAfter() {
    return RETRY;
  }
  protected override onRefused() {
    this.leave(READING_TIME);
  }
  protected override giveUp() {
    this.leave(2, '网络连接失败,请重新登录游戏');
  }
  protected override onReconnecting(isReconnecting: boolean) {
    if (isReconnecting) this.netWorkStateLayer ??= showReconnecting();
    else {
      this.netWorkStateLayer?.destroy();
      this.netWorkStateLayer = undefined;
    }
  }
}
