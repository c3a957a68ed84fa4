import { encodeFromServer, type FromServer, type Given, TO_SERVER, type ToServer } from '~/common/net/commands';
import { decode, type Read } from '~/common/net/ProtoBuilder';
import type { Client } from './client';
import type { Player } from './players';

/** The fields of the answer, sent with the code of the request. `undefined` sends no answer. */
type Reply<C> = (C extends keyof FromServer ? Given<C>[0] : undefined) | undefined;

type Answers = {
  [C in keyof ToServer]?:
    | ((player: Player, request: Read<ToServer[C]>) => Reply<C>)
    // `anyone` also answers clients that have not logged in.
    | { anyone(client: Client, request: Read<ToServer[C]>): Reply<C> };
};

/** Called when a player has logged in (at each login, after its answer) and when his connection is gone. */
interface Hooks {
  enter?(player: Player): void;
  leave?(player: Player): void;
}

/** Decodes a client's request and encodes the answer. */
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
    // The compiler can't see that the reply has the type of this code.
    return reply && encodeFromServer(code, ...([reply] as unknown as Given<C>));
  };
}

const answersOf =
  (...sides: number[]) =>
  (answers: Answers, hooks: Hooks = {}): Feature => {
    const codes = Object.keys(answers).map(Number) as (keyof ToServer & keyof FromServer)[];
    const strays = codes.filter((code) => !sides.includes(code >> 16));
    if (strays.length) throw new Error(`these codes belong to the other server: ${strays}`);
    return { answers: new Map(codes.map((code) => [code, answerTo(code, answers[code]!)])), ...hooks };
  };

/** A feature's answers in the hall: `hallAnswers({ [CMD_HALL.SIGN]: (player, request) => ({ … }) }, { enter: … })`. */
export const hallAnswers = answersOf(0x00);
/** The same for the rooms. */
export const gameAnswers = answersOf(0x01, 0x02);

/** Sends a message to one player or many, without a request. The code decides which connection it takes. */
export function push<C extends keyof FromServer>(to: Player | Iterable<Player>, code: C, ...fields: Given<C>) {
  const data = encodeFromServer(code, ...fields);
  // System messages (0xff) go through the hall.
  const side = code >> 16;
  for (const player of Symbol.iterator in to ? to : [to]) {
    const client = side === 1 || side === 2 ? player.game : player.hall;
    client?.send(code, data);
  }
}
