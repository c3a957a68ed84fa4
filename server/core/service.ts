import { formatCode } from '~/common/net/SocketData';
import type { Answer, Feature } from './answers';
import { Client, type Peer } from './client';

/** One of the two command servers, built from its features. */
export class Service {
  readonly answers = new Map<number, Answer>();

  constructor(
    readonly name: 'hall' | 'game',
    readonly features: Feature[],
  ) {
    for (const feature of features) {
      for (const [code, answer] of feature.answers) {
        if (this.answers.has(code)) throw new Error(`${name}: two features answer ${formatCode(code)}`);
        this.answers.set(code, answer);
      }
    }
  }

  /** Handles a new connection to this port. */
  accept(peer: Peer, port: number) {
    new Client(this, peer, port);
  }
}
