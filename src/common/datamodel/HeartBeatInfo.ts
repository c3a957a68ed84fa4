import { clock } from '~/engine/clock';
import { bus } from '~/engine/events';
import { CMD_GAME } from '../define/CMD_GAME';
import { CMD_HALL } from '../define/CMD_HALL';
import { GameConnection, HallConnection, type NetworkManager, receive } from '../net/connections';

const INTERVAL = 2;
/** The connection is dead after this many heartbeats without any message from the server. */
const MOST_UNANSWERED = 3;
/** Seconds that an answer takes at most on a line that works. */
const LONGEST_ANSWER = 1;

/** A server has to answer this many heartbeats in a row, once, before its silence means anything. */
const FIRST_ANSWERS = 2;
/** The count of heartbeats that the server has left unanswered although the line works. */
const SKIPPED = {
  /** From here on, the server's silence means nothing. */
  limit: 3,
  /** It rises no further, so that a server that answers again is trusted within minutes. */
  most: 6,
  /** Each dead line adds this. It is little, because several tunnels in a row say nothing about the server. */
  deadLine: 0.5,
  /** Subtracted while messages arrive, so that the silence of a server counts again some time after it was busy. */
  forgiven: 0.1,
};

/**
 * Sends heartbeats to a connection's server, and notices a connection that has died without an event. This works only
 * with servers that answer nearly all heartbeats: others may be silent for long on a line that works. The player must
 * also be logged in, since a busy server may be silent before that.
 */
export class HeartBeatModel {
  /** How many heartbeats the server has answered. */
  answered = 0;
  /** How many heartbeats were answered in a row on one line, until these are enough. */
  private inRow = 0;
  /** See `SKIPPED`. */
  private skipped = 0;
  /** Heartbeats since the last message, and when the first of them was sent. */
  private unanswered = 0;
  private silentSince = 0;
  /** The state at the last heartbeat: the numbers of answers, of messages and of the socket. */
  private last = { answered: 0, received: 0, attempts: 0 };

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

  /** Whether the server answers nearly all heartbeats. */
  private get isAnswering() {
    return this.inRow >= FIRST_ANSWERS && this.skipped < SKIPPED.limit;
  }

  /**
   * Whether the line seems to be silent at the moment. A longer silence doesn't count: either the connection is given up
   * then, or the server simply has nothing to say.
   */
  get isSilent() {
    const silence = clock.now - this.silentSince;
    const isWaiting = this.unanswered > 0 && this.connection.received === this.last.received;
    return isWaiting && silence > LONGEST_ANSWER && silence < MOST_UNANSWERED * INTERVAL;
  }

  private beat() {
    const { connection, last, answered } = this;
    if (!connection.isConnected()) return;
    const { received, attempts } = connection;
    const isNewLine = attempts !== last.attempts;
    if (this.inRow < FIRST_ANSWERS) this.inRow = answered > last.answered && !isNewLine ? this.inRow + 1 : 0;
    if (isNewLine || !connection.isIn) this.unanswered = 0;
    else if (received !== last.received) {
      const skipped = this.skipped + this.unanswered - (answered - last.answered) - SKIPPED.forgiven;
      this.skipped = Math.max(0, Math.min(skipped, SKIPPED.most));
      this.unanswered = 0;
    }
    this.last = { answered, received, attempts };
    if (this.isAnswering && this.unanswered >= MOST_UNANSWERED) {
      this.skipped += SKIPPED.deadLine;
      connection.lose();
      return;
    }
    if (!this.unanswered++) this.silentSince = clock.now;
    this.sendHeartBeat();
  }

  /**
   * After a sleep a connection is often dead: its server gets one heartbeat to answer. Other messages don't count, since
   * the phone may have received them before it fell asleep.
   */
  private probe() {
    const { connection, answered } = this;
    const { attempts } = connection;
    if (!this.isAnswering || !connection.isIn) return;
    this.sendHeartBeat();
    clock.after(INTERVAL, () => {
      if (this.answered === answered && connection.attempts === attempts) connection.lose();
    });
  }
}

export const HallHeartBeatInfo = new HeartBeatModel('HeartBeatInfo', HallConnection, CMD_HALL.HEART_BEAT);

export const GameHeartBeatInfo = new HeartBeatModel('GameHeartBeatInfo', GameConnection, CMD_GAME.HEART_BEAT);
