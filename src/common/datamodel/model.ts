import { capitalize, type Observable, observable } from '~/engine/observable';
import type { FromServer, Received } from '../net/commands';
import { GameConnection, HallConnection, type NetworkManager, receive } from '../net/connections';

/** Fields, each with the command whose last answer it contains. */
type Answers = Record<string, keyof FromServer>;
type Kept<A extends Answers> = { [F in keyof A]: Received<A[F]> };

/** The fields before the first answers. */
export const unanswered = <A extends Answers>(answers: A) =>
  Object.fromEntries(Object.keys(answers).map((field) => [field, null])) as { [F in keyof A]: Received<A[F]> | null };

const modelOf =
  (connection: NetworkManager) =>
  <A extends Answers, F extends object = object>(
    namespace: string,
    answers: A,
    defaults = () => ({}) as F & Partial<Kept<A>>,
  ) => {
    class Base extends (observable(namespace, () => ({ ...unanswered(answers), ...defaults() })) as new () => object) {
      init() {
        const setters = this as Record<string, unknown>;
        const receivers = Object.entries(answers).map(([field, code]) => [code, setters[`set${capitalize(field)}`]]);
        receive(connection, Object.fromEntries(receivers));
      }
    }
    /** An answer with a default is never null. */
    type Fields = Omit<F, keyof A> & { [K in keyof A]: Received<A[K]> | (K extends keyof F ? never : null) };
    return Base as unknown as new () => Observable<Fields> & { init(): void };
  };

/**
 * The base class of a model that keeps answers of the hall: `class CatInfoModel extends hallModel('CatInfo', {
 * backCallMoney: CMD_HALL.GAME_CALLMONEY }) {}` has the observable field `backCallMoney`, which contains the last answer
 * to that command. The third argument returns the defaults of the fields; an answer without one is null at first. An
 * answer that needs more than this is received in `init`.
 */
export const hallModel = modelOf(HallConnection);
/** The same for answers of the game server. */
export const gameModel = modelOf(GameConnection);
