import { clock } from '~/engine/clock';
import { log } from '~/engine/log';
import { type ComputedEffect, computeEffect } from './computeEffect';
import SoundWorker from './worker?worker&inline';

/** Seconds after which a worker without an answer counts as dead, and one without work is ended to free its memory. */
const TIMEOUT = 10;

/** After this many effects a new worker starts: an old one keeps much memory that it no longer needs. */
const LIFE = 10;

/** Computes effects in a worker, so that the picture doesn't stutter. If that fails, the page computes them. */
export class EffectsWorker {
  private worker: Worker | null = null;
  private hasFailed = false;
  /** Those who wait for an effect, by the request's number. */
  private readonly receivers = new Map<number, (effect: ComputedEffect | null) => void>();
  private last = 0;

  /** Starts the worker before the first effect is needed. */
  start() {
    if (this.worker || this.hasFailed) return;
    try {
      this.worker = new SoundWorker();
      this.worker.onmessage = ({ data: [number, effect] }: MessageEvent<[number, ComputedEffect]>) => {
        this.receivers.get(number)?.(effect);
        this.receivers.delete(number);
        if (number % LIFE === 0 && !this.receivers.size) this.end();
      };
      this.worker.onerror = ({ message }) => this.fail(message);
    } catch (error) {
      this.fail(error);
    }
  }

  async compute(name: string) {
    this.start();
    return (await this.request(name)) ?? computeEffect(name);
  }

  /** Resolves to null if the page has to compute the effect. */
  private request(name: string) {
    const number = ++this.last;
    return new Promise<ComputedEffect | null>((resolve) => {
      if (!this.worker) return resolve(null);
      this.receivers.set(number, resolve);
      this.worker.postMessage([number, name]);
      clock.after(TIMEOUT, () => {
        if (this.receivers.has(number)) this.fail('no answer');
        else if (number === this.last) this.end();
      });
    });
  }

  private end() {
    this.worker?.terminate();
    this.worker = null;
  }

  private fail(reason: unknown) {
    log.warn('the worker has failed, so the page computes all effects itself:', reason);
    this.hasFailed = true;
    this.end();
    for (const receive of this.receivers.values()) receive(null);
    this.receivers.clear();
  }
}
