import { capitalize, type Observable, observable } from '~/engine/observable';
import type { FromServer, Received } from '../net/commands';
import { GameConnection, HallConnection, type NetworkManager, receive } from '../net/connections';

/** Fields, each with the command whose last answer it contains. */
type Answers = Record<string, keyof FromServer>;
type Kept<A extends Answers> = { [F in keyof A]: Received<A[F]> | null };

/** The fields before the first answers. */
export const unanswered = <A extends Answers>(answers: A) =>
  Object.fromEntries(Object.keys(answers).map((field) => [field, null])) as Kept<A>;

const modelOf =
  (connection: NetworkManager) =>
  <A extends Answers, F extends object = object>(namespace: string, answers: A, defaults = () => ({}) as F) => {
    class Base extends (observable(namespace, () => ({ ...unanswered(answers), ...defaults() })) as new () => object) {
      init() {
        const setters = this as Record<string, unknown>;
        const receivers = Object.entries(answers).map(([field, code]) => [code, setters[`set${capitalize(field)}`]]);
        receive(connection, Object.fromEntries(receivers));
      }
    }
    return Base as unknown as new () => Observable<Kept<A> & F> & { init(): void };
  };

/**
 * The base class of a model that keeps answers of the hall: `class CatInfoModel extends hallModel('CatInfo', {
 * backCallMoney: CMD_HALL.GAME_CALLMONEY }) {}` has the observable field `backCallMoney`, which contains the last answer
 * to that command, and is null before the first. The third argument returns the defaults of other fields. An answer that
 * needs more than this is received in `init`.
 */
export const hallModel = modelOf(HallConnection);
/** The same for answers of the game server. */
export const gameModel = modelOf(GameConnection);
