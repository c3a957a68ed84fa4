/*
 * Drives the game engine in a real browser and judges it from outside: by colours read from
 * screenshots, by element sizes, and by values that the page puts on its global object. One page
 * is opened before the tests and shared by most of them, so they depend on their order: texts in
 * edit boxes, replaced browser functions and the window size carry over from one test to the next.
 * Tests that need a changed browser or a fresh start open their own tab and close it at the end.
 * What appears late is polled until it is right; what must hold at once is read a single time.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocketServer } from 'ws';
import { type OpenPage, openPage } from './help/browser';
import { slowJpeg } from './help/slowJpeg';

/**
 * These names exist only in the browser. Functions given to `evaluate` are sent there as text, so
 * they can use these globals but no variable of the test; such values have to be passed as
 * arguments.
 */
declare const clock: typeof import('~/engine/clock').clock;
/**
 * Exists only in tabs opened by `openOnDisplay`.
 */
declare const tick: () => void;
declare const ports: typeof import('~/engine/ports').ports;
declare const showFile: (address: string) => void;
declare const showRemote: (addresses: string[]) => void;
declare const writing: import('~/engine/widgets/label').Label;
declare const disc: import('~/engine/node').Node;
declare const plate: import('~/engine/widgets/drawing').Drawing;

let opened: OpenPage;
let page: Page;
beforeAll(async () => {
  opened = await openPage('/test/pages/engine.html');
  page = opened.page;
  // The page sets its globals in its last statement, after the engine has started, so `events`
  // being there means that the other globals are, too.
  await page.waitForFunction('globalThis.events');
});
// If opening has failed, there is nothing to close, and the first error stays the one that is
// reported.
afterAll(() => opened?.close());

/** Resizes the window, and resolves when the page has followed. */
async function resize(width: number, height: number) {
  await page.setViewportSize({ width, height });
  // The game keeps its proportions, so usually only one side can match the window: 1280 x 720
  // gives a frame of 405 x 720, and 390 x 844 one of 390 x 693.
  await page.waitForFunction(
    ([wide, high]) => {
      const frame = document.getElementById('game')!.getBoundingClientRect();
      return Math.round(frame.width) === wide || Math.round(frame.height) === high;
    },
    [width, height] as const,
  );
}

/** The colour on the screen at a position in the game, in design pixels. */
async function colorAt(x: number, y: number, tab = page) {
  const frame = (await tab.locator('#game').boundingBox())!;
  // The game counts y from the bottom, the screen from the top. In a window of 540 x 960 the scale
  // is 0.5, so (100, 600) is read 50 pixels from the left and 960 - 300 = 660 from the top.
  const scale = frame.width / 1080;
  const clip = { x: frame.x + x * scale, y: frame.y + frame.height - y * scale, width: 1, height: 1 };
  const picture = (await tab.screenshot({ clip })).toString('base64');
  // The shared page decodes the screenshot even if it shows another tab, so a tab whose canvas
  // functions were changed can't distort the result.
  return page.evaluate(async (data) => {
    const image = new Image();
    image.src = `data:image/png;base64,${data}`;
    await image.decode();
    const context = document.createElement('canvas').getContext('2d')!;
    context.drawImage(image, 0, 0);
    // Each channel becomes one digit from 0 to 4, which forgives small differences in colour: 255
    // / 64 gives 4, 128 / 64 gives 2. White is '444' and pure red '400'.
    return [...context.getImageData(0, 0, 1, 1).data.subarray(0, 3)].map((part) => Math.round(part / 64)).join('');
  }, picture);
}

test.each([
  ['a phone', 390, 844],
  ['a desktop', 1280, 720],
])('the game fills the window of %s in portrait, with y upwards', async (_, width, height) => {
  await resize(width, height);
  const frame = (await page.locator('#game').boundingBox())!;
  expect(frame.width / frame.height).toBeCloseTo(1080 / 1920, 2);
  const seen = {
    bottomLeft: '400',
    topRight: '040',
    inClip: '004',
    belowClip: '444',
    switchedOff: '444',
    halfClear: '222',
  };
  // The blue square reaches from y 760 to 1160 and its clip from 960 to 1160, so (540, 900) is
  // inside the square but cut off, and shows the white ground. Black with opacity 128 on white
  // leaves about 127 in each channel, hence '222'.
  const look = async () => ({
    bottomLeft: await colorAt(100, 100),
    topRight: await colorAt(980, 1820),
    inClip: await colorAt(540, 1000),
    belowClip: await colorAt(540, 900),
    switchedOff: await colorAt(540, 600),
    halfClear: await colorAt(540, 400),
  });
  // On a busy machine a drawn frame appears late.
  await vi.waitFor(async () => expect(await look()).toEqual(seen), { timeout: 60_000, interval: 200 });
});

