import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallConnection, STATUS_CONNECT_FAILURE, STATUS_CONNECTED } from '~/common/net/connections';
import { onNewDay } from '~/common/ui/newDay';
import { clock, type Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import { presence } from '~/engine/presence';
import { signOutElsewhere } from './signOut';

/** Seconds that the hall may take to answer the login. */
const PATIENCE = 5;
/** If the connection is lost within these seconds after a login, the attempt counts as failed. */
const LASTING = 5;
/** Absences of up to this many seconds don't reload anything. */
const GLANCE = 3;

/**
 * Keeps the player signed in to the hall while a scene is open: it restores a lost connection and logs in again. Then
 * it requests everything that may have changed. It does so as well when the player was away, and when a new day begins.
 */
export abstract class HallLink extends Component {
  /** The attempts since the last login that lasted, and when the latest one began. */
  private tries = 0;
  private begun = 0;
  /** Starts the next attempt, gives up the current one, or decides that a login has lasted. */
  private next?: Timer;

  constructor(
    private readonly askAgain: () => void,
    private readonly mostTries = Number.POSITIVE_INFINITY,
  ) {
    super();
  }

  /** Seconds from the beginning of one attempt to the next, by the number of attempts so far. */
  protected abstract pauseAfter(tries: number): number;
  /** Called after the last attempt. */
  protected giveUp?(): void;
  /** Called with true at each loss, and with false when the player is logged in again. */
  protected onSeeking?(isSeeking: boolean): void;

  override onLoad() {
    this.bind(HallConnection, 'socketStatus', ({ value }) => {
      if (value === STATUS_CONNECTED) this.logIn();
      else if (value === STATUS_CONNECT_FAILURE) this.seek();
    });
    this.bind(AccountInfo, 'userInfoAccount', () => this.onIn());
    this.bind(AccountInfo, 'isElsewhere', signOutElsewhere);
    this.listen('onReturn', ({ seconds }) => {
      if (this.isLost) this.seekAnew();
      else if (seconds > GLANCE) this.askAgain();
    });
    onNewDay(this, this.askAgain);
    // The connection may have been lost before this scene opened.
    if (this.isLost) this.seek();
  }

  /** The player was logged in, and no longer is. */
  private get isLost() {
    return AccountInfo.userInfoAccount !== null && !AccountInfo.isIn;
  }

  /** Attempts made while the player was away don't count. */
  private seekAnew() {
    this.tries = 0;
    this.seek();
  }

  protected seek() {
    this.onSeeking?.(true);
    const pause = this.tries ? this.begun + this.pauseAfter(this.tries) - clock.now : 0;
    this.wait(Math.max(0, pause), () => {
      if (this.tries < this.mostTries || presence.isHidden) this.attempt();
      else this.giveUp?.();
    });
  }

  protected stopSeeking() {
    this.next?.cancel();
    this.onSeeking?.(false);
  }

  private attempt() {
    this.tries++;
    this.begun = clock.now;
    HallConnection.reConnect();
  }

  private logIn() {
    AccountInfo.sendLoginRequest(AccountInfo.nickName);
    this.wait(PATIENCE, () => HallConnection.lose());
  }

  private onIn() {
    this.stopSeeking();
    this.wait(LASTING, () => {
      this.tries = 0;
    });
    this.askAgain();
  }

  private wait(seconds: number, run: () => void) {
    this.next?.cancel();
    this.next = this.scheduleOnce(run, seconds);
  }
}
