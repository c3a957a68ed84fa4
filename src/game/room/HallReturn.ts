import { AccountInfo } from '~/common/datamodel/hall/AccountInfo';
import { HallConnection, STATUS_CONNECT_FAILURE, STATUS_CONNECTED } from '~/common/net/connections';
import { Component } from '~/engine/component';

const WAIT = 0.5;

/**
 * Gets a lost connection to the hall back, without a word: its loss never interrupts the play. No feature of the room,
 * since it goes on while the player is on his way out: a hall that comes back then has to know him as well.
 */
export class HallReturn extends Component {
  override onLoad() {
    this.bind(HallConnection, 'socketStatus', ({ value }) => {
      if (value === STATUS_CONNECTED) AccountInfo.sendLoginRequest(AccountInfo.nickName);
      else if (value === STATUS_CONNECT_FAILURE) this.scheduleOnce(() => this.retry(), WAIT);
    });
  }

  private retry() {
    if (!HallConnection.isConnected()) HallConnection.reConnect();
  }
}
