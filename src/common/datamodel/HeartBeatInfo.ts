import { clock } from '~/engine/clock';
import { CMD_GAME } from '../define/CMD_GAME';
import { CMD_HALL } from '../define/CMD_HALL';
import { GameConnection, HallConnection, type NetworkManager } from '../net/connections';
import type { Messages } from '../net/messages';

const INTERVAL = 2;

/** Keeps a connection's server informed that the client is alive. The servers' replies tell nothing, so none is read. */
class HeartBeatModel {
  constructor(
    readonly _namespace: string,
    private readonly connection: NetworkManager,
    private readonly code: number,
    private readonly message: keyof Messages & `${string}.c2s.HeartBeat`,
  ) {}

  init() {
    clock.every(INTERVAL, () => {
      if (this.connection.isConnected()) this.sendHeartBeat();
    });
  }

  sendHeartBeat() {
    this.connection.send(this.code, this.message);
  }
}

export const HallHeartBeatInfo = new HeartBeatModel(
  'HeartBeatInfo',
  HallConnection,
  CMD_HALL.HEART_BEAT,
  'loginServer.heartBeat.c2s.HeartBeat',
);

export const GameHeartBeatInfo = new HeartBeatModel(
  'GameHeartBeatInfo',
  GameConnection,
  CMD_GAME.HEART_BEAT,
  'gameServer.heartBeat.c2s.HeartBeat',
);
