import type { Messages } from '~/common/net/messages';
import { decode, encode, type Fields, type Read } from '~/common/net/ProtoBuilder';
import type { Client } from './client';
import type { Player } from './players';

/** What comes back goes out under the code of the request. */
type Reply = Uint8Array | undefined;
export type Answer = (client: Client, data: Uint8Array) => Reply;

/** What a feature does when a player has come in (at each login, once that is answered) or is gone. */
interface Hooks {
  enter?(player: Player): void;
  leave?(player: Player): void;
}

export interface Feature extends Hooks {
  answers: Record<number, Answer>;
}

const answersOf =
  (...sides: number[]) =>
  (answers: Record<number, Answer>, hooks: Hooks = {}): Feature => {
    const strays = Object.keys(answers).filter((code) => !sides.includes(Number(code) >> 16));
    if (strays.length) throw new Error(`these codes come in by another connection: ${strays}`);
    return { answers, ...hooks };
  };

/** A feature of the hall: `hallAnswers({ [CMD_HALL.SIGN]: answer(…) }, { enter: (player) => push(…) })`. */
export const hallAnswers = answersOf(0x00);
/** A feature of the rooms. */
export const gameAnswers = answersOf(0x01, 0x02);

/** Answers a player: `answer('loginServer.sign.c2s.Sign', (player, request) => reply(…))`. Others hear nothing. */
export function answer<N extends keyof Messages>(name: N, handle: (player: Player, request: Read<N>) => Reply): Answer {
  return ({ player }, data) => (player && handle(player, decode(name, data))) || undefined;
}

/** Answers whoever has connected, logged in or not. */
export function answerAnyone<N extends keyof Messages>(
  name: N,
  handle: (client: Client, request: Read<N>) => Reply,
): Answer {
  return (client, data) => handle(client, decode(name, data));
}

export { encode as reply };

/** Sends a message unasked, to one player or to many; the code tells over which connection. */
export function push<N extends keyof Messages>(
  to: Player | Iterable<Player>,
  code: number,
  name: N,
  ...fields: Fields<N>
) {
  const data = encode(name, ...fields);
  // System messages have a side of their own, 0xff, and come by the hall.
  const side = code >> 16;
  for (const player of Symbol.iterator in to ? to : [to]) {
    const client = side === 1 || side === 2 ? player.game : player.hall;
    client?.send(code, data);
  }
}
