import type { Page } from 'playwright-core';

const COLUMNS = 8;
/** So many pictures on a sheet still show their details. */
const MOST_SHARP = 64;
/** Where a sheet finds its pictures; no such host is ever asked. */
const HOST = 'http://sheet/';
/** Milliseconds for what takes long when the machine is busy. */
const PATIENCE = 120_000;

export type Captioned = [caption: string, picture: Buffer];

interface Look {
  width: number;
  /** Pixels of the file for each of the sheet's. */
  scale: number;
  style: string;
}

/** Paints pictures with their captions as the style says, and saves that as one. */
export async function paint(game: Page, file: string, pictures: Captioned[], { width, scale, style }: Look) {
  const page = await game
    .context()
    .browser()!
    .newPage({ deviceScaleFactor: scale, viewport: { width, height: 400 } });
  // Hundreds of pictures are too much for the text of a page: it fetches one after the other.
  await page.route(`${HOST}*`, (route) =>
    route.fulfill({ contentType: 'image/png', body: pictures[Number(route.request().url().slice(HOST.length))]![1] }),
  );
  const cells = pictures.map(
    ([caption], at) => `<figure><img src="${HOST}${at}"><figcaption>${caption}</figcaption></figure>`,
  );
  await page.setContent(`<!doctype html><style>${style}</style>${cells.join('')}`, { timeout: PATIENCE });
  await page.screenshot({ path: file, fullPage: true, timeout: PATIENCE });
  await page.close();
}

/** Saves pictures on one sheet. Many are smaller and in more columns: a browser paints no page of any size. */
export async function saveSheet(game: Page, file: string, pictures: Captioned[]) {
  const { length } = pictures;
  // An even number keeps pairs together.
  const columns = Math.min(length, Math.max(COLUMNS, 2 * Math.ceil(Math.sqrt(length) / 2)));
  const style = `
    body { margin: 12px; display: grid; grid-template-columns: repeat(${columns}, 270px); gap: 12px; background: #222 }
    figure { margin: 0; color: #fff; font: 16px sans-serif; text-align: center } img { width: 270px }`;
  await paint(game, file, pictures, { width: columns * 282 + 12, scale: length > MOST_SHARP ? 1 : 2, style });
}
