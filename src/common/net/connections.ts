import { log } from '~/engine/log';
import { observable } from '~/engine/observable';
import { CMD_HALL } from '../define/CMD_HALL';
import { serverTime } from '../tool/serverTime';
import { ALSO_TO_SERVER, FROM_SERVER, type FromServer, type Received, TO_SERVER, type ToServer } from './commands';
import { NetworkSocket, type SocketStatus, STATUS_CLOSED, STATUS_CONNECTED, STATUS_CONNECTING } from './NetworkSocket';
import { decode, encode, type Fields } from './ProtoBuilder';
import { logFailure, logStray } from './SocketData';

export { STATUS_CLOSED, STATUS_CONNECTED, STATUS_CONNECTING };
export const STATUS_CONNECT_FAILURE = 'SOCKET_STATUS_CONNECT_FAILURE';

/** Whoever receives commands: a data model. */
interface CmdListener {
  onReceiveCmdResponse(code: number, data: Uint8Array): void;
}

/** The receiver of each code. The side byte keeps both servers' codes apart, so one table serves both. */
const listeners = new Map<number, CmdListener>();

/** This answer tells nobody anything: what it brings comes in a message of its own as well. */
const UNHEARD: number[] = [CMD_HALL.Hall_YUSHI_AND_DANTOU_EXCHANGE];

/** A connection to a server. It never retries by itself: the scenes watch `socketStatus` and decide. */
export class NetworkManager extends observable(
  '',
  () => ({
    socketStatus: STATUS_CLOSED as SocketStatus | typeof STATUS_CONNECT_FAILURE,
  }),
  true,
) {
  /** From the open socket to the next attempt, loss or `closeConnect`. */
  _isConnected = false;
  _lastServerIP = '';
  _lastServerPort = 0;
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

  /** The outcome arrives in `socketStatus`: at once when this is already the server. */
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

  /** Tries the last server again. */
  reConnect() {
    this._networkSocket.reConnect();
  }

  /** Closes without telling: `socketStatus` keeps its value. */
  closeConnect() {
    this._isConnected = false;
    log.debug(`socket closeConnect ${this._namespace}`);
    this._networkSocket.closeSocket();
  }

  /** Takes an open connection for lost, whatever its socket says. */
  lose() {
    if (this._isConnected) this._networkSocket.setSocketStatus(STATUS_CLOSED);
  }

  /** Messages that have come so far: as long as there are more of them, the server is there. */
  get heard() {
    return this._networkSocket.heard;
  }

  /** Sockets so far: what held on an earlier one has to be said again. */
  get attempts() {
    return this._networkSocket.attempts;
  }

  isConnected() {
    return this._networkSocket.getCurSocketStatus();
  }

  /** Sends a command with the fields of its message, or drops it when there is no open socket. */
  send<C extends keyof ToServer>(code: C, ...fields: Fields<ToServer[C]>) {
    this.sendCmd(code, encode(TO_SERVER[code], ...fields));
  }

  /** Sends the other request that the command can carry. */
  sendOther<C extends keyof typeof ALSO_TO_SERVER>(code: C, ...fields: Fields<(typeof ALSO_TO_SERVER)[C]>) {
    this.sendCmd(code, encode(ALSO_TO_SERVER[code], ...fields));
  }

  sendCmd(code: number | undefined, data: Uint8Array) {
    this._networkSocket.send(code ?? 0, data);
  }

  /** Makes the listener the one receiver of the code, in place of an earlier one. */
  registerCmdReceiveNotify(code: number, listener: CmdListener) {
    listeners.set(code, listener);
  }

  unregisterCmdReceiveNotify(code: number) {
    listeners.delete(code);
  }

  /** A listener that fails costs this command only. The log has its code, never the payload. */
  onNetworkSocketReceiveData(code: number, data: Uint8Array) {
    const listener = listeners.get(code);
    if (!listener && !UNHEARD.includes(code)) logStray(this._namespace!, code);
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
}

export const HallConnection = new NetworkManager('HallConnection');
export const GameConnection = new NetworkManager('GameConnection');

const sender =
  (connection: NetworkManager) =>
  <C extends keyof ToServer>(code: C, ...fields: Fields<ToServer[C]>) =>
  () =>
    connection.send(code, ...fields);

/** Makes a method that always sends the same: `sendSignRequest = toHall(CMD_HALL.SIGN)`. */
export const toHall = sender(HallConnection);
export const toGame = sender(GameConnection);

/** A server says what time it is there under one of these names. */
interface ServerClock {
  nowTime?: number;
  curTime?: number;
}

type Receivers = { [C in keyof FromServer]?: (message: Received<C>, code: C) => void };

/** Makes a model the receiver of commands: `receive(HallConnection, { [CMD_HALL.SIGN]: (answer) => … })`. */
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