test('a mouse button released outside the game is released in the game, too', async () => {
  await resize(1280, 720);
  await page.mouse.move(640, 600);
  await page.mouse.down();
  expect(await page.evaluate('ground.isHeld')).toBe(true);
  // The game is only 405 pixels wide in this window, so x = 100 is beside it, and the release
  // happens where the game's own element gets no event.
  await page.mouse.move(100, 600);
  await page.mouse.up();
  expect(await page.evaluate('ground.isHeld')).toBe(false);
});

test('a mouse button released in another window is released in the game at the next move', async () => {
  await page.mouse.move(640, 600);
  await page.mouse.down();
  // Playwright's mouse remembers which buttons it holds and can't report a move without them, so
  // these moves are sent through the browser's debugging protocol.
  const mouse = await page.context().newCDPSession(page);
  await mouse.send('Input.dispatchMouseEvent', { type: 'mouseMoved', x: 650, y: 600, buttons: 1 });
  expect(await page.evaluate('ground.isHeld')).toBe(true);
  // No release event comes before this move. Its `buttons: 0` is the only sign that the button is
  // up.
  await mouse.send('Input.dispatchMouseEvent', { type: 'mouseMoved', x: 650, y: 600, buttons: 0 });
  expect(await page.evaluate('ground.isHeld')).toBe(false);
  // Playwright still believes that the button is down; without this, the next test would start
  // with a held button.
  await page.mouse.up();
});

/** Shows the disc. Returns by how much its action moves it from its first frame until it is visible. */
const showDisc = (tab: Page) =>
  tab.evaluate(async () => {
    const nextFrame = () => new Promise(requestAnimationFrame);
    disc.active = true;
    await nextFrame();
    // Read after one frame, so that a step made in that first frame doesn't count. The disc turns
    // by 360 degrees in 60 seconds, so even a short wait would show as a difference if its action
    // ran during it.
    const { angle } = disc;
    while (disc.isArriving) await nextFrame();
    return disc.angle - angle;
  });

// Each function runs in the new tab before the page's own scripts, and is sent there as text, so
// it must contain all that it needs.
test.each([
  ['never answer', () => Object.assign(Worker.prototype, { postMessage() {} })],
  [
    'fail',
    () =>
      Object.assign(Worker.prototype, {
        // The message isn't passed on. The error event is dispatched before `postMessage` returns,
        // so the engine has to cope with a failure in the middle of its own call.
        postMessage(this: Worker) {
          this.dispatchEvent(new ErrorEvent('error', { message: 'out of memory' }));
        },
      }),
  ],
  ["can't paint", () => Reflect.deleteProperty(globalThis, 'OffscreenCanvas')],
  [
    "can't read what they have painted",
    () => {
      // Kept as text because it has to run inside the worker, whose globals are separate from
      // those of the page. It answers every reading with random pixels.
      const noise = `OffscreenCanvasRenderingContext2D.prototype.getImageData = (x, y, width, height) =>
        new ImageData(new Uint8ClampedArray(4 * width * height).map(() => 256 * Math.random()), width, height)`;
      const moduleOf = (...lines: string[]) =>
        URL.createObjectURL(new Blob([lines.join('\n')], { type: 'text/javascript' }));
      const { Worker } = globalThis;
      globalThis.Worker = class extends Worker {
        constructor(address: string | URL, options?: WorkerOptions) {
          // The wrapping module has a blob address, against which a relative path can't be
          // resolved, so the worker's address is made absolute first.
          const program = new URL(address, location.href).href;
          // Imports are evaluated in their order, so the noise is in place before the worker's
          // program starts. It needs a module of its own: statements beside the imports would run
          // after both of them.
          const noisy = moduleOf(`import '${moduleOf(noise)}'`, `import '${program}'`);
          super(options?.type === 'module' ? noisy : address, options);
        }
      };
    },
  ],
])('the page paints by itself when its workers %s', async (_, spoil) => {
  const tab = await page.context().newPage();
  // Must come before `goto`, since it affects only documents that are loaded later.
  await tab.addInitScript(spoil);
  await tab.goto(page.url());
  await tab.waitForFunction('globalThis.events');
  // Zero means that the disc's action stood still until its picture could be seen.
  expect(await showDisc(tab)).toBe(0);
  await vi.waitFor(async () => expect(await colorAt(540, 900, tab)).toBe('044'), { timeout: 60_000, interval: 200 });
  await tab.close();
});

test('a large picture arrives in several parts, and appears when it is complete', async () => {
  // At 1.5 screen pixels for each design pixel, the disc of 900 becomes 1350 pixels wide.
  await resize(1620, 2880);
  expect(await showDisc(page)).toBe(0);
  await vi.waitFor(async () => expect(await colorAt(540, 960)).toBe('044'), { timeout: 60_000, interval: 200 });
  // These points lie 420 above and below the disc's centre, just within its radius of 450. They
  // are read once, without waiting: when the middle is visible, the top and the bottom have to be
  // there, too.
  expect([await colorAt(540, 1380), await colorAt(540, 540)]).toEqual(['044', '044']);
  await page.evaluate('disc.active = false');
});

