import { clock, type Timer } from './clock';
import { bus, type EventName, type Events, type Handle, type Listener } from './events';
import { attempt, log } from './log';
import type { Node } from './node';
import { BindTool, type Change, type Fields, type Model } from './observable';
import type { TouchListener } from './touch';
import { turnsOf } from './turns';

/** Components whose `start`, `update` or `settle` the loop calls. */
let starting: Component[] = [];
const updating = new Set<Component>();
const settling = new Set<Component>();
const turns: Component[] = [];

/** A piece of behaviour or looks on a node. Its bindings, timers and listeners end with it. */
export abstract class Component {
  node!: Node;
  #enabled = true;
  #isLoaded = false;
  #isShown = false;
  #hasStarted = false;
  #hasFailed = false;
  readonly #releases = new Set<() => void>();

  /** Runs when the component gets its node, even outside a live tree. */
  attached?(): void;
  /** Runs before `onLoad`. For base classes, whose subclasses have an `onLoad` of their own. */
  beforeLoad?(): void;
  /** Runs once, inside the call that adds the node to a live tree. */
  onLoad?(): void;
  /** Runs once before the first update. By then the code that opened the screen has set it up. */
  start?(): void;
  onEnable?(): void;
  onDisable?(): void;
  /** Runs in each frame, with the seconds since the last one. */
  update?(dt: number): void;
  /** Runs after all updates of a frame, children before parents: for sizes and places that depend on the children's. */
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

  /** Calls the listener each time a model's field is set, until the component ends. */
  bind<T extends Model, K extends keyof Fields<T> & string>(
    target: T,
    field: K,
    listener: Listener<Change<Fields<T>[K]>>,
  ): Handle {
    return this.#own(BindTool.bind(target, field, listener));
  }

  /** Shows the value that a model's field has now, and each new one. Null means "not known yet", and isn't shown. */
  watch<T extends Model, K extends keyof Fields<T> & string>(
    model: T & Fields<T>,
    field: K,
    show: (value: NonNullable<Fields<T>[K]>) => void,
  ) {
    const showKnown = (value: Fields<T>[K]) => {
      if (value != null) show(value);
    };
    this.bind(model, field, ({ value }) => showKnown(value));
    showKnown(model[field]);
  }

  /** Calls the listener at each event of this name, until the component ends. */
  listen<N extends EventName>(event: N, listener: Listener<Events[N]>): Handle {
    return this.#own(bus.on(event, listener));
  }

  scheduleOnce(run: () => void, seconds: number): Timer {
    const timer = clock.after(seconds, () => {
      // Some components live for hours and set a timer with every shot, so these must not pile up.
      this.#releases.delete(release);
      run();
    });
    const release = () => timer.cancel();
    this.atEnd(release);
    return timer;
  }

  /** Calls `run` after each interval, until the component ends. */
  schedule(run: () => void, seconds: number): Timer {
    const timer = clock.every(seconds, run);
    this.atEnd(() => timer.cancel());
    return timer;
  }

  /** Adds a touch listener to the node, until the component ends. */
  touch(listener: TouchListener) {
    const { touchListeners } = this.node;
    touchListeners.push(listener);
    this.atEnd(() => {
      const at = touchListeners.indexOf(listener);
      if (at >= 0) touchListeners.splice(at, 1);
    });
  }

  /** Calls `undo` when the component ends. For base classes, whose subclasses have an `onDestroy` of their own. */
  atEnd(undo: () => void) {
    this.#releases.add(undo);
  }

  /** Ends all bindings, timers and touch listeners before the component itself ends. */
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
    if (!shown) component.#stopUpdates();
    component.#guard(shown ? 'onEnable' : 'onDisable');
  }

  static unload(component: Component) {
    if (component.#isLoaded) component.#guard('onDestroy');
    component.#stopUpdates();
    component.letGo();
  }

  #stopUpdates() {
    updating.delete(this);
    settling.delete(this);
  }

  #own(handle: Handle) {
    this.atEnd(() => bus.off(handle));
    return handle;
  }

  /** Logs an error of the component, so that the rest of the scene goes on. */
  #guard(step: 'beforeLoad' | 'onLoad' | 'start' | 'onEnable' | 'onDisable' | 'onDestroy') {
    if (this[step]) attempt(`${this.constructor.name}.${step}`, () => this[step]!());
  }

  /** Logs only the first error: the same one would come in each frame. */
  #tick(step: 'update' | 'settle', dt: number) {
    try {
      this[step]!(dt);
    } catch (error) {
      if (!this.#hasFailed) log.error(`${this.constructor.name}.${step} failed:`, error);
      this.#hasFailed = true;
    }
  }

  /** Runs each `start` that is due, then all updates. */
  static updateAll(dt: number) {
    const waiting = starting;
    starting = [];
    for (const component of waiting) {
      // A component that is hidden by now starts when it is shown again.
      if (!component.#isShown || component.#hasStarted || !component.isValid) continue;
      component.#hasStarted = true;
      component.#guard('start');
    }
    for (const component of turnsOf(updating, turns)) {
      if (component.#isShown && component.#hasStarted && component.isValid) component.#tick('update', dt);
    }
    // Parents joined before their children, so the last ones go first.
    for (let i = turnsOf(settling, turns).length - 1; i >= 0; i--) turns[i]!.#tick('settle', dt);
  }
}
