import { bus, channel, type EventName, type Events, type Handle, type Listener, type Payload } from './events';
import { dump, log } from './log';

/** The payload of a field's event. */
export interface Change<T> {
  value: T;
}

type Setters<F> = { [K in keyof F & string as `set${Capitalize<K>}`]: (value: F[K]) => void };
type Getters<F> = { [K in keyof F & string as `get${Capitalize<K>}`]: () => F[K] };

/** The members of every model beside its observable fields. */
export interface Model<F = unknown> {
  _namespace?: string;
  /** Exists only for the types: the fields that can be bound. */
  readonly _fields?: F;
}
export type Observable<F> = F & Setters<F> & Getters<F> & Model<F> & { resetFields(): void };
/** The observable fields of a model. */
export type Fields<T> = T extends { readonly _fields?: infer F } ? NonNullable<F> : never;

export const capitalize = (name: string) => name.charAt(0).toUpperCase() + name.slice(1);

function warnWithoutNamespace(operation: string, target: Model, field: string) {
  if (target._namespace != null) return;
  const line = '-------------------------------------';
  log.warn(` ${line}  BindTool.${operation}() target._namespace == null ${line} ${field}`);
  if (operation === 'bind') dump(target);
}

/** Observable fields: a setter stores the value and calls every listener at once, even if the value is the same. */
export const BindTool = {
  isLog: true,

  /** Adds a field to a target and returns its setter. */
  register(target: Model, field: string, initial: unknown) {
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

  bind<T extends Model, K extends keyof Fields<T> & string>(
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

  // For callers outside the game, which uses `bus`

  globalBind<N extends EventName>(name: N, listener: Listener<Events[N]>): Handle {
    return bus.on(name, listener);
  },

  dispatchEvent<N extends EventName>(name: N, ...payload: Payload<N>) {
    if (BindTool.isLog) log.debug('发送全局事件 = ', name);
    bus.fire(name, ...payload);
  },
};

/** Each resets some data of the signed-in player. */
const resets: (() => void)[] = [];

/** Makes a record that belongs to the signed-in player: `forgetPlayer` resets it to the defaults. */
export function ofPlayer<T extends object>(defaults: () => T): T {
  const record = defaults();
  resets.push(() => Object.assign(record, defaults()));
  return record;
}

/** Resets everything that belongs to the signed-in player, so that the next one never sees old data. */
export function forgetPlayer() {
  for (const reset of resets) reset();
}

/**
 * The base class of a model with observable fields:
 * `class PayInfoModel extends observable('PayInfo', () => ({ price: 0 })) {}` has `price`, `setPrice` and `getPrice`.
 * The defaults come from a function, since lists are changed in place and a reset needs new ones. The fields belong to
 * the signed-in player and are reset with him, unless the model `isLasting`.
 */
export function observable<F extends object>(
  namespace: string,
  defaults: () => F,
  isLasting = false,
): new () => Observable<F> {
  class Base {
    _namespace = namespace;
    constructor() {
      this.resetFields();
      if (!isLasting) resets.push(() => this.resetFields());
    }
    /** Sets the defaults without calling the listeners, which stay bound. */
    resetFields() {
      for (const [field, initial] of Object.entries(defaults())) BindTool.register(this, field, initial);
    }
  }
  return Base as unknown as new () => Observable<F>;
}
