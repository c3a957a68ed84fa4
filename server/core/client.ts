import { isSigned, logFailure, logStray, mappedBuffer, splitMessage } from '~/common/net/SocketData';
import { attempt } from '~/engine/log';
import type { Player } from './players';
import type { Service } from './service';

/** The client's side of a connection, over a real socket or a simulated one. */
export interface Peer {
  onMessage: ((bytes: Uint8Array) => void) | null;
  onClose: (() => void) | null;
  send(bytes: Uint8Array): void;
  close(): void;
}

/** One connection of a client. `player` is null until the login. */
export class Client {
  player: Player | null = null;

  constructor(
    private readonly service: Service,
    private readonly peer: Peer,
    /** The port that the client connected to: each room has its own. */
    readonly port: number,
  ) {
    peer.onMessage = (bytes) => splitMessage(bytes, (code, data) => this.receive(code, data), isSigned);
    peer.onClose = () => this.leave();
  }

  send(code: number, data: Uint8Array) {
    const frame = mappedBuffer(code, data);
    if (frame) this.peer.send(frame);
  }

  /**
   * Makes this the player's only connection to the service, after the answer to his login. An older connection stays
   * open, but without a player: if it were closed, that client would reconnect and take the player back.
   */
  admit(player: Player) {
    const { name, features } = this.service;
    if (this.player !== player) {
      this.leave();
      player[name]?.leave();
    }
    this.player = player;
    player[name] = this;
    for (const feature of features) feature.enter?.(player);
  }

  close() {
    this.leave();
    this.peer.close();
  }

  /** A command that fails doesn't stop the others. */
  private receive(code: number, data: Uint8Array) {
    const answer = this.service.answers.get(code);
    if (!answer) logStray(`practice ${this.service.name}`, code);
    try {
      const reply = answer?.(this, data);
      if (reply) this.send(code, reply);
    } catch (error) {
      logFailure(code, error);
    }
  }

  private leave() {
    const { player, service } = this;
    if (!player) return;
    this.player = null;
    player[service.name] = null;
    // Called when a socket closes, where nothing else would catch an error.
    for (const feature of service.features) attempt('leaving', () => feature.leave?.(player));
  }
}