test('a long rectangle looks as if it was painted as a whole', async () => {
  // At this size, its left end lies exactly between two pixels.
  await resize(540, 960);
  const differences = await page.evaluate(async () => {
    type Steps = typeof plate.steps;
    const fill = { stops: [[0, '#ffe27a'] as [number, string], [1, '#8e2606'] as [number, string]] };
    const edge = { width: 7, color: '#1a1668' };
    const rectangles: Steps = [
      { kind: 'roundRect', x: 0, y: 0, w: 811, h: 120, r: 44, fill, stroke: edge },
      { kind: 'roundRect', x: 9, y: 5, w: 777, h: 50, r: 30, fill: '#ffffff80' },
    ];
    // Draws the given steps, waits for a frame and returns the pixels of the whole picture, four
    // values for each pixel. Without steps it returns the scene behind the plate.
    const look = async (...steps: Steps) => {
      plate.steps = [...steps];
      await new Promise(requestAnimationFrame);
      const picture = await createImageBitmap((await ports.takePicture())!);
      const context = new OffscreenCanvas(picture.width, picture.height).getContext('2d')!;
      context.drawImage(picture, 0, 0);
      return context.getImageData(0, 0, picture.width, picture.height).data;
    };
    const without = await look();
    const shorter = await look(...rectangles);
    // Nothing is left out of a drawing with a circle, even if that can't be seen.
    const whole = await look(...rectangles, { kind: 'circle', x: 400, y: 60, r: 1, fill: '#00000000' });
    await look();
    // Counts channel values, not pixels, and tolerates a difference of up to 2 out of 255 from
    // rounding.
    const differ = (other: typeof whole) => whole.filter((value, at) => Math.abs(value - other[at]!) > 2).length;
    // The second result guards the first: if the rectangles weren't drawn at all, `shorter` would
    // be 0 as well.
    return { shorter: differ(shorter), without: differ(without) > 1000 };
  });
  expect(differences).toEqual({ shorter: 0, without: true });
});

test('all pictures are back after the graphics context was lost', async () => {
  expect(await showDisc(page)).toBe(0);
  // Positions in the row of 24 small squares, which are 44 apart: 0 is at x = 30 and 23 at x =
  // 1042.
  const places = [0, 11, 15, 16, 17, 22, 23];
  const look = async () => {
    const colors: string[] = [];
    for (const at of places) colors.push(await colorAt(30 + 44 * at, 1300));
    return [...colors, await colorAt(540, 900)];
  };
  // Squares at odd places have full green, those at even places none. Their blue goes from 231 to
  // 254, which always rounds to 4, so the digits are '044' and '004'. The last entry is the disc.
  const seen = [...places.map((at) => (at % 2 ? '044' : '004')), '044'];
  await vi.waitFor(async () => expect(await look()).toEqual(seen), { timeout: 60_000, interval: 200 });
  await page.evaluate(async () => {
    const canvas = document.querySelector('canvas')!;
    // Asking a canvas again for the same kind of context returns the existing one, so this is the
    // context that the engine draws with.
    const context = canvas.getContext('webgl2')!.getExtension('WEBGL_lose_context')!;
    // Both listeners are added before the loss is caused, so neither event can be missed.
    const lost = new Promise((done) => canvas.addEventListener('webglcontextlost', done, { once: true }));
    const restored = new Promise((done) => canvas.addEventListener('webglcontextrestored', done, { once: true }));
    context.loseContext();
    await lost;
    // Restoring waits for a later task, when the handlers of the loss have all finished. A browser
    // allows it only if one of them has called `preventDefault`.
    setTimeout(() => context.restoreContext());
    await restored;
  });
  await vi.waitFor(async () => expect(await look()).toEqual(seen), { timeout: 60_000, interval: 200 });
  await page.evaluate('disc.active = false');
});

test('a counting number is drawn from few pictures, and unused ones leave the memory', async () => {
  await page.evaluate(() => {
    // One for each picture: an emptied canvas serves the next ones, too.
    const canvases: HTMLCanvasElement[] = [];
    const { getContext } = HTMLCanvasElement.prototype;
    Object.assign(HTMLCanvasElement.prototype, {
      getContext(this: HTMLCanvasElement, ...args: Parameters<typeof getContext>) {
        // Records the canvas at each request for a context, then lets the original function do its
        // work. The list is shared through the global object, because each `evaluate` runs in its
        // own scope.
        canvases.push(this);
        return getContext.apply(this, args);
      },
    });
    Object.assign(globalThis, { canvases });
  });
  /** Returns how many pictures were painted for these texts, and how many of them are still in memory. */
  const show = (texts: string[]) =>
    page.evaluate(async (list) => {
      const { canvases } = globalThis as unknown as { canvases: HTMLCanvasElement[] };
      // Emptied in place, since the replaced `getContext` goes on adding to this same array.
      canvases.length = 0;
      for (const text of list) {
        writing.text = text;
        // One frame for each text, so that each is really drawn before the next replaces it.
        await new Promise(requestAnimationFrame);
      }
      // A canvas whose width was set to 0 has given up its pixels, so only those with a width
      // count as kept.
      return [canvases.length, canvases.filter(({ width }) => width).length] as const;
    }, texts);

  // 60 different numbers from 100 to 867. Painted whole they would need 60 pictures, but they
  // consist of only ten different digits. The fixed text in front of them may cost one picture
  // more.
  const numbers = Array.from({ length: 60 }, (_, at) => String(100 + at * 13));
  expect((await show(numbers))[0]).toBeLessThanOrEqual(20);
  expect((await show(numbers.map((number) => `金币x${number}`)))[0]).toBeLessThanOrEqual(21);
  const [painted, kept] = await show(numbers.map((number) => `No ${number}`));
  // These texts are painted whole, one picture for each, which yields enough unused pictures to
  // see that some are released.
  expect(painted).toBe(numbers.length);
  expect(kept).toBeLessThan(painted);
  await show(['8']);
  await vi.waitFor(async () => expect(await colorAt(540, 1756)).toBe('444'), { timeout: 60_000, interval: 200 });
  await show(['']);
});

