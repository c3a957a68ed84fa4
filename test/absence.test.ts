import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { world } from '#server/core/players';
import { counted } from '#server/core/statistics';
import { type OpenPage, openGame, SMALL } from './help/browser';
import { read, tap } from './help/fingers';
import { until } from './help/practice';

let opened: OpenPage;
let page: Page;
beforeAll(async () => {
  opened = await openGame('/?scene=gameLayer', SMALL);
  page = opened.page;
  await read(page, 'feiji/game/menu/exit');
  // Browsers play no sound before the first touch, so the sounds are loaded then.
  await Promise.all([page.waitForResponse(/zzfx/), page.touchscreen.tap(135, 250)]);
});
afterAll(() => opened?.close());

/** In the page: hides or shows it, as a phone does. A hidden page draws no frames. */
const HIDE = `(isHidden) => {
  Object.defineProperty(document, 'hidden', { value: isHidden, configurable: true });
  if (isHidden) {
    const { requestAnimationFrame } = window;
    const waiting = [];
    window.requestAnimationFrame = (run) => waiting.push(run);
    window.wake = () => {
      window.requestAnimationFrame = requestAnimationFrame;
      for (const run of waiting) requestAnimationFrame(run);
    };
  } else window.wake();
  document.dispatchEvent(new Event('visibilitychange'));
}`;

test('a page that is hidden while a finger fires stops firing, and keeps its seat', async () => {
  const player = [...world.players.values()].find(({ game }) => game)!;
  const { hall, game } = player;
  const phone = await page.context().newCDPSession(page);
  const finger = (type: 'touchStart' | 'touchCancel') =>
    phone.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchStart' ? [{ x: 135, y: 300 }] : [] });
  /** Shots that the server has received, once none is on its way any more. */
  const shots = async () => {
    await page.evaluate("import('/src/app/quiet.ts').then(({ quiet }) => quiet())");
    return counted(player, 'shots').ever;
  };
  const isAway = () => page.evaluate("import('/src/engine/presence.ts').then(({ presence }) => presence.isAway)");
  const fire = async () => {
    const before = await shots();
    await finger('touchStart');
    await until(() => counted(player, 'shots').ever > before + 1);
  };

  await fire();
  // The phone takes over the finger for a gesture of its own.
  await finger('touchCancel');
  const first = await shots();
  await page.waitForTimeout(1000);
  expect(await shots()).toBe(first);

  await fire();
  await page.evaluate(`(${HIDE})(true)`);
  const second = await shots();
  await page.waitForTimeout(10_000);
  expect(await isAway()).toBe(true);
  await page.evaluate(`(${HIDE})(false)`);
  await page.waitForTimeout(1000);
  expect([await isAway(), await shots()]).toEqual([false, second]);
  expect([player.hall === hall, player.game === game]).toEqual([true, true]);
});

test("Escape and the phone's back button press the topmost close button, and never leave the game", async () => {
  await page.keyboard.press('Escape');
  await read(page, '退出');
  await page.evaluate('history.back()');
  await page.waitForFunction("history.state === 'stay'");
  const isOpen = () => page.evaluate(`import('/test/help/find.ts').then(({ find }) => find('退出') !== null)`);
  await expect.poll(isOpen, { timeout: 60_000 }).toBe(false);
});

/** In the page: the names of all popups. */
const NAMES = `async () => {
  const { prefabNames } = await import('/src/common/ui/screens.ts');
  const scenes = ['launcher', 'hotUpdate', 'login', 'hallLayer', 'hongbaoLayer', 'gameLayer'];
  return prefabNames().filter((name) => !scenes.includes(name));
}`;

/** In the page: opens a screen for two frames, and returns whether it opened. */
const OPEN = `async (name) => {
  const { openPrefab } = await import('/src/common/ui/screens.ts');
  const screen = openPrefab(name);
  const isOpen = Boolean(screen?.node.isLive);
  for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
  screen?.node.destroy();
  return isOpen;
}`;

/** Seconds for one screen, also on a busy machine. Without this, a screen that hangs would block all other tests. */
const TIMEOUT = 60;

function opens(page: Page, name: string): Promise<boolean> {
  const late = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error(`${name} hangs`)), TIMEOUT * 1000).unref();
  });
  return Promise.race([page.evaluate<boolean>(`(${OPEN})('${name}')`), late]);
}

test('without a network every screen opens, and the player can leave the room', async () => {
  // Here each worker that makes sounds is loaded from the server. A build contains its code.
  await page.evaluate("import('/src/engine/sound.ts').then(({ speaker }) => speaker.player.preload('audio'))");
  await page.context().setOffline(true);
  const asked: string[] = [];
  const { origin } = new URL(page.url());
  page.on('request', (request) => {
    // The browser may request the page's icon at any time. PNG files are loaded when they are first shown.
    const isExpected = ['other', 'image'].includes(request.resourceType());
    if (request.url().startsWith(origin) && !isExpected) asked.push(request.url());
  });
  const missing: string[] = [];
  for (const name of await page.evaluate<string[]>(`(${NAMES})()`)) if (!(await opens(page, name))) missing.push(name);
  expect(missing).toEqual([]);
  // The game has noticed the lost connection, and leads the player out of the room and to the login.
  await tap(page, '确定');
  await read(page, '快速开始');
  expect(asked).toEqual([]);
});
