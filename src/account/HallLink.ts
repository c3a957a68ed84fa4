import { AccountInfo, RC_ALREADY_LOGIN, SIGN_IN_AGAIN } from '~/common/datamodel/hall/AccountInfo';
import { HallEvent } from '~/common/define/event_define';
import { HallConnection, STATUS_CONNECT_FAILURE, STATUS_CONNECTED, STATUS_CONNECTING } from '~/common/net/connections';
import { Recovery } from '~/common/net/Recovery';
import { onNewDay } from '~/common/ui/newDay';
import { clock } from '~/engine/clock';
import { Component } from '~/engine/component';
import { presence } from '~/engine/presence';
import { signOutElsewhere } from './signOut';

/**
 * Keeps the player signed in to the hall while a scene is open: it restores a lost connection and logs in again. Then
 * it requests everything that may have changed. It does so as well when the phone has slept, and when a new day begins.
 */
export abstract class HallLink extends Component {
  private readonly recovery = new Recovery(this, HallConnection);
  /** The hall has refused the session, and the web platform is asked for a new one. */
  private awaitsSession = false;

  constructor(
    /** Requests everything that may have changed. */
    private readonly requestData: () => void,
    /** No attempt starts later than this many seconds after the first one. */
    private readonly patience = Number.POSITIVE_INFINITY,
  ) {
    super();
  }

  /** Seconds from the beginning of one attempt to the next, by the number of attempts so far. */
  protected abstract pauseAfter(tries: number): number;
  /** Called when the hall has refused the login for good. The player has already seen the reason. */
  protected abstract onRefused(code: number): void;
  /** Called when all attempts have failed. */
  protected giveUp?(): void;
  /** Called with true at each loss, and with false when the player is logged in again. */
  protected onReconnecting?(isReconnecting: boolean): void;

  override onLoad() {
    // Each scene tells the player why he is refused, even if he has read it in the last one.
    AccountInfo.loginResult = 0;
    this.bind(HallConnection, 'socketStatus', ({ value }) => {
      if (value === STATUS_CONNECTED) this.logIn();
      else if (value === STATUS_CONNECTING) this.awaitsSession = false;
      else if (value === STATUS_CONNECT_FAILURE) this.reconnect();
    });
    this.bind(AccountInfo, 'userInfoAccount', () => this.onIn());
    this.listen('loginRefused', () => HallConnection.closeConnect());
    this.bind(AccountInfo, 'loginResult', ({ value: code }) => {
      if (code === RC_ALREADY_LOGIN) this.reconnect();
      else this.onRefused(code);
    });
    this.bind(AccountInfo, 'isElsewhere', signOutElsewhere);
    this.listen(SIGN_IN_AGAIN, () => {
      this.awaitsSession = true;
    });
    // The web platform doesn't answer.
    this.listen(HallEvent.LOGIN_FAIL, () => {
      this.awaitsSession = false;
      if (this.isLost) this.reconnect();
    });
    this.listen('onReturn', ({ slept }) => {
      // The player was away: a connection or session that ended is no failed attempt, and no sign of another device.
      this.recovery.tries = 0;
      AccountInfo.shortSessions = 0;
      if (this.isLost) this.reconnect();
      // A page that was only hidden has received everything.
      else if (slept) this.requestData();
    });
    onNewDay(this, this.requestData);
    // The connection may have been lost before this scene opened.
    if (this.isLost) this.reconnect();
  }

  /** The player was logged in, and no longer is. */
  private get isLost() {
    return AccountInfo.userInfoAccount !== null && !HallConnection.isIn;
  }

  protected reconnect() {
    // With the old session the hall would refuse him again.
    if (this.awaitsSession) return;
    const { recovery, patience } = this;
    this.onReconnecting?.(true);
    const pause = recovery.tries ? recovery.begun + this.pauseAfter(recovery.tries) - clock.now : 0;
    recovery.pause(Math.max(0, pause), () => {
      if (recovery.duration < patience || presence.isHidden) recovery.attempt();
      else this.giveUp?.();
    });
  }

  protected stopReconnecting() {
    this.recovery.stop();
    this.onReconnecting?.(false);
  }

  private logIn() {
    AccountInfo.sendLoginRequest(AccountInfo.nickName);
    this.recovery.awaitEntry();
  }

  private onIn() {
    this.onReconnecting?.(false);
    this.recovery.succeed();
    this.requestData();
  }
}
