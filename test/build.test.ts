/*
 * Opens a hosted build in a browser and checks what it loads and whether it recovers from
 * incomplete files. Both tests share one host, whose `asked` list is not cleared in between, so
 * the test that counts downloads has to run first.
 */
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest';
import { browse, SMALL } from './help/browser';
import { hostGame } from './help/host';

let host: Awaited<ReturnType<typeof hostGame>>;
beforeAll(async () => {
  host = await hostGame();
});
afterAll(() => host?.close());

test('a build loads its program and pictures once, even if the browser stores nothing', async () => {
  // Starts on an empty page, so that the cache is off before the game's first request.
  const { page, problems, close } = await browse('about:blank', SMALL);
  onTestFinished(close);
  const inspector = await page.context().newCDPSession(page);
  await inspector.send('Network.enable');
  await inspector.send('Network.setCacheDisabled', { cacheDisabled: true });
  await page.goto(host.address);
  // Set when the program has started.
  await page.waitForFunction('globalThis.Hall');
  // Repeated downloads are not merged: a program loaded twice would appear twice and fail the
  // comparison.
  const large = host.asked.map((url) => /pixi|index|program|pictures/.exec(url)?.[0]).filter(Boolean);
  expect(large.sort()).toEqual(['index', 'pictures', 'pixi', 'program']);
  // An error in the program names its file, so that a source map leads to the code.
  const stack = page.evaluate('new Promise(DataManager.initGameData).catch((error) => error.stack)');
  expect(await stack).toMatch(/assets\/program-.+\.js:\d+:\d+/);
  expect(problems).toEqual([]);
});

test('a build starts even if the browser has cached half a file', async () => {
  for (const name of ['index-', 'program']) host.halves.add(name);
  const { page, close } = await browse(host.address, SMALL);
  onTestFinished(close);
  await page.waitForFunction('globalThis.Hall');
  // Both names must be used up, or the start would prove nothing about half files.
  expect(host.halves.size).toBe(0);
});
