import type { Page } from 'playwright-core';

interface Place {
  x: number;
  y: number;
}

/** Seconds in which a text has to come, also on a busy machine. */
const PATIENCE = 120;

/** In the page: where it shows a place of the game. */
const ON_PAGE = `async ({ x, y }) => {
  const { view } = await import('/src/engine/view.ts');
  const game = document.getElementById('game').getBoundingClientRect();
  const scale = game.width / view.width;
  return { x: game.left + x * scale, y: game.bottom - y * scale };
}`;

/** In the page: looks in each frame until the thing is there and has come to rest, or until it is too late. */
const READ = `async (text, seconds) => {
  const { resting } = await import('/test/help/find.ts');
  const look = resting(text);
  for (const end = performance.now() + seconds * 1000; performance.now() < end; ) {
    const place = look();
    if (place) return (${ON_PAGE})(place);
    await new Promise(requestAnimationFrame);
  }
  return null;
}`;

/** Waits until it is there and has come to rest; gives its place on the page. */
export async function read(page: Page, text: string): Promise<Place> {
  const place = await page.evaluate<Place | null>(`(${READ})(${JSON.stringify(text)}, ${PATIENCE})`);
  if (!place) throw new Error(`the game never showed "${text}"`);
  return place;
}

/** Taps one after the other, each as soon as it is there. */
export async function tap(page: Page, ...texts: string[]) {
  for (const text of texts) {
    const { x, y } = await read(page, text);
    await page.touchscreen.tap(x, y);
  }
}