test('a transparent picture is there as soon as it gets its opacity back', async () => {
  await page.evaluate(async () => {
    const nextFrame = () => new Promise(requestAnimationFrame);
    // The new child's class is taken from this node, as the global `Node` in a browser is the one
    // of the document.
    const { node } = plate;
    // The node has no size, so the square is drawn from -50 to 50 to have its middle at (540,
    // 700).
    plate.steps = [{ kind: 'roundRect', x: -50, y: -50, w: 100, h: 100, r: 0, fill: '#000000' }];
    node.opacity = 0;
    await nextFrame();
    // From now on, its picture is only a part of what is drawn for the node.
    node.addChild(new (node.constructor as typeof import('~/engine/node').Node)('child'));
    await nextFrame();
  });
  // With opacity 0 only the white ground is seen.
  expect(await colorAt(540, 700)).toBe('444');
  await page.evaluate('plate.node.opacity = 255');
  await vi.waitFor(async () => expect(await colorAt(540, 700)).toBe('000'), { timeout: 60_000, interval: 200 });
  await page.evaluate('plate.steps = []');
});

/** Opens the page on a display whose frames come only when the test calls `tick`. */
async function openOnDisplay(hertz: number, start = 1_000_000) {
  const tab = await page.context().newPage();
  await tab.addInitScript(
    ([rate, first]) => {
      const callbacks: FrameRequestCallback[] = [];
      let now = first;
      const tick = () => {
        // A frame advances the time by the display's exact interval, however long the test really
        // takes: 120 calls at 120 Hz are one second.
        now += 1000 / rate;
        // `splice(0)` empties the list before the callbacks run, so a callback that asks for the
        // next frame waits for the next `tick` and doesn't run again in this one.
        for (const callback of callbacks.splice(0)) callback(now);
      };
      // `push` returns the new length, which serves as the number that `requestAnimationFrame` has
      // to return.
      Object.assign(globalThis, { tick, requestAnimationFrame: (next: FrameRequestCallback) => callbacks.push(next) });
    },
    [hertz, start] as const,
  );
  await tab.goto(page.url());
  await tab.waitForFunction('globalThis.events');
  return tab;
}

test.each([
  [60, 60],
  [90, 90],
  [120, 60],
])('on a display with %i Hz the game draws %i frames a second, at the same speed', async (hertz, expected) => {
  const tab = await openOnDisplay(hertz);
  const [frames, seconds] = await tab.evaluate((rate) => {
    // Lets the first frames pass, so that the measurement starts with a running clock.
    for (let i = 0; i < 2; i++) tick();
    const start = clock.now;
    // A set keeps equal times once, so a display frame that the game skips adds nothing. At 120
    // Hz, 120 ticks should leave 60 different times, while the clock still moves on by about one
    // second.
    const times = new Set<number>();
    for (let i = 0; i < rate; i++) {
      tick();
      times.add(clock.now);
    }
    return [times.size, clock.now - start] as const;
  }, hertz);
  expect(frames).toBe(expected);
  expect(seconds).toBeCloseTo(1, 1);
  await tab.close();
});

test('a page that gets no graphics context back counts as hidden, and reloads itself, but not in a quick circle', async () => {
  // The display's time starts at 0 and again at 0 after a reload, because the script that replaces
  // the frames runs for each new document.
  const tab = await openOnDisplay(60, 0);
  /** The number of reloads after each of these seconds. */
  const reloadsAfter = (...times: number[]) =>
    tab.evaluate((seconds) => {
      let count = 0;
      // Only counts, so the page survives and can be watched further.
      ports.restartApp = () => void count++;
      document.querySelector('canvas')!.getContext('webgl2')!.getExtension('WEBGL_lose_context')!.loseContext();
      let frame = 0;
      return seconds.map((end) => {
        // `frame` carries on from one end to the next: for 4 and 6 seconds it ticks 240 times,
        // then another 120.
        for (; frame < 60 * end; frame++) tick();
        return count;
      });
    }, times);
  expect(await reloadsAfter(4, 6)).toEqual([0, 1]);
  await tab.reload();
  await tab.waitForFunction('globalThis.events');
  // After a real reload the page waits longer: the first attempt comes between 29 and 31 seconds
  // instead of between 4 and 6, the second between 33 and 37.
  expect(await reloadsAfter(29, 31, 33, 37)).toEqual([0, 1, 1, 2]);
  expect(await tab.evaluate('presence.isHidden')).toBe(true);
  await tab.close();
});

