import { GameGoodsInfo } from '~/common/datamodel/game/GameGoodsInfo';
import { clock } from '~/engine/clock';
import { bus } from '~/engine/events';
import { log } from '~/engine/log';
import { BindTool } from '~/engine/observable';
import { ports } from '~/engine/ports';
import { TablePlayer } from '../help/tablePlayer';
import { connect, signIn, wait, waitFor } from '../help/visitor';

const ROUNDS = 6;
/** Longer than a bullet flies and its messages take there and back. */
const QUIET = 1.5;

/**
 * One visit to a table, over a network that cuts, delays and damages. Whenever nothing was lost on the way, the player's
 * own count of coins must be the server's, and when he has left, nothing of him may stay behind. Throws what is wrong.
 */
export function playSession(seed: number) {
  const network = connect(seed);
  const errors: string[] = [];
  log.sink = { debug: () => {}, warn: () => {}, error: (...parts) => errors.push(parts.join(' ')) };
  const lasting = { timers: clock.size, listeners: bus.size };

  const { player, signOut } = signIn();
  const table = new TablePlayer(0.5, 0.8);
  let damaged = 0;
  const list = BindTool.bind(GameGoodsInfo, 'goodsListInfo', () => {
    damaged = network.damaged;
  });
  try {
    table.enter();
    for (let round = 1; round <= ROUNDS; round++) {
      // The last one is calm: whatever happened, it must all be well again.
      network.isRough = round < ROUNDS;
      waitFor('way back to the table', () => table.isPlaying);
      wait(3, () => {
        if (table.isPlaying && ports.random() < 0.3) table.shoot();
        network.strike();
      });
      wait(QUIET);
      const isWhole = table.isPlaying && damaged === network.damaged;
      if (isWhole && table.coins !== player.coins)
        throw new Error(`round ${round}: ${table.coins} coins counted, ${player.coins} on the server`);
      table.recount();
    }
  } finally {
    BindTool.unbind(list);
    table.leave();
    signOut();
    wait(60);
    log.sink = console;
  }
  if (errors.length) throw new Error(errors.join('\n'));
  const left = { timers: clock.size, listeners: bus.size };
  if (left.timers > lasting.timers || left.listeners > lasting.listeners)
    throw new Error(`left behind: ${JSON.stringify({ lasting, left })}`);
  return { shots: table.shots, wins: table.wins, losses: table.losses, damaged: network.damaged };
}
