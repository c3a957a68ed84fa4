import { clock } from './clock';
import { attempt } from './log';

export type Listener<T = unknown> = (payload: T) => void;

/**
 * Each event with its payload (`undefined` if there is none). An event is declared beside the code that sends it:
 * `declare module '~/engine/events' { interface Events { moved: Point } }`.
 */
export interface Events {
  /** The player leaves the page or the app, and comes back. */
  onHideGame: undefined;
  onShowGame: undefined;
  /**
   * The player is back after these seconds: data that may have changed is requested again. For `slept` of them the
   * program stood still.
   */
  onReturn: { seconds: number; slept: number };
  /** The device has lost its network. */
  onOffline: undefined;
}
export type EventName = keyof Events;
export type Payload<N extends EventName> = Events[N] extends undefined ? [] : [payload: Events[N]];

/** A listener on the bus. `off` takes this to remove it. */
export interface Handle {
  readonly name: string;
  readonly listener: Listener<never>;
  live: boolean;
}

/** Calls the listeners of named events at once, in the order in which they were added. */
class Channel {
  private readonly listeners = new Map<string, Handle[]>();

  on<T>(name: string, listener: Listener<T>): Handle {
    const handle: Handle = { name, listener, live: true };
    // Each change makes a new list, so that a `fire` that is still running keeps its own.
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

  /** Calls every listener now. If one throws, the error is logged and the next one runs. */
  fire(name: string, payload?: unknown) {
    for (const handle of this.listeners.get(name) ?? []) {
      if (handle.live) attempt(`listener of "${name}"`, () => (handle.listener as Listener)(payload));
    }
  }

  /** The same, once the current calls have returned. */
  fireLater(name: string, payload?: unknown) {
    clock.after(0, () => this.fire(name, payload));
  }

  /** How many listeners there are in all. Tests check that a scene leaves none behind. */
  get size() {
    let count = 0;
    for (const list of this.listeners.values()) count += list.length;
    return count;
  }
}
/** The bus without types, for observable fields: the names of their events are made at run time. */
export const channel = new Channel();

/** The event bus, typed by `Events`. */
export const bus: {
  on<N extends EventName>(name: N, listener: Listener<Events[N]>): Handle;
  off(handle: Handle | null | undefined): void;
  fire<N extends EventName>(name: N, ...payload: Payload<N>): void;
  fireLater<N extends EventName>(name: N, ...payload: Payload<N>): void;
  readonly size: number;
} = channel;
