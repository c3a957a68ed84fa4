import { log } from '../log';
import type { Order } from './painting/artwork';
import PaintingWorker from './painting/worker?worker&inline';

/** Two, so that players see nothing later than if the page had painted it. */
const WORKERS = 2;

/** Seconds without an answer after which the page paints everything by itself. */
const PATIENCE = 3;
/** Of a longer frame only these seconds count: the workers may have slept as well. */
const LONGEST_FRAME = 0.1;

/** Gets the pixels, or null if the page has to paint them. */
type Receiver = (pixels: ImageData | null) => void;

/** Has pictures painted by workers while the page goes on. */
class Studio {
  private workers: Worker[] = [];
  private readonly waiting = new Map<number, { order: Order; receive: Receiver }>();
  private count = 0;
  private silence = 0;
  private wasOpened = false;

  /** Only once: workers that have failed are not tried again. */
  open() {
    if (this.wasOpened || !globalThis.OffscreenCanvas) return;
    this.wasOpened = true;
    this.workers = Array.from({ length: WORKERS }, () => {
      const worker = new PaintingWorker();
      worker.onmessage = ({ data: [number, pixels] }: MessageEvent<[number, ArrayBuffer]>) => {
        const { order, receive } = this.waiting.get(number)!;
        this.waiting.delete(number);
        this.silence = 0;
        receive(new ImageData(new Uint8ClampedArray(pixels), order.width, order.height));
      };
      worker.onerror = ({ message }) => this.close(message);
      return worker;
    });
  }

  /** Whether the workers can paint this. Pictures from an address can't be sent to them. */
  takes({ artwork }: Order) {
    return this.workers.length > 0 && artwork.kind !== 'image';
  }

  order(order: Order, receive: Receiver) {
    const number = this.count++;
    this.waiting.set(number, { order, receive });
    this.workers[number % WORKERS]!.postMessage([number, order]);
  }

  /** Each frame, with the seconds since the last one. */
  step(dt: number) {
    this.silence = this.waiting.size ? this.silence + Math.min(dt, LONGEST_FRAME) : 0;
    if (this.silence > PATIENCE) this.close('no answer');
  }

  private close(reason: string) {
    log.warn('the page paints all pictures by itself:', reason);
    for (const worker of this.workers) worker.terminate();
    this.workers = [];
    const orders = [...this.waiting.values()];
    this.waiting.clear();
    for (const { receive } of orders) receive(null);
  }
}
export const studio = new Studio();
