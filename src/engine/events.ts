import { clock } from './clock';
import { attempt } from './log';

export type Listener<T = unknown> = (payload: T) => void;

/**
 * What flies on the bus, by name, with its payload (`undefined` without one). Whoever sends an event declares it beside
 * the code that does: `declare module '~/engine/events' { interface Events { moved: Point } }`.
 */
export interface Events {
  /** The page was left, and is back. */
  onHideGame: undefined;
  onShowGame: undefined;
  /** The player was away for so long, and is back: what he can have missed is asked again. */
  onReturn: { seconds: number };
  /** The device has lost its network. */
  onOffline: undefined;
}
export type EventName = keyof Events;
export type Payload<N extends EventName> = Events[N] extends undefined ? [] : [payload: Events[N]];

/** One registration on the bus; it serves only to release that registration. */
export interface Handle {
  readonly name: string;
  readonly listener: Listener<never>;
  live: boolean;
}

/** Named events, delivered at once and in the order of binding. */
class Channel {
  private readonly listeners = new Map<string, Handle[]>();

  on<T>(name: string, listener: Listener<T>): Handle {
    const handle: Handle = { name, listener, live: true };
    // A new list for each change: a delivery under way keeps the one it began with.
    this.listeners.set(name, [...(this.listeners.get(name) ?? []), handle]);
    return handle;
  }

  off(handle: Handle | null | undefined) {
    if (!handle?.live) return;
    handle.live = false;
    const rest = this.listeners.get(handle.name)!.filter((one) => one !== handle);
    if (rest.length) this.listeners.set(handle.name, rest);
    else this.listeners.delete(handle.name);
  }

  /** Calls every listener now; one that throws is logged and costs the others nothing. */
  fire(name: string, payload?: unknown) {
    for (const handle of this.listeners.get(name) ?? []) {
      if (handle.live) attempt(`listener of "${name}"`, () => (handle.listener as Listener)(payload));
    }
  }

  /** The same delivery, once the current chain of calls has returned. */
  fireLater(name: string, payload?: unknown) {
    clock.after(0, () => this.fire(name, payload));
  }

  /** How many listeners are bound, over all names: what leaves with a scene must leave this too. */
  get size() {
    let count = 0;
    for (const list of this.listeners.values()) count += list.length;
    return count;
  }
}
/** The bus as observable fields use it: their events have names that are put together as the program runs. */
export const channel = new Channel();

/** The event bus. */
export const bus: {
  on<N extends EventName>(name: N, listener: Listener<Events[N]>): Handle;
  off(handle: Handle | null | undefined): void;
  fire<N extends EventName>(name: N, ...payload: Payload<N>): void;
  fireLater<N extends EventName>(name: N, ...payload: Payload<N>): void;
  readonly size: number;
} = channel;
