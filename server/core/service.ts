import { formatCode } from '~/common/net/SocketData';
import type { Answer, Feature } from './answers';
import { Client, type Peer } from './client';

/** One of the two command servers: the features that make it up. */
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

  /** Takes in a client that came by this port. */
  accept(peer: Peer, port: number) {
    new Client(this, peer, port);
  }
}
