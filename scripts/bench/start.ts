import { openPage } from '../../test/help/browser';
import { verdict } from './verdict';

const VISITS = 9;
const LIMIT = 1.5;

/** The page and what it shows once it stands. */
const PAGES = {
  game: ['/', "document.querySelector('canvas') && !document.getElementById('loading')"],
  empty: ['/scripts/bench/empty.html', "document.querySelector('canvas')"],
} as const;

/** How long a new player waits for the first scene, and how long for a page with nothing but the library. */
export async function measureStart() {
  const { page, close } = await openPage(PAGES.empty[0]);
  const visit = async (name: keyof typeof PAGES) => {
    const [path, stands] = PAGES[name];
    const context = await page.context().browser()!.newContext();
    const tab = await context.newPage();
    await tab.goto(new URL(path, page.url()).href, { waitUntil: 'commit' });
    const time = await tab.waitForFunction(`document.body && ${stands} && performance.now()`);
    const passed = Number(await time.jsonValue());
    await context.close();
    return passed;
  };
  try {
    // The first visit also has the server put the pages together.
    await visit('game');
    const times: Record<keyof typeof PAGES, number>[] = [];
    for (let i = 0; i < VISITS; i++) times.push({ game: await visit('game'), empty: await visit('empty') });
    const { game, empty } = times.sort((a, b) => a.game / a.empty - b.game / b.empty)[VISITS >> 1]!;
    const ratio = game / empty;
    return `the first scene stands after ${game.toFixed()} ms, an empty PixiJS page after ${empty.toFixed()} ms, ratio ${ratio.toFixed(2)}${verdict(ratio <= LIMIT, String(LIMIT))}`;
  } finally {
    await close();
  }
}
