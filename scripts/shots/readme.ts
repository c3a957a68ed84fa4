import type { Page } from 'playwright-core';
import { film, pass, pictureOf } from './camera';
import { shootScreen } from './screens';
import { paint } from './sheet';
import { playTable } from './table';

/** Seconds from the catch of a crate until its laser burns. */
const AIMING = 8;

const LOOK = {
  width: 1000,
  scale: 1.4,
  style: `
    body { margin: 0; padding: 25px; display: flex; gap: 25px; background: linear-gradient(#1e1c80, #5a2cb8 60%, #c44ab0) }
    figure { margin: 0 } img { display: block; width: 300px; border-radius: 20px; outline: 3px solid #8c9cff }`,
};

const ONE = { frames: 1, every: 0 };

/** Takes the picture at the top of the README: a table, the hall and a popup. */
export async function shootReadme(page: Page): Promise<string[]> {
  const hall = await shootScreen(page, 'hallLayer', ONE);
  const popup = await shootScreen(page, 'skinLayer', ONE, 'open');
  await playTable(page, 'laser');
  await pass(page, AIMING);
  await film(page, 'table', ONE);
  const shown = ['table', hall.at(-1)!, popup.at(-1)!];
  await paint(
    page,
    'README.jpg',
    shown.map((name) => ['', pictureOf(name)]),
    LOOK,
  );
  return ['table'];
}
