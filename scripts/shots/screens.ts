import type { Page } from 'playwright-core';
import { type Film, film, pass } from './camera';

/** Seconds of the game's time that a screen takes to open, or to change. */
const SETTLE = 1.2;

/** Takes all pictures of a screen, alone or over the current one, and returns their names. */
export async function shootScreen(page: Page, name: string, how: Film, way: 'show' | 'open' = 'show') {
  const isPlayed = await page.evaluate(([screen, does]) => shots[does](screen), [name, way] as const);
  if (!isPlayed) {
    // A strip shows how it opens.
    if (how.frames === 1) await pass(page, SETTLE);
    await film(page, name, how);
    return [name];
  }
  const taken: string[] = [];
  for (let isTimed = false; ; ) {
    const moment = await page.evaluate(() => shots.next());
    if (moment === null) return taken;
    if (typeof moment === 'number') await pass(page, moment);
    else {
      if (!isTimed && how.frames === 1) await pass(page, SETTLE);
      taken.push(moment ? `${name}-${moment}` : name);
      await film(page, taken.at(-1)!, how);
    }
    isTimed = typeof moment === 'number';
  }
}

/** Takes a screen as it is before any data has come. */
export async function shootBlank(page: Page, screen: string, how: Film): Promise<string[]> {
  await page.evaluate((name) => shots.showBlank(name), screen);
  if (how.frames === 1) await pass(page, SETTLE);
  const name = `${screen}-blank`;
  await film(page, name, how);
  return [name];
}
