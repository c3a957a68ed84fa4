import { WebGLRenderer } from 'pixi.js';
import { director } from '../director';
import { bus } from '../events';
import { ports } from '../ports';
import { presence } from '../presence';
import { touches } from '../touch';
import { BESIDE, BEYOND, view } from '../view';
import { hiddenViews } from './hiddenViews';
import { Mirror } from './mirror';
import { overlay } from './overlay';
import { textures } from './paint';
import { preparePicture } from './picture';
import { browserPorts } from './ports';
import { screen } from './screen';
import { paintingWorkers } from './workers';

/** While the page is hidden, nothing is drawn, and the game runs in steps of this many seconds. */
const HIDDEN_STEP = 1;

/** The length of the frames that `frames.pass` runs, in seconds. */
const FRAME = 1 / 60;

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

/** The window's size. While the player types, it includes the area under the phone's keyboard. */
const available = { width: 0, height: 0 };

function measureWindow() {
  const isWriting = document.activeElement?.matches('input, textarea');
  if (isWriting && innerWidth === available.width && innerHeight < available.height) return;
  Object.assign(available, { width: innerWidth, height: innerHeight });
}

/**
 * Makes the screen as large as fits into the window. Returns the canvas's size in the device's pixels, and how many of
 * them lie on each side of the screen, and above and below it.
 */
function fitWindow() {
  measureWindow();
  screen.scale = Math.min(available.width / view.width, available.height / view.height);
  screen.density = screen.scale * devicePixelRatio;
  const spare = (side: 'width' | 'height', most: number) =>
    Math.round(Math.min(most, (available[side] / screen.scale - view[side]) / 2) * screen.density);
  const beside = spare('width', BESIDE);
  const above = spare('height', BEYOND);
  const width = Math.round(view.width * screen.density) + 2 * beside;
  return { width, height: Math.round(view.height * screen.density) + 2 * above, beside, above };
}

/** Starts to run the game and to draw it in an element of the page. */
export async function startPage(host: HTMLElement) {
  // PixiJS's `autoDetectRenderer` would test the browser first, which takes as long again.
  const renderer = new WebGLRenderer();
  browserPorts();
  // The game uses none of PixiJS's extensions: events, filters, page elements.
  await renderer.init({ backgroundAlpha: 0, skipExtensionImports: true });
  textures.renderer = renderer;
  const { canvas } = renderer;
  host.append(canvas, overlay);
  const mirror = new Mirror(director.stage);
  /** Whether anything has changed since the last drawing. If not, a frame draws nothing. */
  let isStale = true;

  const resize = () => {
    const { width, height, beside, above } = fitWindow();
    renderer.resize(width, height);
    mirror.stage.scale.set(screen.density);
    mirror.stage.position.set(beside + NUDGE, view.height * screen.density + above - NUDGE);
    host.style.width = `${view.width * screen.scale}px`;
    host.style.height = `${view.height * screen.scale}px`;
    canvas.style.width = `${width / devicePixelRatio}px`;
    canvas.style.height = `${height / devicePixelRatio}px`;
    canvas.style.left = `${-beside / devicePixelRatio}px`;
    canvas.style.top = `${-above / devicePixelRatio}px`;
    mirror.refreshAll();
    isStale = true;
  };
  resize();
  addEventListener('resize', () => {
    // The fingers now lie on other places in the game.
    touches.cancelAll();
    resize();
  });

  canvas.addEventListener('webglcontextrestored', () => {
    // PixiJS itself resets only a few of its texture bindings.
    renderer.resetState();
    mirror.restoreTextures();
    resize();
  });
  bus.on('picturesLoaded', () => mirror.refreshAll());
  bus.on('pictureExpected', preparePicture);

  ports.takePicture = () => {
    renderer.render(mirror.stage);
    return new Promise((resolve) => canvas.toBlob((picture) => resolve(picture ?? undefined)));
  };

  const updateViews = (dt = 0) => {
    isStale = mirror.update(dt) || isStale;
  };
  listenToPointers(host, canvas, updateViews);

  const pass = (dt: number) => {
    director.step(dt);
    updateViews(dt);
  };
  const paintAll = async () => {
    for (updateViews(); !hiddenViews.isEmpty; updateViews()) await new Promise((resolve) => setTimeout(resolve));
  };
  frames.pass = async (seconds) => {
    for (let left = Math.round(seconds / FRAME); left > 0; left--) {
      pass(presence.frame(FRAME));
      await paintAll();
    }
  };
  frames.draw = async () => {
    await paintAll();
    draw();
  };

  const draw = () => {
    isStale = false;
    renderer.render(mirror.stage);
    // The page itself paints the first scene: that is faster than starting the workers first.
    paintingWorkers.start();
  };

  let last = performance.now();
  const step = (now = performance.now()) => {
    const dt = Math.max(0, now - last) / 1000;
    last = now;
    if (frames.isHeld) return;
    paintingWorkers.step(dt);
    pass(presence.frame(dt));
    // The old scene, popup or page of a popup stays on the screen until the new one is painted.
    const isChanging = director.scene?.isArriving || hiddenViews.isReplacing;
    if (!document.hidden && isStale && !isChanging) draw();
  };
  const next = (now: number) => {
    requestAnimationFrame(next);
    step(now);
  };
  requestAnimationFrame(next);
  runWhileHidden(step);
  addEventListener('offline', () => bus.fire('onOffline'));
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

/** Reports fingers, the mouse and its wheel to the game, in design pixels, y up. */
function listenToPointers(host: HTMLElement, canvas: HTMLCanvasElement, updateViews: () => void) {
  const place = (event: MouseEvent): [x: number, y: number] => {
    const { left, bottom } = host.getBoundingClientRect();
    return [(event.clientX - left) / screen.scale, (bottom - event.clientY) / screen.scale];
  };
  canvas.addEventListener('pointerdown', (event) => {
    if (event.button !== 0) return;
    // An edit box ends its editing before the tapped button reacts.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    canvas.setPointerCapture(event.pointerId);
    touches.start(event.pointerId, ...place(event));
  });
  canvas.addEventListener('pointermove', (event) => touches.move(event.pointerId, ...place(event)));
  canvas.addEventListener('pointerup', (event) => {
    touches.end(event.pointerId, ...place(event));
    // Opens a tapped edit box at once: phones show their keyboard only for a focus within the tap's event.
    updateViews();
  });
  canvas.addEventListener('pointercancel', ({ pointerId }) => touches.cancel(pointerId));
  const turn = (event: WheelEvent) =>
    touches.wheel(...place(event), event.deltaX / screen.scale, event.deltaY / screen.scale);
  canvas.addEventListener('wheel', turn, { passive: true });
  canvas.addEventListener('contextmenu', (event) => event.preventDefault());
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
  document.addEventListener('visibilitychange', () => {
    follow();
    if (document.hidden) {
      touches.cancelAll();
      presence.hide();
    } else presence.show();
  });
}
