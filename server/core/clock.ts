import { clock as engine, type Timer } from '~/engine/clock';

/** The servers' time. It goes on while a client in the same process sleeps. Tests can change its date. */
export const clock = {
  get now() {
    return engine.now;
  },
  date: () => engine.date(),
  after: (seconds: number, run: () => void): Timer => engine.after(seconds, run, true),
  every: (seconds: number, run: () => void): Timer => engine.every(seconds, run, true),
};
