import { existsSync, readFileSync } from 'node:fs';
import { mkdir, rename, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { log } from '~/engine/log';
import { accountOf } from './accounts';
import { clock } from './clock';
import { type Player, world } from './players';
import { counted } from './statistics';
import { startOfDay } from './time';

/** Seconds between two checks for changed players. */
const EVERY = 2;
/** How many offline players are checked each time: checking thousands at once would delay the tables. */
const AT_ONCE = 500;

/** A guest who never fired a shot and has not signed in since yesterday. */
function isForgotten(player: Player) {
  const { name, phone, outside, lastDay } = accountOf(player);
  return !name && !phone && !outside && !counted(player, 'shots').ever && lastDay < startOfDay(-1);
}

/** Loads the players from a file, and saves them when they change. Returns a function that saves them and stops. */
export function openPlayers(file: string) {
  world.load(existsSync(file) ? readFileSync(file, 'utf8') : '[]');
  for (const player of world.players.values()) if (isForgotten(player)) world.players.delete(player.userId);

  const texts = new Map([...world.players].map(([id, player]) => [id, JSON.stringify(player)]));
  const write = async () => {
    await mkdir(dirname(file), { recursive: true });
    // Writes a new file and then renames it, so that a crash never leaves half a file.
    await writeFile(`${file}.new`, `[${[...texts.values()].join(',\n')}]`);
    await rename(`${file}.new`, file);
  };
  let written = Promise.resolve();
  let looks = 0;
  /** Checks the connected players each time, and the others in turns, once in `rounds` calls. */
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
