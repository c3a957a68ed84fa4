import { WebGLRenderer } from 'pixi.js';
import { director } from '../director';
import { bus } from '../events';
import { ports } from '../ports';
import { presence } from '../presence';
import { touches } from '../touch';
import { BESIDE, BEYOND, view } from '../view';
import { Mirror } from './mirror';
import { overlay } from './overlay';
import { gallery, screen } from './paint';
import { prepare } from './picture';
import { browserPorts } from './ports';
import { studio } from './studio';

/** While the page is hidden nothing is drawn, and the game goes on in steps of this many seconds. */
const HIDDEN_STEP = 1;

/** Seconds from one frame to the next where somebody else lets time pass. */
const FRAME = 1 / 60;

/** The frames of the page. Whoever holds them lets the time pass and has the screen drawn himself: pictures need that. */
export const frames = {
  isHeld: false,
  async pass(_seconds: number) {},
  async draw() {},
};

/** The window, without the keyboard that takes a part of it while the player writes. */
const room = { width: 0, height: 0 };

function measureWindow() {
  const isWriting = document.activeElement?.matches('input, textarea');
  if (isWriting && innerWidth === room.width && innerHeight < room.height) return;
  Object.assign(room, { width: innerWidth, height: innerHeight });
}

/**
 * Makes the screen as large as the window lets the whole of it be. Gives the canvas's size in the device's pixels, and
 * how much of that lies beside and above the screen.
 */
function fitWindow() {
  measureWindow();
  screen.scale = Math.min(room.width / view.width, room.height / view.height);
  screen.density = screen.scale * devicePixelRatio;
  const spare = (side: 'width' | 'height', most: number) =>
    Math.round(Math.min(most, (room[side] / screen.scale - view[side]) / 2) * screen.density);
  const beside = spare('width', BESIDE);
  const above = spare('height', BEYOND);
  const width = Math.round(view.width * screen.density) + 2 * beside;
  return { width, height: Math.round(view.height * screen.density) + 2 * above, beside, above };
}

/** Shows the game in an element of the page and lets it run. */
export async function startPage(host: HTMLElement) {
  // The library would first try out what the browser can, and take as long again.
  const renderer = new WebGLRenderer();
  browserPorts();
  // Of the library's extras (events, filters, page elements) the game uses none.
  await renderer.init({ backgroundAlpha: 0, skipExtensionImports: true });
  gallery.renderer = renderer;
  const { canvas } = renderer;
  host.append(canvas, overlay);
  const mirror = new Mirror(director.stage);
  /** Frames in which nothing changed are not drawn. */
  let isStale = true;

  const resize = () => {
    const { width, height, beside, above } = fitWindow();
    renderer.resize(width, height);
    mirror.stage.scale.set(screen.density);
    mirror.stage.position.set(beside, view.height * screen.density + above);
    host.style.width = `${view.width * screen.scale}px`;
    host.style.height = `${view.height * screen.scale}px`;
    canvas.style.width = `${width / devicePixelRatio}px`;
    canvas.style.height = `${height / devicePixelRatio}px`;
    canvas.style.left = `${-beside / devicePixelRatio}px`;
    canvas.style.top = `${-above / devicePixelRatio}px`;
    mirror.repaint();
    isStale = true;
  };
  resize();
  addEventListener('resize', () => {
    // Where a finger began is elsewhere now.
    touches.cancelAll();
    resize();
  });

  canvas.addEventListener('webglcontextrestored', () => {
    // By itself the library forgets only the first few of the textures that it had bound.
    renderer.resetState();
    mirror.renew();
    resize();
  });
  bus.on('picturesCame', () => mirror.repaint());
  bus.on('pictureExpected', prepare);

  ports.takePicture = () => {
    renderer.render(mirror.stage);
    return new Promise((resolve) => canvas.toBlob((picture) => resolve(picture ?? undefined)));
  };

  const catchUp = (dt = 0) => {
    isStale = mirror.update(dt) || isStale;
  };
  takeTouches(host, canvas, catchUp);

  const pass = (dt: number) => {
    director.step(dt);
    catchUp(dt);
  };
  const paintAll = async () => {
    for (catchUp(); mirror.isWaiting; catchUp()) await new Promise((resolve) => setTimeout(resolve));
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
    catchUp();
    isStale = false;
    renderer.render(mirror.stage);
    // The page paints the first scene by itself: a worker would come too late.
    studio.open();
  };

  let last = performance.now();
  const step = (now = performance.now()) => {
    const dt = Math.max(0, now - last) / 1000;
    last = now;
    if (frames.isHeld) return;
    studio.step(dt);
    pass(presence.frame(dt));
    // The old scene or popup stays on the screen until the new one is painted.
    const isChanging = director.scene?.isArriving || mirror.isReplacing;
    if (!document.hidden && isStale && !isChanging) draw();
  };
  const next = (now: number) => {
    requestAnimationFrame(next);
    step(now);
  };
  requestAnimationFrame(next);
  goOnWhileHidden(step);
  addEventListener('offline', () => bus.fire('onOffline'));
}

/** Marks the entry of the browser's history that keeps the player in the game. */
const STAY = 'stay';

/** Escape, and the phone's or the browser's "back", which would leave the page: `goBack` says whether it led anywhere. */
export function followBack(goBack: () => boolean) {
  // Browsers pass over an entry that no tap has brought.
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

/** Fingers and the mouse, in design pixels, y up. */
function takeTouches(host: HTMLElement, canvas: HTMLCanvasElement, catchUp: () => void) {
  const place = (event: MouseEvent): [x: number, y: number] => {
    const { left, bottom } = host.getBoundingClientRect();
    return [(event.clientX - left) / screen.scale, (bottom - event.clientY) / screen.scale];
  };
  canvas.addEventListener('pointerdown', (event) => {
    if (event.button !== 0) return;
    // An edit box hears that its editing ended before the button that was tapped hears of the tap.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    canvas.setPointerCapture(event.pointerId);
    touches.start(event.pointerId, ...place(event));
  });
  canvas.addEventListener('pointermove', (event) => touches.move(event.pointerId, ...place(event)));
  canvas.addEventListener('pointerup', (event) => {
    touches.end(event.pointerId, ...place(event));
    // Phones open their keyboard only for what gets the focus within the tap.
    catchUp();
  });
  canvas.addEventListener('pointercancel', ({ pointerId }) => touches.cancel(pointerId));
  const turn = (event: WheelEvent) =>
    touches.wheel(...place(event), event.deltaX / screen.scale, event.deltaY / screen.scale);
  canvas.addEventListener('wheel', turn, { passive: true });
  canvas.addEventListener('contextmenu', (event) => event.preventDefault());
}

/** Browsers stop frames and slow timers of hidden pages, but not those of workers: heartbeats must go out. */
function goOnWhileHidden(step: () => void) {
  const beat = `setInterval(() => postMessage(0), ${HIDDEN_STEP * 1000})`;
  const address = URL.createObjectURL(new Blob([beat], { type: 'text/javascript' }));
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
