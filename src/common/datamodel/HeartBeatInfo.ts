import { clock } from '~/engine/clock';
import { bus } from '~/engine/events';
import { CMD_GAME } from '../define/CMD_GAME';
import { CMD_HALL } from '../define/CMD_HALL';
import { GameConnection, HallConnection, type NetworkManager, receive } from '../net/connections';

const INTERVAL = 2;
/** The connection is dead after this many heartbeats without any message from the server. */
const MOST_UNANSWERED = 3;

/**
 * Sends heartbeats to a connection's server, and notices a connection that has died without an event. Only servers that
 * answer heartbeats are checked.
 */
class HeartBeatModel {
  /** How many heartbeats the server has answered. */
  answered = 0;
  /** Heartbeats since the last message, and the number of messages at that time. */
  private unanswered = 0;
  private received = 0;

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
    if (connection.received !== this.received) this.unanswered = 0;
    this.received = connection.received;
    if (this.answered && this.unanswered === MOST_UNANSWERED) {
      this.unanswered = 0;
      connection.lose();
    } else {
      this.unanswered++;
      this.sendHeartBeat();
    }
  }
}

export const HallHeartBeatInfo = new HeartBeatModel('HeartBeatInfo', HallConnection, CMD_HALL.HEART_BEAT);

export const GameHeartBeatInfo = new HeartBeatModel('GameHeartBeatInfo', GameConnection, CMD_GAME.HEART_BEAT);
