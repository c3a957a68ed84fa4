import { bus, channel, type EventName, type Events, type Handle, type Listener, type Payload } from './events';
import { dump, log } from './log';

/** The payload of a field's event. */
export interface Change<T> {
  value: T;
}

type Setters<F> = { [K in keyof F & string as `set${Capitalize<K>}`]: (value: F[K]) => void };
type Getters<F> = { [K in keyof F & string as `get${Capitalize<K>}`]: () => F[K] };

/** What every observable target has besides its fields. */
export interface Target<F = unknown> {
  _namespace?: string;
  /** Only for the types: the fields that can be bound. */
  readonly _fields?: F;
}
type Observable<F> = F & Setters<F> & Getters<F> & Target<F> & { resetFields(): void };
export type Fields<T> = T extends { readonly _fields?: infer F } ? NonNullable<F> : never;

const capitalize = (name: string) => name.charAt(0).toUpperCase() + name.slice(1);

function warnWithoutNamespace(operation: string, target: Target, field: string) {
  if (target._namespace != null) return;
  const line = '-------------------------------------';
  log.warn(` ${line}  BindTool.${operation}() target._namespace == null ${line} ${field}`);
  if (operation === 'bind') dump(target);
}

/** The observable fields: a setter stores its value and tells every listener at once, also when nothing changed. */
export const BindTool = {
  isLog: true,

  /** Gives a target one more field, and returns its setter. */
  register(target: Target, field: string, initial: unknown) {
    warnWithoutNamespace('register', target, field);
    const holder = target as Record<string, unknown>;
    const name = capitalize(field);
    holder[field] = initial;
    holder[`get${name}`] = () => holder[field];
    const set = (value: unknown) => {
      const event = (target._namespace ?? '') + field;
      if (BindTool.isLog) log.debug('发送事件fire = ', event);
      holder[field] = value;
      channel.fire(event, { value });
    };
    holder[`set${name}`] = set;
    return set;
  },

  bind<T extends Target, K extends keyof Fields<T> & string>(
    target: T,
    field: K,
    listener: Listener<Change<Fields<T>[K]>>,
  ): Handle {
    warnWithoutNamespace('bind', target, field);
    return channel.on((target._namespace ?? '') + field, listener);
  },

  unbind(handle: Handle | null | undefined) {
    bus.off(handle);
  },

  globalBind<N extends EventName>(name: N, listener: Listener<Events[N]>): Handle {
    return bus.on(name, listener);
  },

  dispatchEvent<N extends EventName>(name: N, ...payload: Payload<N>) {
    if (BindTool.isLog) log.debug('发送全局事件 = ', name);
    bus.fire(name, ...payload);
  },
};

/** Puts back to its beginning all that is only about the player who is signed in. */
const renewals: (() => void)[] = [];

/** What the program keeps of one player: it begins anew with the next one. */
export function ofPlayer<T extends object>(defaults: () => T): T {
  const record = defaults();
  renewals.push(() => Object.assign(record, defaults()));
  return record;
}

/** Whoever signs in next sees nothing of the last player's, not even until the answers of his own come. */
export function forgetPlayer() {
  for (const renew of renewals) renew();
}

/**
 * The base class of a model that declares its fields once:
 * `class PayInfoModel extends observable('PayInfo', () => ({ price: 0 })) {}` has `price`, `setPrice` and `getPrice`.
 * The defaults come from a function, since lists are changed in place and a reset needs new ones. The fields belong to
 * the player, and go with him; what outlives him is a member of the class, or `isLasting`.
 */
export function observable<F extends object>(
  namespace: string,
  defaults: () => F,
  isLasting = false,
): new () => Observable<F> {
  class Model {
    _namespace = namespace;
    constructor() {
      this.resetFields();
      if (!isLasting) renewals.push(() => this.resetFields());
    }
    /** Back to the defaults, telling nobody; listeners stay bound. */
    resetFields() {
      for (const [field, initial] of Object.entries(defaults())) BindTool.register(this, field, initial);
    }
  }
  return Model as unknown as new () => Observable<F>;
}
