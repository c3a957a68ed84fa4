import { clock, type Timer } from './clock';
import { bus, type EventName, type Events, type Handle, type Listener } from './events';
import { attempt, log } from './log';
import type { Node } from './node';
import { BindTool, type Change, type Fields, type Target } from './observable';
import type { TouchListener } from './touch';
import { turnsOf } from './turns';

/** Components whose `start`, `update` or `settle` the loop calls. */
let starting: Component[] = [];
const updating = new Set<Component>();
const settling = new Set<Component>();
const turns: Component[] = [];

/** A piece of behaviour or looks on a node. What it binds, schedules or listens to ends with it. */
export abstract class Component {
  node!: Node;
  #enabled = true;
  #isLoaded = false;
  #isShown = false;
  #hasStarted = false;
  #hasFailed = false;
  readonly #releases = new Set<() => void>();

  /** Runs when the component gets its node, in a tree or not. */
  attached?(): void;
  /** Runs ahead of `onLoad`: for a base class, whose heirs have an `onLoad` of their own. */
  beforeLoad?(): void;
  /** Runs once, inside the call that adds the node to a live tree. */
  onLoad?(): void;
  /** Runs once before the first update, after whatever the opener calls next. */
  start?(): void;
  onEnable?(): void;
  onDisable?(): void;
  /** Each frame, with the real time since the last one in seconds. */
  update?(dt: number): void;
  /** Behind all updates of a frame, innermost first: what follows from the sizes inside is right when it is drawn. */
  settle?(): void;
  onDestroy?(): void;

  get enabled() {
    return this.#enabled;
  }
  set enabled(value: boolean) {
    this.#enabled = value;
    if (this.node) Component.refresh(this);
  }

  get isValid() {
    return this.node?.isValid ?? true;
  }

  getComponent<T extends Component>(kind: abstract new (...args: never[]) => T): T | undefined {
    return this.node.getComponent(kind);
  }

  /** Follows a model's field until the component ends. */
  bind<T extends Target, K extends keyof Fields<T> & string>(
    target: T,
    field: K,
    listener: Listener<Change<Fields<T>[K]>>,
  ): Handle {
    return this.#own(BindTool.bind(target, field, listener));
  }

  /** Follows a global event until the component ends. */
  listen<N extends EventName>(event: N, listener: Listener<Events[N]>): Handle {
    return this.#own(bus.on(event, listener));
  }

  scheduleOnce(run: () => void, seconds: number): Timer {
    const timer = clock.after(seconds, () => {
      // Some components live for hours and set one with every shot.
      this.#releases.delete(release);
      run();
    });
    const release = () => timer.cancel();
    this.atEnd(release);
    return timer;
  }

  /** Calls again and again, first after one interval. */
  schedule(run: () => void, seconds: number): Timer {
    const timer = clock.every(seconds, run);
    this.atEnd(() => timer.cancel());
    return timer;
  }

  /** Has the node take touches for as long as the component lives. */
  touch(listener: TouchListener) {
    const { touchListeners } = this.node;
    touchListeners.push(listener);
    this.atEnd(() => {
      const at = touchListeners.indexOf(listener);
      if (at >= 0) touchListeners.splice(at, 1);
    });
  }

  /** Has something undone when the component ends, also by a base class whose heirs have an `onDestroy` of their own. */
  atEnd(undo: () => void) {
    this.#releases.add(undo);
  }

  /** Ends all that it follows, waits for or takes touches by, ahead of its own end. */
  letGo() {
    const undone = [...this.#releases];
    this.#releases.clear();
    for (const undo of undone) undo();
  }

  // The tree calls these three. They are static, so that no screen's own method can replace them.

  static load(component: Component) {
    if (component.#isLoaded || !component.node.isLive) return;
    component.#isLoaded = true;
    component.#guard('beforeLoad');
    component.#guard('onLoad');
  }

  static refresh(component: Component) {
    const shown = component.#enabled && component.#isLoaded && component.node.isLive;
    if (shown === component.#isShown) return;
    component.#isShown = shown;
    if (shown && !component.#hasStarted) starting.push(component);
    if (shown && component.update) updating.add(component);
    if (shown && component.settle) settling.add(component);
    if (!shown) component.#rest();
    component.#guard(shown ? 'onEnable' : 'onDisable');
  }

  static unload(component: Component) {
    if (component.#isLoaded) component.#guard('onDestroy');
    component.#rest();
    component.letGo();
  }

  #rest() {
    updating.delete(this);
    settling.delete(this);
  }

  #own(handle: Handle) {
    this.atEnd(() => bus.off(handle));
    return handle;
  }

  /** A component that fails costs itself this call, not the scene. */
  #guard(step: 'beforeLoad' | 'onLoad' | 'start' | 'onEnable' | 'onDisable' | 'onDestroy') {
    if (this[step]) attempt(`${this.constructor.name}.${step}`, () => this[step]!());
  }

  /** What fails in every frame is said once. */
  #tick(step: 'update' | 'settle', dt: number) {
    try {
      this[step]!(dt);
    } catch (error) {
      if (!this.#hasFailed) log.error(`${this.constructor.name}.${step} failed:`, error);
      this.#hasFailed = true;
    }
  }

  /** Starts what waits to start, then updates all. */
  static updateAll(dt: number) {
    const waiting = starting;
    starting = [];
    for (const component of waiting) {
      // One that was hidden meanwhile waits again from when it is shown.
      if (!component.#isShown || component.#hasStarted || !component.isValid) continue;
      component.#hasStarted = true;
      component.#guard('start');
    }
    for (const component of turnsOf(updating, turns)) {
      if (component.#isShown && component.#hasStarted && component.isValid) component.#tick('update', dt);
    }
    // They came into the tree with the parents first.
    for (let i = turnsOf(settling, turns).length - 1; i >= 0; i--) turns[i]!.#tick('settle', dt);
  }
}
