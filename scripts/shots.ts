/*
 * Starts the game in a browser, photographs the wanted screens one after another and puts the
 * results on a single sheet. The page has to finish loading before its clock is stopped; from then
 * on the shooting functions move time forward themselves. Each name selects one of these
 * functions, which returns the names of the pictures it saved, and the sheet reads those files
 * back. A screen that fails doesn't end the run but makes the returned status 1.
 */
import { existsSync, mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import { stagedNames } from '#server/game/staging';
import { headless } from '#server/headless';
import { clock } from '~/engine/clock';
import { openGame } from '../test/help/browser';
import { FOLDER, pictureOf, STEP } from './shots/camera';
import { shootReadme } from './shots/readme';
import { shootBlank, shootScreen } from './shots/screens';
import { type Captioned, saveSheet } from './shots/sheet';
import { shootTable } from './shots/table';

const TABLE = 'table:';
/** The name for the picture at the top of the README. */
const README = 'README';
/** Milliseconds that the program may take to start on a busy machine. */
const TIMEOUT = 120_000;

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
    // Two different characters give the same pixels only if both are drawn as the replacement box.
    return draw('飞') !== draw('机');
  });

/** Saves pictures of all screens, or of those named, and a sheet of them all. */
export async function main(args: string[]) {
  const { values, positionals: wanted } = parseArgs({
    args,
    allowPositionals: true,
    options: {
      frames: { type: 'string' },
      every: { type: 'string' },
      beside: { type: 'string' },
      blank: { type: 'boolean' },
    },
  });
  headless();
  const { page, problems, stopClock, close } = await openGame('/?shots', { deviceScaleFactor: 2 });
  try {
    if (!(await hasChineseFont(page))) {
      console.error('No Chinese font on this machine: install one, such as fonts-noto-cjk, and try again.');
      return 1;
    }
    // If any module has an error, the page doesn't start, and shows another text than while it loads.
    const settled = "globalThis.shots || document.getElementById('loading').textContent !== '加载中...'";
    await page.waitForFunction(settled, undefined, { timeout: TIMEOUT });
    // The wait also ends when loading has failed, so this tells the two outcomes apart and reports
    // the problems gathered so far.
    if (!(await page.evaluate('globalThis.shots'))) throw new Error(problems.join('\n'));
    stopClock();
    clock.holdCalendar();
    const known = await page.evaluate(() => shots.names);
    const all = [...known, README, ...stagedNames.map((name) => TABLE + name)];
    // Without arguments only the page's own screens are taken; the README picture and the tables
    // have to be asked for by name.
    const names = wanted.length ? wanted : known;
    // A table's name may end in a chair of one digit: table:laser:2 is looked up as table:laser.
    const unknown = names.filter((name) => !all.includes(name.replace(/:\d$/, '')));
    if (unknown.length) {
      console.error(`No such screen: ${unknown.join(', ')}. There are: ${all.join(', ')}`);
      return 1;
    }
    mkdirSync(FOLDER, { recursive: true });
    const taken: string[] = [];
    const failed: string[] = [];
    const shootFor = (name: string) => {
      if (name === README) return shootReadme;
      if (name.startsWith(TABLE)) return shootTable;
      return values.blank ? shootBlank : shootScreen;
    };
    for (const name of names) {
      const isTable = name.startsWith(TABLE);
      // By default a table gives a strip of 32 frames, 0.25 seconds apart, so the last one shows
      // 7.75 seconds after the first. Other names give one picture.
      const how = {
        frames: Number(values.frames ?? (isTable ? 32 : 1)),
        every: Number(values.every ?? (isTable ? 0.25 : STEP)),
      };
      try {
        const files = await shootFor(name)(page, name, how);
        taken.push(...files);
        console.log(files.join(' '));
      } catch (error) {
        failed.push(name);
        console.log(name, error);
      }
      // Emptying the list here keeps each problem under the screen during which it arose, and the
      // set prints repeated ones once.
      for (const problem of new Set(problems.splice(0))) console.log(`  ${problem}`);
    }
    const { beside } = values;
    // Mock-ups may leave "Layer" out of a scene's name.
    const besideOf = (name: string) =>
      beside && [name, name.replace('Layer', '')].find((one) => existsSync(join(beside, `${one}.png`)));
    // Each picture is followed directly by its counterpart from the other folder, if there is one,
    // so that both stand side by side on the sheet.
    const pairs = taken.flatMap((name): Captioned[] => {
      const other = besideOf(name);
      const own: Captioned = [name, pictureOf(name)];
      return other ? [own, [`${other} (${beside})`, pictureOf(other, beside)]] : [own];
    });
    await saveSheet(page, join(FOLDER, 'index.png'), pairs);
    if (failed.length) console.error(`Not taken: ${failed.join(', ')}`);
    // Turns the number of failures into a status of 0 or 1.
    return Math.sign(failed.length);
  } finally {
    // Also runs after the early returns above, so the game is closed on every way out once it has
    // opened.
    await close();
  }
}
