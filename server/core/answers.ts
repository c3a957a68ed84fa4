import { encodeFromServer, type FromServer, type Given, TO_SERVER, type ToServer } from '~/common/net/commands';
import { decode, type Read } from '~/common/net/ProtoBuilder';
import type { Client } from './client';
import type { Player } from './players';

/** The fields of the answer, which goes out under the code of the request; without any, nothing goes out. */
type Reply<C> = (C extends keyof FromServer ? Given<C>[0] : undefined) | undefined;

type Answers = {
  [C in keyof ToServer]?:
    | ((player: Player, request: Read<ToServer[C]>) => Reply<C>)
    // Also answers clients that have not logged in.
    | { anyone(client: Client, request: Read<ToServer[C]>): Reply<C> };
};

/** What a feature does when a player has come in (at each login, once that is answered) or is gone. */
interface Hooks {
  enter?(player: Player): void;
  leave?(player: Player): void;
}

/** Reads a client's request and writes the answer. */
export type Answer = (client: Client, data: Uint8Array) => Uint8Array | undefined;

export interface Feature extends Hooks {
  answers: Map<number, Answer>;
}

function answerTo<C extends keyof ToServer & keyof FromServer>(code: C, handler: NonNullable<Answers[C]>): Answer {
  return (client, data) => {
    const request = decode(TO_SERVER[code], data);
    const { player } = client;
    let reply: Reply<C>;
    if (typeof handler !== 'function') reply = handler.anyone(client, request);
    else if (player) reply = handler(player, request);
    // The compiler can't follow that a reply holds what its command brings.
    return reply && encodeFromServer(code, ...([reply] as unknown as Given<C>));
  };
}

const answersOf =
  (...sides: number[]) =>
  (answers: Answers, hooks: Hooks = {}): Feature => {
    const codes = Object.keys(answers).map(Number) as (keyof ToServer & keyof FromServer)[];
    const strays = codes.filter((code) => !sides.includes(code >> 16));
    if (strays.length) throw new Error(`these codes come in by another connection: ${strays}`);
    return { answers: new Map(codes.map((code) => [code, answerTo(code, answers[code]!)])), ...hooks };
  };

/** A feature of the hall: `hallAnswers({ [CMD_HALL.SIGN]: (player, request) => ({ … }) }, { enter: … })`. */
export const hallAnswers = answersOf(0x00);
/** A feature of the rooms. */
export const gameAnswers = answersOf(0x01, 0x02);

/** Sends a message unasked, to one player or to many; the code says over which connection. */
export function push<C extends keyof FromServer>(to: Player | Iterable<Player>, code: C, ...fields: Given<C>) {
  const data = encodeFromServer(code, ...fields);
  // System messages have a side of their own, 0xff, and come by the hall.
  const side = code >> 16;
  for (const player of Symbol.iterator in to ? to : [to]) {
    const client = side === 1 || side === 2 ? player.game : player.hall;
    client?.send(code, data);
  }
}
