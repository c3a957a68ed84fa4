import { signOut, signOutElsewhere } from '~/account/signOut';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallGoodsInfo } from '~/common/datamodel/hall/HallGoodsInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { HallEvent } from '~/common/define/event_define';
import { HallConnection, STATUS_CONNECT_FAILURE, STATUS_CONNECTED } from '~/common/net/connections';
import { showReconnecting, showTips } from '~/common/ui/screens';
import type { Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';

/** Attempts to get the connection back, and the seconds between them. */
const TRIES = 3;
const RETRY = 3;
/** Seconds that a login must hold, or the next loss is one more failed attempt. */
const LASTING = 5;
/** Seconds without a connection and without an attempt: the app was asleep. */
const ASLEEP = 2;

/**
 * Watches over the connection to the hall server while a hall is shown: tries to get a lost one back, signs in again
 * once it is, and leads to the login when there is no way back.
 */
export class ConnectionWatch extends Component {
  /** Stands over the scene until the player is logged in again. */
  private netWorkStateLayer?: Node;
  /** Attempts since a login has last held. */
  private checkSocketCount = 0;
  private shilianStatue = 0;
  private isTry = false;
  private isLeaving = false;
  /** The next attempt, or the moment from which the login counts. */
  private nextCheck?: Timer;

  override onLoad() {
    this.bind(HallConnection, 'socketStatus', ({ value }) => {
      if (value === STATUS_CONNECTED) {
        AccountInfo.sendLoginRequest(AccountInfo.nickName);
        // What he got, spent or paid meanwhile was told to nobody.
        HallGoodsInfo.sendGoodslistInfoRequest();
        PayInfo.sendPaymentNotifyRequest();
      } else if (value === STATUS_CONNECT_FAILURE) this.reconnect();
    });
    this.bind(AccountInfo, 'userInfoAccount', () => {
      this.stopSeeking();
      this.nextCheck = this.scheduleOnce(() => {
        this.checkSocketCount = 0;
      }, LASTING);
    });
    this.bind(AccountInfo, 'isElsewhere', signOutElsewhere);
    // Both have told the player why the hall or the platform no longer knows him.
    this.bind(AccountInfo, 'loginResult', () => this.leave(3));
    this.listen(HallEvent.LOGIN_FAIL, () => this.leave(3));
  }

  override update(dt: number) {
    if (HallConnection.isConnected()) this.shilianStatue = 0;
    else if (!this.netWorkStateLayer) {
      this.shilianStatue += dt;
      if (this.shilianStatue > ASLEEP) this.leave(2, '网络断开，请重新登录');
      else if (!this.isTry) this.reconnect();
    }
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

  private reconnect() {
    if (this.netWorkStateLayer || this.isLeaving) return;
    this.nextCheck?.cancel();
    this.isTry = true;
    this.netWorkStateLayer = showReconnecting();
    // A hall that took the player in and dropped him again is given a moment.
    if (this.checkSocketCount) this.checkLater();
    else this.checkSocketConnect();
  }

  private checkSocketConnect() {
    if (this.checkSocketCount < TRIES) {
      this.checkSocketCount++;
      this.checkLater();
      HallConnection.reConnect();
    } else this.leave(2, '网络连接失败,请重新登录游戏');
  }

  private checkLater() {
    this.nextCheck = this.scheduleOnce(() => this.checkSocketConnect(), RETRY);
  }

  private stopSeeking() {
    this.nextCheck?.cancel();
    this.netWorkStateLayer?.destroy();
    this.netWorkStateLayer = undefined;
    this.isTry = false;
  }
}
