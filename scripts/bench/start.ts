import { openPage } from '../../test/help/browser';
import { verdict } from './verdict';

const VISITS = 9;
const LIMIT = 1.5;

/** Each page, and a condition that is true once it has opened. */
const PAGES = {
  game: ['/', "document.querySelector('canvas') && !document.getElementById('loading')"],
  empty: ['/scripts/bench/empty.html', "document.querySelector('canvas')"],
} as const;

/** Compares the time until the first scene with that of a page that only loads the library. */
export async function measureStart() {
  const { page, close } = await openPage(PAGES.empty[0]);
  const visit = async (name: keyof typeof PAGES) => {
    const [path, isOpen] = PAGES[name];
    const context = await page.context().browser()!.newContext();
    const tab = await context.newPage();
    await tab.goto(new URL(path, page.url()).href, { waitUntil: 'commit' });
    const time = await tab.waitForFunction(`document.body && ${isOpen} && performance.now()`);
    const passed = Number(await time.jsonValue());
    await context.close();
    return passed;
  };
  try {
    // The first visit takes longer, because the server compiles the pages.
    await visit('game');
    const times: Record<keyof typeof PAGES, number>[] = [];
    for (let i = 0; i < VISITS; i++) times.push({ game: await visit('game'), empty: await visit('empty') });
    const { game, empty } = times.sort((a, b) => a.game / a.empty - b.game / b.empty)[VISITS >> 1]!;
    const ratio = game / empty;
    return `the first scene opens after ${game.toFixed()} ms, an empty PixiJS page after ${empty.toFixed()} ms, ratio ${ratio.toFixed(2)}${verdict(ratio <= LIMIT, String(LIMIT))}`;
  } finally {
    await close();
  }
}
