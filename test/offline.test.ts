import { expect, test } from 'vitest';
import { openGame } from './help/browser';
import { read, tap } from './help/fingers';

/** In the page: opens one screen after the other over the table, and names those that did not come. */
const OPEN_ALL = `async () => {
  const { openPrefab, prefabNames, prefabOf } = await import('/src/common/ui/screens.ts');
  const scenes = ['launcher', 'hotUpdate', 'login', 'hallLayer', 'hongbaoLayer', 'gameLayer'];
  const missing = [];
  for (const name of prefabNames().filter((name) => !scenes.includes(name))) {
    const screen = openPrefab(name, null, { after: (opened) => [...(prefabOf(name).sample?.(opened) ?? [])] });
    if (!screen?.node.isLive) missing.push(name);
    for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
    screen?.node.destroy();
  }
  return missing;
}`;

test('without a network every screen opens, and the room can be left', async () => {
  const { page, close } = await openGame();
  try {
    await tap(page, '我已阅读并同意', '快速开始', '红包战区', '新手基地');
    await read(page, 'feiji/game/menu/exit');

    await page.context().setOffline(true);
    const asked: string[] = [];
    const { origin } = new URL(page.url());
    page.on('request', (request) => {
      if (request.url().startsWith(origin)) asked.push(request.url());
    });
    expect(await page.evaluate(`(${OPEN_ALL})()`)).toEqual([]);
    // The game has noticed by itself, and leads out of the room and on to the login.
    await tap(page, '确定');
    await read(page, '快速开始');
    expect(asked).toEqual([]);
  } finally {
    await close();
  }
}, 240_000);
