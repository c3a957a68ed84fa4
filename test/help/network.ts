import type { Peer } from '#server/core/client';
import { game } from '#server/game';
import { hall } from '#server/hall';
import { settings } from '~/config/settings';
import { clock } from '~/engine/clock';
import type { Socket } from '~/engine/ports';
import { presence } from '~/engine/presence';

/** Both ends of a simulated connection. */
class Link {
  readonly socket: Socket = {
    onopen: null,
    onmessage: null,
    onerror: null,
    onclose: null,
    send: (bytes) => this.carry('up', bytes),
    close: () => this.cut(),
  };
  readonly peer: Peer = {
    onMessage: null,
    onClose: null,
    send: (bytes) => this.carry('down', bytes),
    close: () => this.cut(),
  };
  isOpen = true;
  /** The messages on their way, and when the last of them arrives: messages stay in order. */
  private readonly queue = { up: [] as Uint8Array[], down: [] as Uint8Array[] };
  private readonly arrival = { up: 0, down: 0 };

  constructor(
    private readonly network: Network,
    readonly port: number,
  ) {}

  get isCarrying() {
    return this.queue.up.length + this.queue.down.length > 0;
  }

  /** Closes it for both sides. Messages on their way are lost. */
  cut() {
    if (!this.isOpen) return;
    this.isOpen = false;
    this.network.links.delete(this);
    this.network.later(0, () => {
      this.network.deliver(() => this.socket.onclose?.());
      this.peer.onClose?.();
    });
  }

  private carry(way: 'up' | 'down', bytes: Uint8Array) {
    if (this.network.isSilent || this.network.loses()) return;
    this.queue[way].push(this.network.damage(bytes));
    this.arrival[way] = Math.max(this.arrival[way], clock.now + this.network.delay());
    this.network.later(this.arrival[way] - clock.now, () => {
      const message = this.queue[way].shift()!;
      if (!this.isOpen) return;
      if (way === 'up') this.peer.onMessage?.(message);
      else this.network.deliver(() => this.socket.onmessage?.(message));
    });
  }
}

/** Replaces the sockets. It delays messages and, while `isRough`, cuts connections and loses and damages messages. */
export class Network {
  readonly links = new Set<Link>();
  isRough = false;
  /** While set, all messages are lost, and no connection is closed. */
  isSilent = false;
  /** Events for a sleeping client, delivered when it wakes up. */
  private missedEvents?: (() => void)[];
  /** Returns what the server gets in place of the client's end. */
  serve = (peer: Peer): Peer => peer;
  /** How many messages were lost or damaged. */
  lost = 0;

  constructor(private readonly random: () => number) {}

  /** This timer also runs while the client sleeps. */
  later(seconds: number, run: () => void) {
    clock.after(seconds, run, true);
  }

  deliver(news: () => void) {
    if (this.missedEvents) this.missedEvents.push(news);
    else news();
  }

  /** Stops the client's process for a while, as on a locked phone. `act` runs during the sleep. */
  sleep(seconds: number, act = () => {}) {
    this.missedEvents = [];
    act();
    presence.sleep(seconds);
    // Delivered before the first frame.
    const { missedEvents } = this;
    this.missedEvents = undefined;
    for (const news of missedEvents) news();
  }

  /** Whether any message is on its way. */
  get isCarrying() {
    return [...this.links].some((link) => link.isCarrying);
  }

  openSocket = (url: string): Socket => {
    const port = Number(new URL(url).port);
    const link = new Link(this, port);
    this.links.add(link);
    this.later(this.opening(), () => {
      if (!link.isOpen || this.isSilent) return;
      (port === settings.ServerPort ? hall : game).accept(this.serve(link.peer), port);
      link.socket.onopen?.();
    });
    return link.socket;
  };

  /** Seconds until a connection is open. */
  opening() {
    return this.delay();
  }

  delay() {
    return 0.002 + 0.15 * this.random() ** 4;
  }

  /** Sometimes loses a request or an answer, without closing the connection. */
  loses() {
    if (!this.isRough || this.random() > 0.003) return false;
    this.lost++;
    return true;
  }

  /** Sometimes changes a single bit, but not in the length, which the checksum doesn't cover. */
  damage(bytes: Uint8Array) {
    if (!this.isRough || this.random() > 0.002) return bytes;
    this.lost++;
    const at = 2 + Math.floor(this.random() * (bytes.length - 2));
    return bytes.with(at, bytes[at]! ^ (1 << Math.floor(this.random() * 8)));
  }

  /** Called in each frame. Cuts a connection about every ten seconds. */
  cutSometimes() {
    if (!this.isRough || this.random() > 0.004) return;
    const links = [...this.links];
    links[Math.floor(this.random() * links.length)]?.cut();
  }
}
