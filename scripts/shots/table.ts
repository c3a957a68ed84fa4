import type { Page } from 'playwright-core';
import { world } from '#server/core/players';
import { dress, stage } from '#server/game/staging';
import { seatOf } from '#server/game/table';
import { type Film, film, pass, STEP } from './camera';

/** Game seconds for somebody to sit down, or for a target to come. */
const PATIENCE = 60;

/** The player whom the page has signed in. */
async function visitor(page: Page) {
  const find = () => [...world.players.values()].find(({ hall }) => hall);
  if (!find()) await page.evaluate(() => shots.signIn());
  return find()!;
}

/** Has a seat at a table play what a special target or a skin brings: the own, or that on the chair that is named. */
export async function playTable(page: Page, name: string, chair?: string) {
  const wait = async (what: string, isDone: () => unknown) => {
    for (let seconds = 0; !(await isDone()); seconds += STEP) {
      if (seconds > PATIENCE) throw new Error(`${name}: no ${what}`);
      await pass(page, STEP);
    }
  };
  const player = await visitor(page);
  if (!seatOf(player)) {
    if (!chair) dress(player, name);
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

/** Takes what `table:laser` or `table:laser:2` asks for. */
export async function shootTable(page: Page, wish: string, how: Film): Promise<string[]> {
  const [, name = '', chair] = wish.split(':');
  await playTable(page, name, chair);
  const file = wish.replaceAll(':', '-');
  await film(page, file, how);
  return [file];
}
