import type { Page } from 'playwright-core';

const COLUMNS = 8;
/** A sheet with more pictures than this is saved in half the resolution. */
const MOST_SHARP = 64;
/** The address of the pictures for the page. Requests to it are answered here, without a network. */
const HOST = 'http://sheet/';
/** Milliseconds that a step may take on a busy machine. */
const TIMEOUT = 120_000;

export type Captioned = [caption: string, picture: Buffer];

interface Look {
  width: number;
  /** Pixels of the file for each of the sheet's. */
  scale: number;
  style: string;
}

/** Puts pictures and their captions on a page with this style, and saves it as one picture. */
export async function paint(game: Page, file: string, pictures: Captioned[], { width, scale, style }: Look) {
  const page = await game
    .context()
    .browser()!
    .newPage({ deviceScaleFactor: scale, viewport: { width, height: 400 } });
  // Hundreds of pictures are too much for the text of one page, so it requests them one by one.
  await page.route(`${HOST}*`, (route) =>
    route.fulfill({ contentType: 'image/png', body: pictures[Number(route.request().url().slice(HOST.length))]![1] }),
  );
  const cells = pictures.map(
    ([caption], at) => `<figure><img src="${HOST}${at}"><figcaption>${caption}</figcaption></figure>`,
  );
  await page.setContent(`<!doctype html><style>${style}</style>${cells.join('')}`, { timeout: TIMEOUT });
  await page.screenshot({ path: file, fullPage: true, timeout: TIMEOUT });
  await page.close();
}

/**
 * Saves pictures on one sheet. Many pictures get more columns and less resolution, since browsers limit the size of a
 * page.
 */
export async function saveSheet(game: Page, file: string, pictures: Captioned[]) {
  const { length } = pictures;
  // An even number of columns keeps pairs together.
  const columns = Math.min(length, Math.max(COLUMNS, 2 * Math.ceil(Math.sqrt(length) / 2)));
  const style = `
    body { margin: 12px; display: grid; grid-template-columns: repeat(${columns}, 270px); gap: 12px; background: #222 }
    figure { margin: 0; color: #fff; font: 16px sans-serif; text-align: center } img { width: 270px }`;
  await paint(game, file, pictures, { width: columns * 282 + 12, scale: length > MOST_SHARP ? 1 : 2, style });
}