test('a page that loads unseen counts as hidden until it is seen', async () => {
  const tab = await page.context().newPage();
  // A property on the document itself hides the browser's own one. It must be configurable, or it
  // couldn't be redefined below.
  await tab.addInitScript(() => Object.defineProperty(document, 'hidden', { value: true, configurable: true }));
  await tab.goto(page.url());
  await tab.waitForFunction('globalThis.events');
  const hidden = () => tab.evaluate('presence.isHidden');
  expect(await hidden()).toBe(true);
  await tab.evaluate(() => {
    Object.defineProperty(document, 'hidden', { value: false });
    // Redefining the property raises no event, so it is sent by hand.
    document.dispatchEvent(new Event('visibilitychange'));
  });
  expect(await hidden()).toBe(false);
  await tab.close();
});

test('the picture is painted again for a screen of another density', async () => {
  const tab = await openOnDisplay(60);
  const widths = await tab.evaluate(() => {
    const canvas = document.querySelector('canvas')!;
    tick();
    const before = canvas.width;
    // The window keeps its size, so a single frame has to be enough for the engine to notice the
    // new density.
    Object.defineProperty(globalThis, 'devicePixelRatio', { value: 2 * devicePixelRatio });
    tick();
    return [canvas.width / before, canvas.getBoundingClientRect().width / before];
  });
  // The canvas has twice as many pixels but takes up the same room on the screen.
  expect(widths).toEqual([2, 1]);
  await tab.close();
});

test("the game also starts if the browser's store for secrets never answers", async () => {
  const silent = await page.context().newPage();
  await silent.addInitScript(() => {
    // The returned object never raises an event, so the opening neither succeeds nor fails.
    IDBFactory.prototype.open = () => ({}) as IDBOpenDBRequest;
  });
  await silent.goto(page.url());
  await silent.waitForFunction('globalThis.events');
  await silent.close();
});

test('a secret stored just before a reload is still there', async () => {
  const start = await page.context().newPage();
  await start.goto(page.url());
  await start.waitForFunction('globalThis.events');
  // Waits until the store has been opened, as reading earlier could miss what an earlier page has
  // saved.
  const token = () => start.evaluate(() => ports.secretsOpening.then(() => ports.secrets.getItem('token')));
  expect(await token()).toBeNull();
  // Waiting starts before the restart, so that the load event can't slip by.
  const again = start.waitForEvent('load');
  await start.evaluate(() => {
    // Nothing waits between storing and restarting, so the secret has to survive even if its
    // writing is still under way.
    ports.secrets.setItem('token', 'of a new guest');
    ports.restartApp();
  });
  await again;
  await start.waitForFunction('globalThis.events');
  expect(await token()).toBe('of a new guest');
  await start.close();
});

test("a tall phone shows more than the design's height", async () => {
  await resize(390, 844);
  // The game's frame is about 693 high here, from 390 * 1920 / 1080, while the canvas covers the
  // whole window of 844.
  expect((await page.locator('canvas').boundingBox())!.height).toBeGreaterThan(842);
});

test('a socket receives only bytes: text messages are ignored', async () => {
  // Port 0 lets the system choose a free one, which is read from the server below.
  const server = new WebSocketServer({ port: 0 });
  server.on('connection', (socket) => {
    // Sent first, so if it were delivered it would settle the promise before the 7. Given to
    // `Uint8Array`, such a string counts as a length and would become a huge array of zeros.
    socket.send('2000000000');
    socket.send(new Uint8Array([7]));
  });
  const { port } = server.address() as AddressInfo;
  const first = await page.evaluate(
    (address) =>
      new Promise((resolve) => {
        ports.openSocket(address).onmessage = (bytes) => resolve([...bytes.subarray(0, 9)]);
      }),
    `ws://localhost:${port}`,
  );
  expect(first).toEqual([7]);
  // Closing the server doesn't end connections that are already open.
  for (const socket of server.clients) socket.terminate();
  server.close();
});

test('an address whose opening was not confirmed is opened again by the next tap, but only once', async () => {
  // The replaced `open` returns undefined instead of a window, so no opening is ever confirmed.
  // One call comes at once and one with the first tap; the other two taps must add none, which
  // makes 2.
  await page.evaluate("globalThis.opened = 0; globalThis.open = () => void opened++; ports.openAddress('/')");
  for (let taps = 0; taps < 3; taps++) await page.mouse.click(270, 600);
  expect(await page.evaluate('opened')).toBe(2);
});

