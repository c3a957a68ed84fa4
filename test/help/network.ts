import type { Peer } from '#server/core/client';
import { game } from '#server/game';
import { hall } from '#server/hall';
import { settings } from '~/config/settings';
import { clock } from '~/engine/clock';
import type { Socket } from '~/engine/ports';
import { presence } from '~/engine/presence';

/** Both ends of a connection that lives in this process. */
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
  /** Messages under way, and when the last of them arrives: none overtakes another. */
  private readonly queue = { up: [] as Uint8Array[], down: [] as Uint8Array[] };
  private readonly arrival = { up: 0, down: 0 };

  constructor(
    private readonly network: Network,
    readonly port: number,
  ) {}

  get isCarrying() {
    return this.queue.up.length + this.queue.down.length > 0;
  }

  /** Ends it for both sides; what is still on its way is lost. */
  cut() {
    if (!this.isOpen) return;
    this.isOpen = false;
    this.network.links.delete(this);
    this.network.later(0, () => {
      this.network.tellClient(() => this.socket.onclose?.());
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
      else this.network.tellClient(() => this.socket.onmessage?.(message));
    });
  }
}

/** Stands in for the sockets: it delays everything and, while it is rough, cuts connections, loses messages and damages some. */
export class Network {
  readonly links = new Set<Link>();
  isRough = false;
  /** Swallows everything, and tells nobody. */
  isSilent = false;
  /** What a client that sleeps will hear when it wakes. */
  private untold?: (() => void)[];
  /** Messages that never arrived, or arrived damaged. */
  lost = 0;

  constructor(private readonly random: () => number) {}

  /** The network goes on while the client sleeps. */
  later(seconds: number, run: () => void) {
    clock.after(seconds, run, true);
  }

  tellClient(news: () => void) {
    if (this.untold) this.untold.push(news);
    else news();
  }

  /** The client's process stands still, as on a phone that is locked; `act` happens outside meanwhile. */
  sleep(seconds: number, act = () => {}) {
    this.untold = [];
    act();
    presence.sleep(seconds);
    // Ahead of the first frame.
    const { untold } = this;
    this.untold = undefined;
    for (const news of untold) news();
  }

  /** A message is under way. */
  get isCarrying() {
    return [...this.links].some((link) => link.isCarrying);
  }

  openSocket = (url: string): Socket => {
    const port = Number(new URL(url).port);
    const link = new Link(this, port);
    this.links.add(link);
    this.later(this.opening(), () => {
      if (!link.isOpen || this.isSilent) return;
      (port === settings.ServerPort ? hall : game).accept(link.peer, port);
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

  /** Once in a while a question or its answer never arrives, and the connection lives on. */
  loses() {
    if (!this.isRough || this.random() > 0.003) return false;
    this.lost++;
    return true;
  }

  /** Once in a while, a single bit; not in the length, which the check sum leaves out. */
  damage(bytes: Uint8Array) {
    if (!this.isRough || this.random() > 0.002) return bytes;
    this.lost++;
    const at = 2 + Math.floor(this.random() * (bytes.length - 2));
    return bytes.with(at, bytes[at]! ^ (1 << Math.floor(this.random() * 8)));
  }

  /** Called in each frame: about every ten seconds it cuts a connection. */
  strike() {
    if (!this.isRough || this.random() > 0.004) return;
    const links = [...this.links];
    links[Math.floor(this.random() * links.length)]?.cut();
  }
}
