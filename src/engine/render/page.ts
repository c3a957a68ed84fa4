import { WebGLRenderer } from 'pixi.js';
import { director } from '../director';
import { bus } from '../events';
import { ports } from '../ports';
import { presence } from '../presence';
import { touches } from '../touch';
import { view } from '../view';
import { fitWindow, hasSize, measureWindow } from './fitWindow';
import { hiddenViews } from './hiddenViews';
import { Mirror } from './mirror';
import { overlay } from './overlay';
import { preparePicture } from './picture';
import { listenToPointers } from './pointers';
import { browserPorts } from './ports';
import { screen } from './screen';
import { textures } from './textures';
import { paintingWorkers } from './workers';

/** While the page is hidden, nothing is drawn, and the game runs in steps of this many seconds. */
const HIDDEN_STEP = 1;

/** The length of the frames that `frames.pass` runs, in seconds. */
const FRAME = 1 / 60;

/**
 * A display's frame is left out if it comes sooner than this after the last one, in milliseconds. So one with 120 Hz is
 * served 60 times a second, which cheap phones can draw, and one with 90 Hz still 90 times.
 */
const SHORTEST_FRAME = 9.5;

/** After this many frames without a graphics context, the browser won't restore it. */
const FRAMES_WITHOUT_CONTEXT = 300;

/** A reloaded page runs at least this long before it reloads itself, in milliseconds: it may lose each context, too. */
const SHORTEST_RUN = 30_000;
const isReloaded = () =>
  performance.getEntriesByType('navigation').some((entry) => 'type' in entry && entry.type === 'reload');

/** For `npm run shots`. While `isHeld` is true, time passes only in `pass`, and the screen is drawn only by `draw`. */
export const frames = {
  isHeld: false,
  async pass(_seconds: number) {},
  async draw() {},
};

/**
 * Moves the whole picture by this part of a pixel. PixiJS rounds the corners of texts and shapes to whole pixels. Without
 * this, corners exactly between two pixels would be rounded in different directions, and the picture would be blurred.
 */
const NUDGE = 0.01;

/** The game in an element of the page: runs it, and draws it whenever something has changed. */
class Page {
  readonly mirror = new Mirror(director.stage);
  /** Whether anything has changed since the last drawing. If not, a frame draws nothing. */
  private isStale = true;
  /** When the last frame ran, in milliseconds. */
  private last = performance.now();
  /** Whether the window had a size when it was last resized. If not, nothing is drawn. */
  private hasSize = false;
  /** The `devicePixelRatio` for which the pictures are painted. */
  private pixelRatio = 0;
  private framesWithoutContext = 0;
  /** The height of the screen when it was last fitted into the window. */
  private height = 0;
  /** Places the canvas, just before the next drawing: a canvas that changes its size loses its picture. */
  private placeCanvas?: () => void;

  constructor(
    private readonly host: HTMLElement,
    private readonly renderer: WebGLRenderer,
  ) {
    host.append(renderer.canvas, overlay);
    this.resize();
  }

  /** Called when the window has another size. */
  resize() {
    this.hasSize = hasSize();
    if (this.hasSize) measureWindow(this.host);
    this.fit();
  }

  /** Fits the screen into the window. */
  private fit() {
    const { host, renderer, mirror } = this;
    this.pixelRatio = devicePixelRatio;
    const { width, height, beside, above } = fitWindow();
    this.height = view.height;
    this.placeCanvas = () => {
      renderer.resize(width, height);
      mirror.stage.scale.set(screen.density);
      mirror.stage.position.set(beside + NUDGE, view.height * screen.density + above - NUDGE);
      host.style.width = `${view.width * screen.scale}px`;
      host.style.height = `${view.height * screen.scale}px`;
      const { style } = renderer.canvas;
      style.width = `${width / devicePixelRatio}px`;
      style.height = `${height / devicePixelRatio}px`;
      style.left = `${-beside / devicePixelRatio}px`;
      style.top = `${-above / devicePixelRatio}px`;
    };
    mirror.refreshAll();
    this.isStale = true;
  }

  /** Called after the graphics processor has lost all pictures. */
  restore() {
    // PixiJS itself resets only a few of its texture bindings.
    this.renderer.resetState();
    this.mirror.restoreTextures();
    this.fit();
  }

  takePicture() {
    const { renderer, mirror } = this;
    renderer.render(mirror.stage);
    return new Promise<Blob | undefined>((resolve) =>
      renderer.canvas.toBlob((picture) => resolve(picture ?? undefined)),
    );
  }

  /** Runs in each frame, and once a second while the page is hidden. */
  step(now = performance.now()) {
    const dt = Math.max(0, now - this.last) / 1000;
    this.last = now;
    if (frames.isHeld) return;
    paintingWorkers.step(dt);
    this.play(presence.frame(dt));
    if (document.hidden || !this.hasSize) return;
    // A window that moves to another screen gets no `resize` event.
    if (devicePixelRatio !== this.pixelRatio) this.fit();
    this.checkContext();
    // The old scene, popup or page of a popup stays on the screen until the new one is painted.
    const isChanging = director.scene?.isArriving || hiddenViews.isReplacing;
    if (this.isStale && !isChanging) this.draw();
  }

