import type { Page } from 'playwright-core';
import type { Plugin } from 'vite';

interface Place {
  x: number;
  y: number;
}

/** Seconds to wait for a text, also on a busy machine. */
const TIMEOUT = 120;

/** Lets `read` and `tap` work in a build, where the page can't import them. */
export const eyes: Plugin = {
  name: 'eyes',
  transform: (code, id) =>
    id.endsWith('/src/app/program.ts')
      ? `${code}
import { view } from '~/engine/view';
import { resting } from '/test/help/find';
Object.assign(globalThis, { eyes: { view, resting } });`
      : null,
};

/** In the page: converts a position in the game to one on the page. */
const ON_PAGE = `async ({ x, y }) => {
  const { view } = globalThis.eyes ?? (await import('/src/engine/view.ts'));
  const game = document.getElementById('game').getBoundingClientRect();
  const scale = game.width / view.width;
  return { x: game.left + x * scale, y: game.bottom - y * scale };
}`;

/** In the page: checks in each frame whether the thing is there and at rest, until the time is up. */
const READ = `async (text, seconds) => {
  const { resting } = globalThis.eyes ?? (await import('/test/help/find.ts'));
  const look = resting(text);
  for (const end = performance.now() + seconds * 1000; performance.now() < end; ) {
    const place = look();
    if (place) return (${ON_PAGE})(place);
    await new Promise(requestAnimationFrame);
  }
  return null;
}`;

/** Waits until a text or picture is there and at rest, and returns its position on the page. */
export async function read(page: Page, text: string): Promise<Place> {
  const place = await page.evaluate<Place | null>(`(${READ})(${JSON.stringify(text)}, ${TIMEOUT})`);
  if (!place) throw new Error(`the game never showed "${text}"`);
  return place;
}

/** Taps these one after the other, each as soon as it is at rest. */
export async function tap(page: Page, ...texts: string[]) {
  for (const text of texts) {
    const { x, y } = await read(page, text);
    await page.touchscreen.tap(x, y);
  }
}