/** In the page: adds a button in the middle of the screen that opens a web view over itself. */
const OPEN_PAGE = `async () => {
  const [{ director }, { Node }, { Button }, { WebView }, { touches }] = await Promise.all(
    ['director', 'node', 'widgets/button', 'widgets/webView', 'touch'].map((name) => import('/src/engine/' + name + '.ts')),
  );
  const square = () => new Node().setSize(200, 200);
  const button = director.scene.addChild(square().setPosition(540, 960));
  button.addComponent(new Button(() => {
    globalThis.web = button.addChild(square()).addComponent(new WebView());
    web.url = 'data:text/html,one';
    touches.pause();
  }));
  Object.assign(globalThis, { button, touches });
}`;

test("a web view ignores the tap that opened it, and adds nothing to the browser's history", async () => {
  await resize(540, 960);
  await page.evaluate(`(${OPEN_PAGE})()`);
  // Loading a new address in an embedded frame can add a step to the history of the whole page, so
  // the length is compared before and after.
  const steps = await page.evaluate('history.length');
  // The middle of the button at (540, 960), at half size.
  await page.touchscreen.tap(270, 480);
  const shows = (text: string) => vi.waitFor(() => expect(page.frames().map((frame) => frame.url())).toContain(text));
  await shows('data:text/html,one');
  await page.evaluate("web.url = 'data:text/html,two'");
  await shows('data:text/html,two');
  // BODY means that the web view hasn't taken the keyboard focus.
  expect(await page.evaluate('[history.length, document.activeElement.tagName]')).toEqual([steps, 'BODY']);
  await page.evaluate('button.destroy()');
  // The button's action paused the touches; they have to go on once the view is destroyed along
  // with its button.
  await page.waitForFunction('!touches.isPaused');
});

test('an edit box takes typed text, and has ended before the next button receives its tap', async () => {
  await resize(540, 960);
  // At half size this is y = (960 - 210) * 2 = 1500, the field whose Enter key opens the field
  // with several lines.
  await page.mouse.click(270, 210);
  // The phone's keyboard covers a part of the window.
  await page.setViewportSize({ width: 540, height: 500 });
  await page.keyboard.type('飞机');
  // The game must not shrink to the 500 pixels that the keyboard leaves, or the box would move
  // away under the player's finger.
  expect((await page.locator('#game').boundingBox())!.height).toBe(960);
  await page.setViewportSize({ width: 540, height: 960 });
  // The key that moves to the next box adds no empty line there.
  await page.keyboard.press('Enter');
  await page.keyboard.type('好');
  // The green button at (980, 1820).
  await page.mouse.click(490, 50);
  // The first 'end' comes from Enter, the second from the tap, and it has to precede 'click', so
  // that a button's action finds the text finished.
  expect(await page.evaluate('events')).toEqual(['飞', '飞机', 'end', '好', 'end', 'click']);
  expect(opened.problems).toEqual([]);
});

test('without a touch screen the game also fits into a window that gets lower while the player types', async () => {
  // A new context has no touch screen unless it is asked for, unlike the shared page, which is
  // tapped above.
  const desktop = await page
    .context()
    .browser()!
    .newContext({ viewport: { width: 1280, height: 720 } });
  const tab = await desktop.newPage();
  await tab.goto(page.url());
  await tab.waitForFunction('globalThis.events');
  // The scale is 0.375 here, so this is y = 560 / 0.375, about 1493, within the field at 1500.
  await tab.mouse.click(640, 160);
  await tab.keyboard.type('a');
  await tab.setViewportSize({ width: 1280, height: 500 });
  await vi.waitFor(async () => expect((await tab.locator('#game').boundingBox())!.height).toBe(500), {
    timeout: 60_000,
    interval: 200,
  });
  expect(await tab.evaluate('events')).toEqual(['a']);
  await desktop.close();
});

test('a word from an input method is checked only when it is complete', async () => {
  await page.evaluate('events.length = 0');
  const keyboard = await page.context().newCDPSession(page);
  const compose = (text: string) =>
    keyboard.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length });
  // The field at y = 1850, which takes at most 3 characters.
  await page.mouse.click(270, 35);
  // The last of these is longer than the limit. It must be neither cut nor reported, since the
  // letters are only a step towards the final word.
  for (const letters of ['f', 'fei', "fei'ji'chang"]) await compose(letters);
  // The key that accepts the word, as Safari sends it.
  await page.evaluate(() => {
    // Key code 229 marks a key that the input method has handled itself, so it must not end the
    // box.
    const event = new KeyboardEvent('keydown', { key: 'Enter', keyCode: 229 });
    document.activeElement!.dispatchEvent(event);
  });
  // Completes the word with exactly 3 characters, which are reported once.
  await keyboard.send('Input.insertText', { text: '飞机场' });
  // A fourth character is over the limit, so it is refused and causes no event.
  await page.keyboard.type('大');
  await page.keyboard.press('Enter');
  expect(await page.evaluate('events')).toEqual(['飞机场', 'end', 'enter']);
});