  /** Reloads the page if it gets no picture any more. */
  private checkContext() {
    this.framesWithoutContext = this.renderer.context.isLost ? this.framesWithoutContext + 1 : 0;
    if (this.framesWithoutContext < FRAMES_WITHOUT_CONTEXT || (this.last < SHORTEST_RUN && isReloaded())) return;
    this.framesWithoutContext = 0;
    ports.restartApp();
  }

  play(dt: number) {
    director.step(dt);
    this.updateViews(dt);
  }

  updateViews(dt = 0) {
    // A new scene may be higher or lower than the last one.
    if (view.height !== this.height) this.fit();
    this.isStale = this.mirror.update(dt) || this.isStale;
  }

  async paintAll() {
    for (this.updateViews(); !hiddenViews.isEmpty; this.updateViews())
      await new Promise((resolve) => setTimeout(resolve));
  }

  draw() {
    this.isStale = false;
    this.placeCanvas?.();
    this.placeCanvas = undefined;
    this.renderer.render(this.mirror.stage);
    // The page itself paints the first scene: that is faster than starting the workers first.
    paintingWorkers.start();
  }
}

/** Starts to run the game and to draw it in an element of the page. */
export async function startPage(host: HTMLElement) {
  // PixiJS's `autoDetectRenderer` would test the browser first, which takes as long again.
  const renderer = new WebGLRenderer();
  browserPorts();
  // The game uses none of PixiJS's extensions: events, filters, page elements.
  await renderer.init({ backgroundAlpha: 0, skipExtensionImports: true });
  textures.renderer = renderer;
  const page = new Page(host, renderer);
  listenToEvents(page, renderer.canvas);
  listenToPointers(host, renderer.canvas, () => page.updateViews());
  ports.takePicture = () => page.takePicture();
  runFrames(page);
  followPresence(renderer);
}

function listenToEvents(page: Page, canvas: HTMLCanvasElement) {
  addEventListener('resize', () => {
    // The fingers now lie on other places in the game.
    touches.cancelAll();
    page.resize();
  });
  canvas.addEventListener('webglcontextrestored', () => page.restore());
  bus.on('picturesLoaded', () => page.mirror.refreshAll());
  bus.on('pictureExpected', preparePicture);
  addEventListener('offline', () => bus.fire('onOffline'));
}

function runFrames(page: Page) {
  frames.pass = async (seconds) => {
    for (let left = Math.round(seconds / FRAME); left > 0; left--) {
      page.play(presence.frame(FRAME));
      await page.paintAll();
    }
  };
  frames.draw = async () => {
    await page.paintAll();
    page.draw();
  };
  let last = 0;
  const next = (now: number) => {
    requestAnimationFrame(next);
    if (now - last < SHORTEST_FRAME) return;
    last = now;
    page.step(now);
  };
  requestAnimationFrame(next);
  runWhileHidden(() => page.step());
}

/** Marks the extra entry in the browser's history. The back button removes it instead of leaving the page. */
const STAY = 'stay';

/**
 * Calls `goBack` for Escape and for the back button of the phone or the browser. If it returns false, the next press of
 * that button leaves the page.
 */
export function listenToBack(goBack: () => boolean) {
  // Browsers skip entries that were added without a tap.
  const stay = () => {
    if (history.state !== STAY) history.pushState(STAY, '');
  };
  addEventListener('pointerup', stay);
  addEventListener('popstate', () => {
    if (goBack()) stay();
  });
  addEventListener('keydown', ({ key, target }) => {
    if (key !== 'Escape') return;
    if (target instanceof HTMLElement && target.matches('input, textarea')) target.blur();
    else goBack();
  });
}

/**
 * Runs `step` while the page is hidden, so that the connections stay open. Browsers then stop the page's frames and
 * slow down its timers, but not those of a worker.
 */
function runWhileHidden(step: () => void) {
  const program = `setInterval(() => postMessage(0), ${HIDDEN_STEP * 1000})`;
  const address = URL.createObjectURL(new Blob([program], { type: 'text/javascript' }));
  let worker: Worker | null = null;
  const follow = () => {
    worker?.terminate();
    worker = document.hidden ? new Worker(address) : null;
    if (worker) worker.onmessage = () => step();
  };
  follow();
  document.addEventListener('visibilitychange', follow);
}

/** The player can't see the game while the page is hidden, or has no graphics context: then nothing is spent. */
function followPresence({ canvas, context }: WebGLRenderer) {
  const follow = () => {
    if (document.hidden || context.isLost) {
      touches.cancelAll();
      presence.hide();
    } else presence.show();
  };
  follow();
  document.addEventListener('visibilitychange', follow);
  canvas.addEventListener('webglcontextlost', follow);
  canvas.addEventListener('webglcontextrestored', follow);
}
