import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openGame, SMALL } from './help/browser';
import { read, tap } from './help/fingers';

/** In the page: all that opens over the table. */
const NAMES = `async () => {
  const { prefabNames } = await import('/src/common/ui/screens.ts');
  const scenes = ['launcher', 'hotUpdate', 'login', 'hallLayer', 'hongbaoLayer', 'gameLayer'];
  return prefabNames().filter((name) => !scenes.includes(name));
}`;

/** In the page: opens a screen for two frames, and says whether it came. */
const OPEN = `async (name) => {
  const { openPrefab } = await import('/src/common/ui/screens.ts');
  const screen = openPrefab(name);
  const isOpen = Boolean(screen?.node.isLive);
  for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
  screen?.node.destroy();
  return isOpen;
}`;

/** Seconds for one screen, also on a busy machine: one that hangs would hold up all other tests. */
const PATIENCE = 60;

function opens(page: Page, name: string): Promise<boolean> {
  const late = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error(`${name} hangs`)), PATIENCE * 1000).unref();
  });
  return Promise.race([page.evaluate<boolean>(`(${OPEN})('${name}')`), late]);
}

test('without a network every screen opens, and the room can be left', async () => {
  const { page, close } = await openGame('/?scene=gameLayer', SMALL);
  try {
    await read(page, 'feiji/game/menu/exit');
    // Browsers let nothing be heard before the first touch, so the sounds come with it.
    await Promise.all([page.waitForResponse(/zzfx/), page.touchscreen.tap(135, 250)]);

    await page.context().setOffline(true);
    const asked: string[] = [];
    const { origin } = new URL(page.url());
    page.on('request', (request) => {
      // The browser itself asks for the page's icon when it likes.
      if (request.url().startsWith(origin) && request.resourceType() !== 'other') asked.push(request.url());
    });
    const missing: string[] = [];
    for (const name of await page.evaluate<string[]>(`(${NAMES})()`))
      if (!(await opens(page, name))) missing.push(name);
    expect(missing).toEqual([]);
    // The game has noticed by itself, and leads out of the room and on to the login.
    await tap(page, '确定');
    await read(page, '快速开始');
    expect(asked).toEqual([]);
  } finally {
    await close();
  }
});
