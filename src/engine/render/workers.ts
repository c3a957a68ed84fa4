import { log } from '../log';
import type { PaintJob } from './painting/artwork';
import PaintingWorker from './painting/worker?worker&inline';

/** With two, a new view appears as early as if the page had painted it. */
const WORKERS = 2;

/** Seconds without an answer after which the page paints everything itself. */
const TIMEOUT = 3;
/** A longer frame counts as this many seconds towards the timeout: the workers may have slept as well. */
const LONGEST_FRAME = 0.1;

/** Receives the pixels, or null if the page has to paint them. */
type Receiver = (pixels: Uint8Array | null) => void;

/** Workers that paint pictures while the page goes on. */
class PaintingWorkers {
  private workers: Worker[] = [];
  /** Those who wait for an answer, by the job's number. */
  private readonly receivers = new Map<number, Receiver>();
  private nextNumber = 0;
  private secondsWithoutAnswer = 0;
  private wasStarted = false;

  /** Starts the workers at the first call only: after a failure they are not started again. */
  start() {
    if (this.wasStarted || !globalThis.OffscreenCanvas) return;
    this.wasStarted = true;
    this.workers = Array.from({ length: WORKERS }, () => {
      const worker = new PaintingWorker();
      worker.onmessage = ({ data: [number, pixels] }: MessageEvent<[number, ArrayBuffer]>) => {
        const receive = this.receivers.get(number)!;
        this.receivers.delete(number);
        this.secondsWithoutAnswer = 0;
        receive(new Uint8Array(pixels));
      };
      worker.onerror = ({ message }) => this.stop(message);
      return worker;
    });
  }

  /** Whether the workers can do this job. Images can't be sent to them. */
  canPaint({ artwork }: PaintJob) {
    return this.workers.length > 0 && artwork.kind !== 'image';
  }

  paint(job: PaintJob, receive: Receiver) {
    const number = this.nextNumber++;
    this.receivers.set(number, receive);
    this.workers[number % WORKERS]!.postMessage([number, job]);
  }

  /** Checks the timeout. Called in each frame, with the seconds since the last one. */
  step(dt: number) {
    this.secondsWithoutAnswer = this.receivers.size ? this.secondsWithoutAnswer + Math.min(dt, LONGEST_FRAME) : 0;
    if (this.secondsWithoutAnswer > TIMEOUT) this.stop('no answer');
  }

  private stop(reason: string) {
    log.warn('the workers have failed, so the page paints all pictures itself:', reason);
    for (const worker of this.workers) worker.terminate();
    this.workers = [];
    const receivers = [...this.receivers.values()];
    this.receivers.clear();
    for (const receive of receivers) receive(null);
  }
}
export const paintingWorkers = new PaintingWorkers();
