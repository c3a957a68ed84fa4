import { mkdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { headless } from '#server/headless';
import { openGame } from '../test/help/browser';

const FOLDER = 'shots';
const COLUMNS = 8;
/** Milliseconds for a screen to open, and for what it asks of the servers and of the resource folder. */
const SETTLE = 1200;

/** What `/?shots` puts at the page's disposal. */
interface Shots {
  names: string[];
  show(name: string): Promise<void>;
}
declare const shots: Shots;

/** Without a Chinese font every character is the same empty box. */
const hasChineseFont = (page: Page) =>
  page.evaluate(() => {
    const context = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
    context.font = '40px sans-serif';
    const draw = (letter: string) => {
      context.clearRect(0, 0, 60, 60);
      context.fillText(letter, 5, 45);
      return context.getImageData(0, 0, 60, 60).data.join();
    };
    return draw('飞') !== draw('机');
  });

/** All pictures on one sheet, with their names. */
async function saveSheet(page: Page, names: string[]) {
  const cells = names.map((name) => {
    const picture = readFileSync(join(FOLDER, `${name}.png`)).toString('base64');
    return `<figure><img src="data:image/png;base64,${picture}"><figcaption>${name}</figcaption></figure>`;
  });
  const columns = Math.min(COLUMNS, names.length);
  await page.setViewportSize({ width: columns * 282 + 12, height: 400 });
  await page.setContent(`<style>
    body { margin: 12px; display: grid; grid-template-columns: repeat(${columns}, 270px); gap: 12px; background: #222 }
    figure { margin: 0; color: #fff; font: 16px sans-serif; text-align: center } img { width: 270px }
  </style>${cells.join('')}`);
  await page.screenshot({ path: join(FOLDER, 'index.png'), fullPage: true });
}

/** Saves a picture of every screen, or of those named, and a sheet of them all. */
export async function main(wanted: string[]) {
  headless();
  const { page, problems, close } = await openGame('/?shots', { deviceScaleFactor: 2 });
  try {
    if (!(await hasChineseFont(page))) {
      console.error('No Chinese font on this machine: install one, such as fonts-noto-cjk, and try again.');
      return 1;
    }
    await page.waitForFunction('globalThis.shots');
    const known = await page.evaluate(() => shots.names);
    const unknown = wanted.filter((name) => !known.includes(name));
    if (unknown.length) {
      console.error(`No such screen: ${unknown.join(', ')}. There are: ${known.join(', ')}`);
      return 1;
    }
    mkdirSync(FOLDER, { recursive: true });
    const names = wanted.length ? wanted : known;
    for (const name of names) {
      problems.length = 0;
      await page.evaluate((screen) => shots.show(screen), name);
      await page.waitForTimeout(SETTLE);
      await page.screenshot({ path: join(FOLDER, `${name}.png`) });
      console.log([name, ...new Set(problems)].join('\n  '));
    }
    await saveSheet(page, names);
    return 0;
  } finally {
    await close();
  }
}
