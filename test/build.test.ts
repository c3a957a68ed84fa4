import { expect, onTestFinished, test } from 'vitest';
import { browse, SMALL } from './help/browser';
import { hostGame } from './help/host';

test('program and pictures of a build come once, also where the browser keeps nothing', async () => {
  const host = await hostGame();
  onTestFinished(host.close);
  const { page, problems, close } = await browse('about:blank', SMALL);
  onTestFinished(close);
  const inspector = await page.context().newCDPSession(page);
  await inspector.send('Network.enable');
  await inspector.send('Network.setCacheDisabled', { cacheDisabled: true });
  await page.goto(host.address);
  // It is published when the program has started.
  await page.waitForFunction('globalThis.Hall');
  const large = host.asked.map((url) => /index|program|pictures/.exec(url)?.[0]).filter(Boolean);
  expect(large).toEqual(['index', 'program', 'pictures']);
  expect(problems).toEqual([]);
});
