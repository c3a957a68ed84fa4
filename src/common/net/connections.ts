import { log } from '~/engine/log';
import { observable } from '~/engine/observable';
import { CMD_HALL } from '../define/CMD_HALL';
import { serverTime } from '../tool/serverTime';
import { ALSO_TO_SERVER, FROM_SERVER, type FromServer, type Received, TO_SERVER, type ToServer } from './commands';
import { NetworkSocket, type SocketStatus, STATUS_CLOSED, STATUS_CONNECTED, STATUS_CONNECTING } from './NetworkSocket';
import { decode, encode, type SendArguments } from './ProtoBuilder';
import { logFailure, logStray } from './SocketData';

export { STATUS_CLOSED, STATUS_CONNECTED, STATUS_CONNECTING };
export const STATUS_CONNECT_FAILURE = 'SOCKET_STATUS_CONNECT_FAILURE';

/** A receiver of commands: a data model. */
interface CmdListener {
  onReceiveCmdResponse(code: number, data: Uint8Array): void;
}

/** The receiver of each code. The codes of both servers differ in their first byte, so one table is enough. */
const listeners = new Map<number, CmdListener>();

/** This answer has no receiver: its data also arrives in another message. */
const IGNORED: number[] = [CMD_HALL.Hall_YUSHI_AND_DANTOU_EXCHANGE];

/** A connection to a server. It never reconnects by itself: scenes follow `socketStatus` and decide. */
export class NetworkManager extends observable(
  '',
  () => ({
    socketStatus: STATUS_CLOSED as SocketStatus | typeof STATUS_CONNECT_FAILURE,
  }),
  true,
) {
  /** True from when the socket opens until the next attempt, a loss or `closeConnect`. */
  _isConnected = false;
  _lastServerIP = '';
  _lastServerPort = 0;
  /** The number of the socket over which the player is logged in. */
  private _knownOn = 0;
  private readonly _networkSocket: NetworkSocket;

  constructor(name: string) {
    super();
    this._namespace = name;
    this._networkSocket = new NetworkSocket(
      name,
      (code, data) => this.onNetworkSocketReceiveData(code, data),
      (status) => this.onSocketStatus(status),
    );
  }

  /** Sets `socketStatus` to the result; at once if this server is already connected. */
  connectServer(serverIP: string, serverPort: number) {
    if (this._isConnected) {
      if (serverIP === this._lastServerIP && serverPort === this._lastServerPort) {
        this.setSocketStatus(STATUS_CONNECTED);
        return;
      }
      this.closeConnect();
    }
    this._lastServerIP = serverIP;
    this._lastServerPort = serverPort;
    this._networkSocket.connect(serverIP, serverPort);
  }

  /** Connects to the last server again. */
  reConnect() {
    this._networkSocket.reConnect();
  }

  /** Closes the connection without changing `socketStatus`. */
  closeConnect() {
    this._isConnected = false;
    log.debug(`socket closeConnect ${this._namespace}`);
    this._networkSocket.closeSocket();
  }

  /** Treats an open connection as lost, even if its socket is still open. */
  lose() {
    if (this._isConnected) this._networkSocket.setSocketStatus(STATUS_CLOSED);
  }

  /** The number of messages received. While it grows, the server is alive. */
  get received() {
    return this._networkSocket.received;
  }

  /** The number of sockets opened. */
  get attempts() {
    return this._networkSocket.attempts;
  }

  /** Called when the server has accepted the player's login, which counts for the current socket only. */
  confirmLogin() {
    this._knownOn = this.attempts;
  }

  /** Whether the player is logged in; an open socket is not enough. */
  get isIn() {
    return this.isConnected() && this._knownOn === this.attempts;
  }

  /** The number of sockets opened since the player was last logged in. */
  get retries() {
    return this.attempts - this._knownOn;
  }

  isConnected() {
    return this._networkSocket.getCurSocketStatus();
  }

  /** Sends a command with the fields of its message. Without an open socket it is dropped. */
  send<C extends keyof ToServer>(code: C, ...fields: SendArguments<ToServer[C]>) {
    this.sendCmd(code, encode(TO_SERVER[code], ...fields));
  }

  /** Sends the other message of a command that has two. */
  sendOther<C extends keyof typeof ALSO_TO_SERVER>(code: C, ...fields: SendArguments<(typeof ALSO_TO_SERVER)[C]>) {
    this.sendCmd(code, encode(ALSO_TO_SERVER[code], ...fields));
  }

  sendCmd(code: number | undefined, data: Uint8Array) {
    this._networkSocket.send(code ?? 0, data);
  }

  /** Sets the only receiver of a code, and replaces an earlier one. */
  registerCmdReceiveNotify(code: number, listener: CmdListener) {
    listeners.set(code, listener);
  }

  /** A receiver that fails doesn't stop other commands. The log contains the code, never the data. */
  onNetworkSocketReceiveData(code: number, data: Uint8Array) {
    const listener = listeners.get(code);
    if (!listener && !IGNORED.includes(code)) logStray(this._namespace!, code);
    try {
      listener?.onReceiveCmdResponse(code, data);
    } catch (error) {
      logFailure(code, error);
    }
  }

  onSocketStatus(status: SocketStatus) {
    log.debug(`newworkManager onSocketStatus = ${this._namespace} ${status}`);
    this._isConnected = status === STATUS_CONNECTED;
    if (status === STATUS_CLOSED) {
      this.closeConnect();
      this.setSocketStatus(STATUS_CONNECT_FAILURE);
    } else this.setSocketStatus(status);
  }

  // For callers outside the game: the phone app, host pages and the console

  unregisterCmdReceiveNotify(code: number) {
    listeners.delete(code);
  }
}

export const HallConnection = new NetworkManager('HallConnection');
export const GameConnection = new NetworkManager('GameConnection');

const sender =
  (connection: NetworkManager) =>
  <C extends keyof ToServer>(code: C, ...fields: SendArguments<ToServer[C]>) =>
  () =>
    connection.send(code, ...fields);

/** Creates a method that sends a message without fields: `sendSignRequest = toHall(CMD_HALL.SIGN)`. */
export const toHall = sender(HallConnection);
export const toGame = sender(GameConnection);

/** Messages with one of these fields contain the server's time. */
interface ServerClock {
  nowTime?: number;
  curTime?: number;
}

type Receivers = { [C in keyof FromServer]?: (message: Received<C>, code: C) => void };

/** Sets the receivers of commands: `receive(HallConnection, { [CMD_HALL.SIGN]: (answer) => … })`. */
export function receive(connection: NetworkManager, receivers: Receivers) {
  const listener: CmdListener = {
    onReceiveCmdResponse(code, data) {
      const name = FROM_SERVER[code as keyof FromServer];
      const message = name ? decode(name, data) : undefined;
      const { nowTime, curTime } = (message ?? {}) as ServerClock;
      serverTime.learn(nowTime || curTime);
      const handle = receivers[code as keyof FromServer] as (message: unknown, code: number) => void;
      handle(message, code);
    },
  };
  for (const code of Object.keys(receivers)) connection.registerCmdReceiveNotify(Number(code), listener);
}
