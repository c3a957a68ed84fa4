/*
 * Runs the audio player in a real browser page and checks which sounds start, and when. START
 * wraps the start method of audio sources, so that `heard` records them, and puts the player into
 * a global variable; it must run after the page has loaded and before anything is played. The
 * tests then play by evaluating text in the page, and imitate a first touch, a hidden page and an
 * interruption of the audio context.
 */
import { expect, onTestFinished, test } from 'vitest';
import { openPage } from './help/browser';

/** In the page: starts its player. `heard` lists all sounds that start, with whether a part of them repeats. */
const START = `async () => {
  globalThis.heard = [];
  const { start } = AudioBufferSourceNode.prototype;
  AudioBufferSourceNode.prototype.start = function (...when) {
    if (this.context instanceof AudioContext) heard.push(this.loopEnd > this.loopStart ? 'held' : 'whole');
    return start.apply(this, when);
  };
  const { PagePlayer } = await import('/src/common/audio/PagePlayer.ts');
  globalThis.presence = (await import('/src/engine/presence.ts')).presence;
  globalThis.player = new PagePlayer();
}`;
/** In the page: whether sounds can be heard. */
const STATE = "import('/src/common/audio/synthesiser.ts').then(({ context }) => context.state)";

test.each([
  ['computed in a worker', "worker-src 'self'", false],
  ['computed by the page if its policy forbids workers', "worker-src 'none'", true],
])('effects are %s', async (_, policy, isForbidden) => {
  const { page, problems, close } = await openPage('/test/pages/engine.html');
  onTestFinished(close);
  await page.route('**/engine.html', async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, headers: { ...response.headers(), 'Content-Security-Policy': policy } });
  });
  // A policy applies to a document from its loading on, so the page must load again through the
  // route. This also discards its globals, which is why START runs afterwards.
  await page.reload();
  await page.waitForFunction('globalThis.events');
  // START is the text of a function: the parentheses make it an expression that can be called. The
  // evaluation waits for its promise, so the player exists on the next line.
  await page.evaluate(`(${START})()`);
  const play = (name: string, loop: boolean) =>
    page.evaluate<number>(`player.play('audio/${name}', { loop: ${loop}, volume: 1 })`);
  const heard = () => page.evaluate('heard');

  // Before the first touch there is silence. Then loops start, and effects are forgotten.
  await play('click', false);
  const beam = await play('laser_emission', true);
  await page.waitForTimeout(500);
  expect(await heard()).toEqual([]);
  await page.touchscreen.tap(100, 100);
  // Exactly one entry: the loop was kept until the touch, but the click from before it was not.
  await expect.poll(heard, { timeout: 60_000 }).toEqual(['held']);
  await page.evaluate(`player.stop(${beam})`);
  // An effect that comes too late is dropped, but the next one is ready.
  await expect.poll(() => play('click', false).then(heard), { timeout: 60_000 }).toContain('whole');
  expect(problems.some((problem) => problem.includes('the page computes all effects itself'))).toBe(isForbidden);
});

test('music that was still loading when the player left waits until he is back', async () => {
  const { page, close } = await openPage('/test/pages/engine.html');
  onTestFinished(close);
  await page.waitForFunction('globalThis.events');
  await page.evaluate(`(${START})()`);
  await page.evaluate("player.play('audio/bgm_home', { loop: true, volume: 1 })");
  // Both happen in a single evaluation, with the hiding first, so the touch finds the player
  // already gone.
  await page.evaluate("presence.hide(), dispatchEvent(new Event('pointerdown'))");
  // A source that has started need not be audible: the context is still suspended, and its time
  // stands still until the player returns.
  await page.waitForFunction('heard.length');
  expect(await page.evaluate(STATE)).toBe('suspended');
  await page.evaluate('presence.show()');
  await expect.poll(() => page.evaluate(STATE)).toBe('running');
});

test("effects during a phone call don't sound after it, but the tap that ends the silence does", async () => {
  const { page, close } = await openPage('/test/pages/engine.html');
  onTestFinished(close);
  await page.waitForFunction('globalThis.events');
  await page.evaluate(`(${START})()`);
  const click = "player.play('audio/click', { loop: false, volume: 1 })";
  const heard = () => page.evaluate('heard.length');
  await page.touchscreen.tap(100, 100);
  // Clicks again until one is heard. After that the effect is ready, so the silence below can't
  // come from loading.
  await expect.poll(() => page.evaluate(click).then(heard), { timeout: 60_000 }).toBeGreaterThan(0);
  // Suspends the context directly, without telling `presence`, just as an interruption from
  // outside would.
  await page.evaluate(`import('/src/common/audio/synthesiser.ts').then(({ context }) => context.suspend())`);
  await page.evaluate(`heard.length = 0; ${click}; ${click}`);
  await page.waitForTimeout(500);
  expect(await heard()).toBe(0);
  await page.evaluate(`dispatchEvent(new Event('pointerdown')), ${click}`);
  // Three clicks were played since the list was emptied. A count of 3 would mean that the two from
  // the silence had been stored up.
  await expect.poll(heard).toBe(1);
});
