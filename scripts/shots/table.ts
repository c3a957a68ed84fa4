import type { Page } from 'playwright-core';
import { world } from '#server/core/players';
import { stage, wearSkinFor } from '#server/game/staging';
import { seatOf } from '#server/game/table';
import { type Film, film, pass, STEP } from './camera';

/** Seconds of the game's time until a player has a seat, or a target has come. */
const TIMEOUT = 60;

/** The player whom the page has signed in. */
async function visitor(page: Page) {
  const find = () => [...world.players.values()].find(({ hall }) => hall);
  if (!find()) await page.evaluate(() => shots.signIn());
  return find()!;
}

/** Shows the effect of a special target or of a skin at a table, on the own seat or on the given chair. */
export async function playTable(page: Page, name: string, chair?: string) {
  const wait = async (what: string, isDone: () => unknown) => {
    for (let seconds = 0; !(await isDone()); seconds += STEP) {
      if (seconds > TIMEOUT) throw new Error(`${name}: timeout while waiting for the ${what}`);
      await pass(page, STEP);
    }
  };
  const player = await visitor(page);
  if (!seatOf(player)) {
    if (!chair) wearSkinFor(player, name);
    await page.evaluate(() => shots.visitRoom(0));
    await wait('seat', () => page.evaluate(() => shots.isSeated()));
    await pass(page, 3);
  }
  const own = seatOf(player)!;
  const catcher = chair ? own.table.seats.get(Number(chair)) : own;
  if (!catcher) throw new Error(`nobody sits on chair ${chair}, but on ${[...own.table.seats.keys()].join(', ')}`);
  const catchFor = stage(own, name);
  await wait('target in sight', () => catchFor(catcher));
}

/** Takes the picture for a name like `table:laser` or `table:laser:2`. */
export async function shootTable(page: Page, wish: string, how: Film): Promise<string[]> {
  const [, name = '', chair] = wish.split(':');
  await playTable(page, name, chair);
  const file = wish.replaceAll(':', '-');
  await film(page, file, how);
  return [file];
}
