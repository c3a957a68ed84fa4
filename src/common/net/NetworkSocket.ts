import { settings } from '~/config/settings';
import { clock, type Timer } from '~/engine/clock';
import { log } from '~/engine/log';
import { ports, type Socket } from '~/engine/ports';
import { presence } from '~/engine/presence';
import { type Deliver, mappedBuffer, splitMessage } from './SocketData';

export const STATUS_CONNECTING = 'SOCKET_STATUS_CONNECTING';
export const STATUS_CONNECTED = 'SOCKET_STATUS_CONNECTED';
export const STATUS_CLOSED = 'SOCKET_STATUS_CLOSED';

/**
 * Seconds until an attempt to connect counts as failed, since a dead line reports no error. Each one that takes too
 * long gives the next one more time, so that a slow line connects in the end.
 */
const TIMEOUT = { first: 8, more: 4, most: 20 };

export type SocketStatus = typeof STATUS_CONNECTING | typeof STATUS_CONNECTED | typeof STATUS_CLOSED;

/** The socket of a connection, replaced at each attempt. Only the latest one reports events. */
export class NetworkSocket {
  ip = '';
  port = 0;
  /** The number of messages received, including ignored ones. */
  received = 0;
  /** The number of sockets opened. */
  attempts = 0;
  private _sock: Socket | null = null;
  private _socketStatus: SocketStatus = STATUS_CLOSED;
  private attempt?: Timer;
  private timeout = TIMEOUT.first;

  constructor(
    private readonly _heirName: string,
    private readonly onData: Deliver,
    private readonly onStatus: (status: SocketStatus) => void,
  ) {}

  connect(ip: string, port: number) {
    log.debug(`NetworkSocket connect() ip = ${ip} port = ${port}`);
    this.ip = ip;
    this.port = port;
    this.reConnect();
  }

  reConnect() {
    this.attempts++;
    this.setSocketStatus(STATUS_CONNECTING);
    this.closeSocket();
    const socket = ports.openSocket(`${settings.socketScheme}://${this.ip}:${this.port}`);
    this._sock = socket;
    this.attempt = clock.after(this.timeout, () => {
      // A hidden page's failed attempt doesn't make the player wait longer.
      if (!presence.isHidden) this.timeout = Math.min(this.timeout + TIMEOUT.more, TIMEOUT.most);
      this.report('silence', STATUS_CLOSED);
    });
    socket.onopen = () => {
      this.attempt?.cancel();
      this.timeout = TIMEOUT.first;
      this.report('open', STATUS_CONNECTED);
    };
    socket.onclose = () => this.report('close', STATUS_CLOSED);
    socket.onerror = () => this.report('error', STATUS_CLOSED);
    socket.onmessage = (message) => this.receive(message);
  }

  closeSocket() {
    const socket = this._sock;
    if (!socket) return;
    this._sock = null;
    this.attempt?.cancel();
    // Removes the handlers first, so that the close event after an error isn't counted as a second loss.
    socket.onopen = socket.onclose = socket.onerror = socket.onmessage = null;
    socket.close();
  }

  /** Whether the socket is open. */
  getCurSocketStatus() {
    return this._sock !== null && this._socketStatus === STATUS_CONNECTED;
  }

  send(code: number, data: Uint8Array) {
    if (this.getCurSocketStatus()) {
      const frame = mappedBuffer(code, data);
      if (frame) this._sock!.send(frame);
      return;
    }
    // While connecting, only this frame is lost. Otherwise a room that keeps firing would end every attempt.
    if (this._sock || this._socketStatus === STATUS_CLOSED) return;
    log.debug(`${this._heirName}: send without an open socket`);
    this.setSocketStatus(STATUS_CLOSED);
  }

  setSocketStatus(status: SocketStatus) {
    this._socketStatus = status;
    this.onStatus(status);
  }

  private report(event: string, status: SocketStatus) {
    presence.wake();
    log.debug(`${this._heirName} socket ${event}`);
    this.setSocketStatus(status);
  }

  private receive(message: Uint8Array) {
    presence.wake();
    this.received++;
    splitMessage(message, this.onData);
  }
}
