import { expect, test } from 'vitest';
import { openGame, SMALL } from './help/browser';
import { read, tap } from './help/fingers';

/** In the page: opens one screen after the other over the table, and names those that did not come. */
const OPEN_ALL = `async () => {
  const { openPrefab, prefabNames } = await import('/src/common/ui/screens.ts');
  const scenes = ['launcher', 'hotUpdate', 'login', 'hallLayer', 'hongbaoLayer', 'gameLayer'];
  const missing = [];
  for (const name of prefabNames().filter((name) => !scenes.includes(name))) {
    const screen = openPrefab(name);
    if (!screen?.node.isLive) missing.push(name);
    for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
    screen?.node.destroy();
  }
  return missing;
}`;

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
    expect(await page.evaluate(`(${OPEN_ALL})()`)).toEqual([]);
    // The game has noticed by itself, and leads out of the room and on to the login.
    await tap(page, '确定');
    await read(page, '快速开始');
    expect(asked).toEqual([]);
  } finally {
    await close();
  }
});
