import { clock } from '~/engine/clock';
import { bus } from '~/engine/events';
import { CMD_GAME } from '../define/CMD_GAME';
import { CMD_HALL } from '../define/CMD_HALL';
import { GameConnection, HallConnection, type NetworkManager, receive } from '../net/connections';

const INTERVAL = 2;
/** So many heartbeats without any sign of the server, and the connection is dead. */
const MOST_UNHEARD = 3;

/**
 * Keeps a connection's server informed that the client is alive, and notices when the server no longer is: a network can
 * go without a word. Only a server that answers heartbeats can be missed.
 */
class HeartBeatModel {
  /** Heartbeats that the server has answered. */
  answered = 0;
  /** Heartbeats since the last message, and how many messages there were by then. */
  private unheard = 0;
  private heard = 0;

  constructor(
    readonly _namespace: string,
    private readonly connection: NetworkManager,
    private readonly code: typeof CMD_HALL.HEART_BEAT | typeof CMD_GAME.HEART_BEAT,
  ) {}

  init() {
    const { connection, code } = this;
    receive(connection, {
      [code]: () => {
        this.answered++;
      },
    });
    clock.every(INTERVAL, () => this.beat());
    bus.on('onOffline', () => connection.lose());
  }

  sendHeartBeat() {
    this.connection.send(this.code);
  }

  private beat() {
    const { connection } = this;
    if (!connection.isConnected()) return;
    if (connection.heard !== this.heard) this.unheard = 0;
    this.heard = connection.heard;
    if (this.answered && this.unheard === MOST_UNHEARD) {
      this.unheard = 0;
      connection.lose();
    } else {
      this.unheard++;
      this.sendHeartBeat();
    }
  }
}

export const HallHeartBeatInfo = new HeartBeatModel('HeartBeatInfo', HallConnection, CMD_HALL.HEART_BEAT);

export const GameHeartBeatInfo = new HeartBeatModel('GameHeartBeatInfo', GameConnection, CMD_GAME.HEART_BEAT);
