import { existsSync, readFileSync } from 'node:fs';
import { mkdir, rename, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { log } from '~/engine/log';
import { accountOf } from './accounts';
import { clock } from './clock';
import { done } from './deeds';
import { type Player, world } from './players';
import { startOfDay } from './time';

/** Seconds between two looks at whether players have changed. */
const EVERY = 2;
/** How many of those who are away are looked at each time: to look at thousands would hold up the tables. */
const AT_ONCE = 500;

/** A guest who never fired and has not come since yesterday. */
function isForgotten(player: Player) {
  const { name, phone, outside, lastDay } = accountOf(player);
  return !name && !phone && !outside && !done(player, 'shots').ever && lastDay < startOfDay(-1);
}

/** Reads the players from their file and writes them back when they have changed. Gives what ends that. */
export function openPlayers(file: string) {
  world.load(existsSync(file) ? readFileSync(file, 'utf8') : '[]');
  for (const player of world.players.values()) if (isForgotten(player)) world.players.delete(player.userId);

  const texts = new Map([...world.players].map(([id, player]) => [id, JSON.stringify(player)]));
  const write = async () => {
    await mkdir(dirname(file), { recursive: true });
    // Written beside and moved over, so that an end at any moment leaves a whole file.
    await writeFile(`${file}.new`, `[${[...texts.values()].join(',\n')}]`);
    await rename(`${file}.new`, file);
  };
  let written = Promise.resolve();
  let looks = 0;
  /** Whoever is connected is looked at each time, the others once in so many rounds. */
  const store = (rounds: number) => {
    const turn = looks++ % rounds;
    let isChanged = false;
    [...world.players.values()].forEach((player, index) => {
      if (!player.hall && !player.game && index % rounds !== turn) return;
      const text = JSON.stringify(player);
      if (texts.get(player.userId) === text) return;
      texts.set(player.userId, text);
      isChanged = true;
    });
    if (isChanged) written = written.then(write).catch((error) => log.error('the players are not stored:', error));
  };
  const timer = clock.every(EVERY, () => store(Math.ceil(world.players.size / AT_ONCE)));
  return () => {
    timer.cancel();
    store(1);
    return written;
  };
}
