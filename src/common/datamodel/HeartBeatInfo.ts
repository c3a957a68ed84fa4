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
 * answer heartbeats are checked, and only once the player is logged in: a busy server may be silent before that.
 */
class HeartBeatModel {
  /** How many heartbeats the server has answered. */
  answered = 0;
  /** Heartbeats since the last message, the number of messages at that time, and the socket that they came over. */
  private unanswered = 0;
  private received = 0;
  private socket = 0;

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
    bus.on('onReturn', ({ slept }) => slept && this.probe());
  }

  sendHeartBeat() {
    this.connection.send(this.code);
  }

  private beat() {
    const { connection } = this;
    if (!connection.isConnected()) return;
    const { received, attempts } = connection;
    if (received !== this.received || attempts !== this.socket || !connection.isIn) this.unanswered = 0;
    this.received = received;
    this.socket = attempts;
    if (this.answered && this.unanswered === MOST_UNANSWERED) connection.lose();
    else {
      this.unanswered++;
      this.sendHeartBeat();
    }
  }

  /**
   * After a sleep a connection is often dead: its server gets one heartbeat to answer. Other messages don't count, since
   * the phone may have received them before it fell asleep.
   */
  private probe() {
    const { connection, answered } = this;
    const { attempts } = connection;
    if (!answered || !connection.isIn) return;
    this.sendHeartBeat();
    clock.after(INTERVAL, () => {
      if (this.answered === answered && connection.attempts === attempts) connection.lose();
    });
  }
}

export const HallHeartBeatInfo = new HeartBeatModel('HeartBeatInfo', HallConnection, CMD_HALL.HEART_BEAT);

export const GameHeartBeatInfo = new HeartBeatModel('GameHeartBeatInfo', GameConnection, CMD_GAME.HEART_BEAT);
