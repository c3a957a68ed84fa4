import { expect, onTestFinished, test } from 'vitest';
import { browse, SMALL } from './help/browser';
import { hostGame } from './help/host';

test('a build loads its program and pictures once, even if the browser stores nothing', async () => {
  const host = await hostGame();
  onTestFinished(host.close);
  const { page, problems, close } = await browse('about:blank', SMALL);
  onTestFinished(close);
  const inspector = await page.context().newCDPSession(page);
  await inspector.send('Network.enable');
  await inspector.send('Network.setCacheDisabled', { cacheDisabled: true });
  await page.goto(host.address);
  // Set when the program has started.
  await page.waitForFunction('globalThis.Hall');
  const large = host.asked.map((url) => /index|program|pictures/.exec(url)?.[0]).filter(Boolean);
  expect(large).toEqual(['index', 'program', 'pictures']);
  expect(problems).toEqual([]);
});
