import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { director } from '~/engine/director';
import type { Shots } from '~/shots';
import { saveSheet } from './sheet';

export const FOLDER = 'shots';
/** The page and its servers step through time by these seconds, and exchange their messages in between. */
export const STEP = 0.05;

declare global {
  /** Set by the page of `/?shots`. */
  const shots: Shots;
}

/** How many pictures to take, and how many seconds apart. More than one are saved as a strip. */
export interface Film {
  frames: number;
  every: number;
}

export const pictureOf = (name: string, folder = FOLDER) => readFileSync(join(folder, `${name}.png`));

/** Lets time pass for the page and its servers alike; it stands still in between. */
export async function pass(page: Page, seconds: number) {
  for (let left = Math.round(seconds / STEP); left > 0; left--) {
    director.step(STEP);
    await page.evaluate((step) => shots.pass(step), STEP);
  }
}

async function take(page: Page, path?: string) {
  await page.evaluate(() => shots.draw());
  return page.screenshot(path ? { path } : { scale: 'css' });
}

/** Takes one picture, or many of them as a strip. */
export async function film(page: Page, name: string, { frames, every }: Film) {
  const file = join(FOLDER, `${name}.png`);
  if (frames === 1) {
    await take(page, file);
    return;
  }
  const strip: [string, Buffer][] = [];
  for (let frame = 0; frame < frames; frame++) {
    strip.push([`${(frame * every).toFixed(2)} s`, await take(page)]);
    await pass(page, every);
  }
  await saveSheet(page, file, strip);
}
