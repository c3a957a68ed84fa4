import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallConnection, STATUS_CONNECT_FAILURE, STATUS_CONNECTED } from '~/common/net/connections';
import { onNewDay } from '~/common/ui/newDay';
import { clock, type Timer } from '~/engine/clock';
import { Component } from '~/engine/component';
import { presence } from '~/engine/presence';
import { signOutElsewhere } from './signOut';

/** Seconds that the hall may take to let the player in. */
const PATIENCE = 5;
/** Seconds that a login must hold, or the next loss is one more failed attempt. */
const LASTING = 5;
/** Whoever only looked at something else for so many seconds has missed nothing. */
const GLANCE = 3;

/**
 * Keeps the player signed in to the hall for as long as a scene stands: gets a lost connection back, signs in again, and
 * asks anew what he can have missed. That is the same after each absence, be it of the connection or his own, and with each
 * new day.
 */
export abstract class HallLink extends Component {
  /** Attempts since a login has last held, and when the last one began. */
  private tries = 0;
  private begun = 0;
  /** The next attempt, the end of one that leads nowhere, or the moment from which a login counts. */
  private next?: Timer;

  constructor(
    private readonly askAgain: () => void,
    private readonly mostTries = Number.POSITIVE_INFINITY,
  ) {
    super();
  }

  /** Seconds from the beginning of one attempt to the next, by how many there were. */
  protected abstract pauseAfter(tries: number): number;
  /** After the last attempt. */
  protected giveUp?(): void;
  /** Runs with each loss, and when the player is in again. */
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
    // It may have been lost before this scene came.
    if (this.isLost) this.seek();
  }

  /** The hall knew the player, and does so no more. */
  private get isLost() {
    return AccountInfo.userInfoAccount !== null && !AccountInfo.isIn;
  }

  /** What was tried behind the player's back does not count. */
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
