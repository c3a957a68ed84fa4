import { existsSync, mkdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import { world } from '#server/core/players';
import { dress, stage, stagedNames } from '#server/game/staging';
import { seatOf } from '#server/game/table';
import { headless } from '#server/headless';
import { director } from '~/engine/director';
import type { Shots } from '~/shots';
import { openGame } from '../test/help/browser';

const FOLDER = 'shots';
const COLUMNS = 8;
/** Seconds of the game's time for a screen to open, or to change. */
const SETTLE = 1.2;
/** Seconds that pass at once for the page, and for its servers: in between they hear each other. */
const STEP = 0.05;
const TABLE = 'table:';
/** Where a sheet finds its pictures; no such host is ever asked. */
const SHEET = 'http://sheet/';
/** So many pictures on a sheet still show their details. */
const MOST_SHARP = 64;
/** Milliseconds for what takes long when the machine is busy. */
const PATIENCE = 120_000;

/** What `/?shots` puts at the page's disposal. */
declare const shots: Shots;

interface Film {
  frames: number;
  every: number;
}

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

/** Pictures on one sheet, with their captions. Many are smaller and in more columns: a browser paints no page of any size. */
async function saveSheet(game: Page, file: string, pictures: [caption: string, picture: Buffer][]) {
  const { length } = pictures;
  // An even number keeps pairs together.
  const columns = Math.min(length, Math.max(COLUMNS, 2 * Math.ceil(Math.sqrt(length) / 2)));
  const page = await game
    .context()
    .browser()!
    .newPage({
      deviceScaleFactor: length > MOST_SHARP ? 1 : 2,
      viewport: { width: columns * 282 + 12, height: 400 },
    });
  // Hundreds of pictures are too much for the text of a page: it fetches one after the other.
  await page.route(`${SHEET}*`, (route) =>
    route.fulfill({ contentType: 'image/png', body: pictures[Number(route.request().url().slice(SHEET.length))]![1] }),
  );
  const cells = pictures.map(
    ([caption], at) => `<figure><img src="${SHEET}${at}"><figcaption>${caption}</figcaption></figure>`,
  );
  const content = `<style>
    body { margin: 12px; display: grid; grid-template-columns: repeat(${columns}, 270px); gap: 12px; background: #222 }
    figure { margin: 0; color: #fff; font: 16px sans-serif; text-align: center } img { width: 270px }
  </style>${cells.join('')}`;
  await page.setContent(content, { timeout: PATIENCE });
  await page.screenshot({ path: file, fullPage: true, timeout: PATIENCE });
  await page.close();
}

/** Lets time pass for the page and its servers alike; it stands still in between. */
async function pass(page: Page, seconds: number) {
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
async function film(page: Page, name: string, { frames, every }: Film) {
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

/** Takes all pictures of a screen, and gives their names. */
async function shootScreen(page: Page, name: string, how: Film): Promise<string[]> {
  const isPlayed = await page.evaluate((screen) => shots.show(screen), name);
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

/** Takes a screen as it is before anything has come for it. */
async function shootBlank(page: Page, screen: string, how: Film): Promise<string[]> {
  await page.evaluate((name) => shots.showBlank(name), screen);
  await pass(page, SETTLE);
  const name = `${screen}-blank`;
  await film(page, name, how);
  return [name];
}

/** Takes what a special target or a skin brings at a table: for the own seat, or for the chair that is named. */
async function shootTable(page: Page, wish: string, how: Film): Promise<string[]> {
  const [, name = '', chair] = wish.split(':');
  const wait = async (what: string, isDone: () => unknown) => {
    for (let seconds = 0; !(await isDone()); seconds += STEP) {
      if (seconds > 60) throw new Error(`${wish}: no ${what}`);
      await pass(page, STEP);
    }
  };
  const visitor = () => [...world.players.values()].find(({ hall }) => hall);
  if (!visitor()) await page.evaluate(() => shots.signIn());
  const player = visitor()!;
  if (!seatOf(player)) {
    if (!chair) dress(player, name);
    await page.evaluate(() => shots.visitRoom(0));
    await wait('seat', () => page.evaluate(() => shots.isSeated()));
    await pass(page, 3);
  }
  const own = seatOf(player)!;
  const catcher = chair ? own.table.seats.get(Number(chair)) : own;
  if (!catcher) throw new Error(`${wish}: nobody sits there, but on ${[...own.table.seats.keys()].join(', ')}`);
  const catchFor = stage(own, name);
  await wait('target in sight', () => catchFor(catcher));
  const file = wish.replaceAll(':', '-');
  await film(page, file, how);
  return [file];
}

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
    await page.waitForFunction('globalThis.shots', undefined, { timeout: PATIENCE });
    stopClock();
    const known = await page.evaluate(() => shots.names);
    const names = wanted.length ? wanted : known;
    const all = [...known, ...stagedNames.map((name) => TABLE + name)];
    const unknown = names.filter((name) => !all.includes(name.replace(/:\d$/, '')));
    if (unknown.length) {
      console.error(`No such screen: ${unknown.join(', ')}. There are: ${all.join(', ')}`);
      return 1;
    }
    mkdirSync(FOLDER, { recursive: true });
    const taken: string[] = [];
    const failed: string[] = [];
    const shoot = values.blank ? shootBlank : shootScreen;
    for (const name of names) {
      const isTable = name.startsWith(TABLE);
      const how = {
        frames: Number(values.frames ?? (isTable ? 32 : 1)),
        every: Number(values.every ?? (isTable ? 0.25 : STEP)),
      };
      try {
        const files = await (isTable ? shootTable : shoot)(page, name, how);
        taken.push(...files);
        console.log(files.join(' '));
      } catch (error) {
        failed.push(name);
        console.log(name, error);
      }
      for (const problem of new Set(problems.splice(0))) console.log(`  ${problem}`);
    }
    const pictureOf = (folder: string, name: string) => readFileSync(join(folder, `${name}.png`));
    const { beside } = values;
    // Mock-ups may leave out what all scenes are called.
    const besideOf = (name: string) =>
      beside && [name, name.replace('Layer', '')].find((one) => existsSync(join(beside, `${one}.png`)));
    const pairs = taken.flatMap((name): [string, Buffer][] => {
      const other = besideOf(name);
      const own: [string, Buffer] = [name, pictureOf(FOLDER, name)];
      return other ? [own, [`${other} (${beside})`, pictureOf(beside!, other)]] : [own];
    });
    await saveSheet(page, join(FOLDER, 'index.png'), pairs);
    if (failed.length) console.error(`Not taken: ${failed.join(', ')}`);
    return Math.sign(failed.length);
  } finally {
    await close();
  }
}