test('an edit box stays open while another window has the focus, and Tab does not count as Enter', async () => {
  // The next frame removes the input of the last test.
  await page.locator('input').waitFor({ state: 'detached' });
  await page.evaluate('events.length = 0');
  await page.mouse.click(270, 35);
  // Only the event is sent, and the input stays the document's active element, as when the whole
  // window loses the focus.
  await page.evaluate("document.activeElement.dispatchEvent(new FocusEvent('blur'))");
  // Shortens the text left by the last test from three characters to two, which works only if the
  // box is still open.
  await page.keyboard.press('Backspace');
  await page.keyboard.press('Tab');
  expect(await page.evaluate('events')).toEqual(['飞机', 'end']);
});

test('an edit box ends when a popup covers it, whose buttons could not be tapped otherwise', async () => {
  const input = page.locator('input');
  await input.waitFor({ state: 'detached' });
  await page.mouse.click(270, 35);
  await input.waitFor();
  // A listener that claims every position stands in for a popup that covers the whole screen.
  await page.evaluate(() => void writing.node.touchListeners.push({ hit: () => true }));
  await input.waitFor({ state: 'detached' });
  // Taken away again, or it would go on claiming the touches of later tests.
  await page.evaluate(() => void writing.node.touchListeners.pop());
});

/** The address of a red square. */
const draw = (side: number, type: string) =>
  page.evaluate(
    ([size, format]) => {
      const canvas = Object.assign(document.createElement('canvas'), { width: size, height: size });
      const context = canvas.getContext('2d')!;
      context.fillStyle = '#f00';
      context.fillRect(0, 0, size, size);
      return canvas.toDataURL(format);
    },
    [side, type] as const,
  );

test('a PNG file of the resource folder is loaded when it is shown, again if that fails', async () => {
  await resize(540, 960);
  // The data address has its type in front of the comma and the encoded file behind it.
  const body = Buffer.from((await draw(100, 'image/png')).split(',')[1]!, 'base64');
  await page.route('**/square.png', (route) => route.fulfill({ body, contentType: 'image/png' }));
  // Playwright asks the route added last first. It fails the first request and is then used up, so
  // the second one reaches the route above.
  await page.route('**/square.png', (route) => route.abort(), { times: 1 });
  await page.evaluate(() => showFile('/square.png'));
  await vi.waitFor(async () => expect(await colorAt(100, 600)).toBe('400'), { timeout: 60_000, interval: 200 });
});

test('a picture from the web is shown only if its type and size are harmless', async () => {
  await resize(540, 960);
  const svg = '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><path d="M0 0h9v9H0" fill="red"/></svg>';
  const files: Record<string, string> = {
    'drawn.svg': `data:image/svg+xml;base64,${btoa(svg)}`,
    'huge.png': await draw(1500, 'image/png'),
    'slow.jpg': `data:image/jpeg;base64,${slowJpeg().toString('base64')}`,
    'small.png': await draw(9, 'image/png'),
    'large.jpg': await draw(1400, 'image/jpeg'),
  };
  await page.route('http://heads.test/*', (route) => {
    // Finds the file by the last part of the address, and splits its data address into the type
    // and the encoded content.
    const [, contentType, data] = /data:(.*);base64,(.*)/.exec(files[route.request().url().split('/').pop()!]!)!;
    // Pictures from another origin need this permission before a page may use their pixels in
    // WebGL.
    const headers = { 'Access-Control-Allow-Origin': '*' };
    return route.fulfill({ body: Buffer.from(data!, 'base64'), contentType, headers });
  });
  // The first entry is the small picture as a data address. It must be refused, although the same
  // file is accepted over HTTP.
  const addresses = [files['small.png']!, ...Object.keys(files).map((name) => `http://heads.test/${name}`)];
  // Waiting starts before the pictures are requested, so the message can't be missed.
  const refusal = page.waitForEvent('console', (message) => message.text().includes('takes too long to decode'));
  await page.evaluate((list) => showRemote(list), addresses);
  const shown = async () => {
    const colors: string[] = [];
    // The pictures are 100 wide with their middles at 100, 220, 340 and so on, at y = 800. Each is
    // read 30 to the left of and below its middle.
    for (const at of addresses.keys()) colors.push(await colorAt(70 + 120 * at, 770));
    return addresses.filter((_, at) => colors[at] === '400');
  };
  // The last two files are the small PNG and the JPEG with sides of 1400, so the order of `files`
  // matters.
  const harmless = addresses.slice(-2);
  await vi.waitFor(async () => expect(await shown()).toEqual(harmless), { timeout: 60_000, interval: 200 });
  await refusal;
  // Checked again after the refusal, as the slow picture could otherwise have turned up after the
  // first check.
  expect(await shown()).toEqual(harmless);
});

