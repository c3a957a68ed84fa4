import { signOutElsewhere } from '~/account/signOut';
import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { PayInfo } from '~/common/datamodel/hall/PayInfo';
import { HallConnection, STATUS_CONNECT_FAILURE, STATUS_CONNECTED } from '~/common/net/connections';
import type { Timer } from '~/engine/clock';
import { Component } from '~/engine/component';

/** Seconds before the first attempt. Each further one waits twice as long, up to a limit. */
const FIRST_WAIT = 0.5;
const LONGEST_WAIT = 8;
/** Seconds that a login must hold before the next loss is a new one. */
const LASTING = 5;

/**
 * Gets a lost connection to the hall back, without a word: its loss never interrupts the play. No feature of the room,
 * since it goes on while the player is on his way out: a hall that comes back then has to know him as well.
 */
export class HallReturn extends Component {
  private wait = FIRST_WAIT;
  private lasting?: Timer;

  override onLoad() {
    this.bind(HallConnection, 'socketStatus', ({ value }) => {
      if (value === STATUS_CONNECTED) {
        AccountInfo.sendLoginRequest(AccountInfo.nickName);
        // Nobody has told him what he paid for meanwhile.
        PayInfo.sendPaymentNotifyRequest();
      } else if (value === STATUS_CONNECT_FAILURE) this.retryLater();
    });
    this.bind(AccountInfo, 'userInfoAccount', () => {
      this.lasting = this.scheduleOnce(() => {
        this.wait = FIRST_WAIT;
      }, LASTING);
    });
    this.bind(AccountInfo, 'isElsewhere', signOutElsewhere);
  }

  private retryLater() {
    this.lasting?.cancel();
    this.scheduleOnce(() => {
      if (!HallConnection.isConnected()) HallConnection.reConnect();
    }, this.wait);
    this.wait = Math.min(2 * this.wait, LONGEST_WAIT);
  }
}