test('a download that never ends is given up', async () => {
  const server = createServer((_, response) => {
    // Writes a part but never ends the answer, so the download stays open until the page drops it.
    response.writeHead(200, { 'Access-Control-Allow-Origin': '*' }).write('the first part');
    // The connection closes when the page gives up, and this then closes the server, whose 'close'
    // event ends the test.
    response.on('close', () => server.close());
  }).listen(0);
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  await page.evaluate((address) => {
    const { timeout } = AbortSignal;
    // Shortens each time limit to a twentieth, so a limit of 20 seconds would pass in one.
    AbortSignal.timeout = (milliseconds) => timeout.call(AbortSignal, milliseconds / 20);
    showRemote([address]);
  }, `http://localhost:${port}`);
  await once(server, 'close');
});

test('a picture of the screen is complete and upright', async () => {
  const [size, corner] = await page.evaluate(async () => {
    const picture = await createImageBitmap((await ports.takePicture())!);
    const { width, height } = document.querySelector('canvas')!;
    const context = new OffscreenCanvas(width, height).getContext('2d')!;
    context.drawImage(picture, 0, 0);
    // This point is 10 pixels from the right and the top edge, within the green square. In a
    // picture that was upside down or cut off, another colour would be there.
    return [[picture.width - width, picture.height - height], [...context.getImageData(width - 10, 10, 1, 1).data]];
  });
  expect([size, corner]).toEqual([
    [0, 0],
    [0, 255, 0, 255],
  ]);
});

test('a program that fails to load is requested again, then the player gets a message and can retry by a tap', async () => {
  const start = await page.context().newPage();
  let asked = 0;
  await start.route('**/src/main.ts*', (route) => {
    asked++;
    return route.abort();
  });
  // Opens the game's own start page rather than the page for tests.
  await start.goto(new URL('/', page.url()).href);
  await start.getByText('游戏加载失败').waitFor();
  // The second request passes the cache, the third comes from the reloaded page.
  expect(asked).toBe(3);
  // From here on the program can be loaded, so the retry succeeds.
  await start.unrouteAll();
  const reloaded = start.waitForEvent('load');
  await start.mouse.click(100, 100);
  await start.getByText('加载中').waitFor();
  await reloaded;

  // This time the file arrives but can't be parsed as JavaScript, which has to lead to another
  // message than a failed request.
  await start.route('**/src/main.ts*', (route) =>
    route.fulfill({ contentType: 'text/javascript', body: 'words of tomorrow' }),
  );
  await start.reload();
  await start.getByText('浏览器版本过低').waitFor();
  await start.close();
});

test('an older browser gets the functions that it lacks', async () => {
  // Runs unchanged in both tabs, so it must not use anything from outside itself.
  const use = () => {
    const context = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
    const path = new Path2D();
    // Corners with different radii: 40 across and 10 down, so the two corners of a side meet
    // exactly in the middle of its 80.
    path.roundRect(100, 10, 80, 60, { x: 40, y: 10 });
    // A radius of 99 doesn't fit. All corners are scaled down together until two of them fill the
    // shorter side, here to 40 / 2 = 20.
    context.roundRect(10, 10, 60, 40, 99);
    context.fill();
    context.fill(path);
    // Asks only whether a pixel is more than half covered, so slightly different smoothing at the
    // edges doesn't matter.
    const isFilled = (x: number, y: number) => context.getImageData(x, y, 1, 1).data[3]! > 128;
    // The first six are in the left rectangle, from 10 to 70, the others in the right one, from
    // 100 to 180.
    const places = [12, 16, 24, 40, 60, 68, 102, 110, 140, 170, 178];
    // Without a comparison numbers are sorted as text, which gives 12, 5, 7, 9; with it, 5, 7, 9,
    // 12. The list itself comes last in `sorted`, to show that it has kept its order.
    const list = [5, 12, 7, 9];
    return {
      sorted: [list.toSorted(), list.toSorted((a, b) => a - b), list],
      found: [list.findLast((one) => one > 6), list.findLast((one) => one > 99), list.findLastIndex((one) => one > 9)],
      ends: [list.at(-1), list.at(9), 'abc'.at(-2)],
      owns: [Object.hasOwn({ a: undefined }, 'a'), Object.hasOwn({}, 'toString')],
      signal: AbortSignal.timeout(99) instanceof AbortSignal,
      rounded: [12, 18, 45, 66].map((y) => places.map((x) => Number(isFilled(x, y))).join('')),
    };
  };
  const older = await page.context().newPage();
  await older.addInitScript(() => {
    // Removed before the page's scripts run, so the engine finds them lacking when it starts.
    for (const [owner, ...names] of [
      [Array.prototype, 'at', 'toSorted', 'findLast', 'findLastIndex'],
      [String.prototype, 'at'],
      [Object, 'hasOwn'],
      [AbortSignal, 'timeout'],
      [Path2D.prototype, 'roundRect'],
      [CanvasRenderingContext2D.prototype, 'roundRect'],
    ] as const)
      for (const name of names) Reflect.deleteProperty(owner, name);
  });
  await older.goto(page.url());
  await older.waitForFunction('globalThis.events');
  // The browser's built-in functions in the shared page provide the expected values.
  expect(await older.evaluate(use)).toEqual(await page.evaluate(use));
  await older.close();
});
